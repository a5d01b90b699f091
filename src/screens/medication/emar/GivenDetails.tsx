import { Popover, UnstyledButton } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { useEffect, useRef, useState } from 'react'
import { startTimer, stopTimer } from '../../../common/clock'
import type { AdministrationSlot, SlotEntry } from '../../../model/medicine/AdministrationRecord'
import type { ReasonCodeRecord } from '../../../model/settings/SettingsRecord'
import { getBoxContent, getBoxState, getPopoverText } from './boxes'
import classes from './emar.module.css'
import type { DayColumn } from './month'

interface GivenDetailsProps {
  slot: AdministrationSlot
  entry: SlotEntry
  notGivenReasonCodes: readonly ReasonCodeRecord[]
  column: DayColumn | undefined
}

/** One box of the record: a dose on one day. Pointing at it shows the details. */
export const GivenDetails = observer(function GivenDetails({
  slot,
  entry,
  notGivenReasonCodes,
  column,
}: GivenDetailsProps) {
  const state = getBoxState(slot, entry)
  const content = getBoxContent(state, entry, notGivenReasonCodes)
  const isSilent = state === 'medicineTimes'
  return (
    <td
      className={classes[state]}
      data-today={column?.isToday || undefined}
      data-monday={column?.isMonday || undefined}
    >
      {isSilent ? content : <Box content={content} text={getPopoverText(state, entry)} />}
    </td>
  )
})

const openDelay = 250
const closeDelay = 400

/** A month has hundreds of these, so the details are only drawn when they open. */
function Box({ content, text }: { content: string; text: string | null }) {
  const [isOpen, setOpen] = useState(false)
  const timer = useRef<unknown>(undefined)
  const soon = (open: boolean, delay: number) => {
    stopTimer(timer.current)
    timer.current = startTimer(() => setOpen(open), delay)
  }
  useEffect(() => () => stopTimer(timer.current), [])
  const box = (
    <UnstyledButton
      className={classes.box}
      // A missed dose is only a red box, and the details that open aren't read out. They lack the reason's code.
      aria-label={[content.trim(), text].filter(Boolean).join(': ')}
      data-open={isOpen || undefined}
      onPointerEnter={() => soon(true, openDelay)}
      onPointerLeave={() => soon(false, closeDelay)}
      // Safari doesn't focus a button by itself when it is tapped.
      onClick={({ currentTarget }) => currentTarget.focus()}
      onFocus={() => soon(true, 0)}
      onBlur={() => soon(false, 0)}
    >
      {content}
    </UnstyledButton>
  )
  return (
    <Popover opened={isOpen} position="top" width={300} withArrow shadow="md">
      <Popover.Target>{box}</Popover.Target>
      {isOpen && (
        <Popover.Dropdown className="doNotPrint">
          <strong>Notes</strong>
          <div>{text}</div>
        </Popover.Dropdown>
      )}
    </Popover>
  )
}
