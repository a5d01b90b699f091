import { ActionIcon, Popover, Text } from '@mantine/core'
import { IconInfoCircle } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { useEffect, useRef, useState, type ReactNode } from 'react'
import { startTimer, stopTimer } from '../../../common/clock'

interface InfoPopoverProps {
  title: string
  children: ReactNode
}

/** An info icon that explains something on a click, or when the pointer rests on it for a second. */
export const InfoPopover = observer(function InfoPopover({ title, children }: InfoPopoverProps) {
  const [isOpen, setOpen] = useState(false)
  const timer = useRef<unknown>(null)
  useEffect(() => () => stopTimer(timer.current), [])

  function openIn(delay: number, next: boolean) {
    stopTimer(timer.current)
    timer.current = startTimer(() => setOpen(next), delay)
  }

  return (
    <Popover opened={isOpen} onChange={setOpen} width={380} position="left" withArrow={false}>
      <Popover.Target>
        <ActionIcon
          variant="subtle"
          color="gray"
          size={24}
          // Higher than the line, it would push the field below out of its row.
          my={-2}
          aria-label={title}
          onClick={() => openIn(0, true)}
          onBlur={() => openIn(0, false)}
          onMouseEnter={() => openIn(1000, true)}
          onMouseLeave={() => openIn(100, false)}
        >
          <IconInfoCircle size={18} />
        </ActionIcon>
      </Popover.Target>
      <Popover.Dropdown>
        <Text size="sm" fw={650} mb="xs">
          {title}
        </Text>
        {children}
      </Popover.Dropdown>
    </Popover>
  )
})
