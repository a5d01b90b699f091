import { Popover, TextInput, type TextInputProps } from '@mantine/core'
import { IconCalendar } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { useState, type ReactNode } from 'react'

export interface PickerFieldProps extends Omit<
  TextInputProps,
  'value' | 'defaultValue' | 'onChange' | 'children'
> {
  /** The value in force. It comes back when the field is left with a text that names none. */
  text: string
  /** Told what was typed when the field is left, or Enter pressed. Without it nothing can be typed. */
  onType?: (typed: string) => void
  /** What opens below the field. */
  children: (close: () => void) => ReactNode
}

/** A field into which a date or time is typed, or chosen from what opens when it is pressed. */
export const PickerField = observer(function PickerField({
  text,
  onType,
  children,
  ...input
}: PickerFieldProps) {
  const [typed, setTyped] = useState<string | null>(null)
  const [isOpen, setOpen] = useState(false)
  const close = () => setOpen(false)

  function takeTyped() {
    if (typed !== null && typed !== text) onType?.(typed)
    setTyped(null)
  }

  return (
    <Popover opened={isOpen} onChange={setOpen} position="bottom-start" withArrow={false} withRoles={false}>
      <Popover.Target>
        <TextInput
          leftSection={<IconCalendar size={18} />}
          autoComplete="off"
          {...input}
          readOnly={!onType || input.readOnly}
          value={typed ?? text}
          // Escape closes only what has opened, not the dialog around the field.
          data-mantine-stop-propagation={isOpen || undefined}
          onChange={(event) => setTyped(event.currentTarget.value)}
          onClick={() => setOpen(!input.readOnly)}
          onBlur={(event) => {
            takeTyped()
            input.onBlur?.(event)
          }}
          onKeyDown={(event) => {
            if (event.key === 'ArrowDown') setOpen(!input.readOnly)
            if (event.key === 'Enter') takeTyped()
            if (['Tab', 'Escape', 'Enter'].includes(event.key)) close()
          }}
        />
      </Popover.Target>
      <Popover.Dropdown>{children(close)}</Popover.Dropdown>
    </Popover>
  )
})
