import { Popover, Text } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { useEffect, useRef, useState, type MouseEvent } from 'react'
import { startTimer, stopTimer } from '../../../common/clock'
import { EUserRoleCarer, EUserRoleContact } from '../../../common/constants'
import { getDateString, onCompanyClock } from '../../../common/dates'
import { t } from '../../../common/texts'
import { vl } from '../../../common/vl'
import type { Client } from '../../../model/client/Client'
import type { InterruptionRecord } from '../../../model/interruption/InterruptionRecord'
import type { Nurse } from '../../../model/user/Nurse'
import { getClockMinutes } from '../calendar/calendarTime'
import { openInterruptionEditor } from './InterruptionEditor'
import classes from './InterruptionBox.module.css'

interface Piece {
  /** 00:00 of the column's day. */
  dayStart: number
  /** The part of the time that is in this column. */
  start: number
  end: number
  /** Pixels. */
  hourHeight?: number
}

/** Where a piece is in its column, by the clock, even on a day when the clocks change. */
export function getPlace({ dayStart, start, end, hourHeight = 60 }: Piece) {
  const [top, bottom] = [start, end].map((time) => (getClockMinutes(dayStart, time) / 60) * hourHeight)
  return { top: top!, height: bottom! - top! }
}

interface InterruptionBoxProps extends Piece {
  interruption: InterruptionRecord
  /** The person whose calendar it is. */
  client?: Client
  nurse?: Nurse
}

/** An absence in a day of the week calendar. The office opens it with a click; carers and contacts can only look at it. */
export const InterruptionBox = observer(function InterruptionBox({
  interruption,
  client,
  nurse,
  ...piece
}: InterruptionBoxProps) {
  const { description, startTime, endTime } = interruption
  const canEdit = vl.userRole !== EUserRoleCarer && vl.userRole !== EUserRoleContact
  const from = startTime == null ? '' : getDateString(startTime)
  const until = endTime == null ? ' ->' : ` - ${getDateString(endTime)}`
  return (
    <Box
      piece={piece}
      kind="interruption"
      title={t('interruptions.interruption for', { name: (client ?? nurse)?.getFullName() ?? '' })}
      content={`${description} ${from}${until}`}
      onClick={canEdit ? () => openInterruptionEditor({ client, nurse, interruption }) : undefined}
    />
  )
})

interface ServiceContractBoxProps extends Piece {
  client: Client
  /** Whether this is the time before the service, not after it. */
  isStart: boolean
}

/** The time before a client's service starts, or after it has ended. */
export const ServiceContractBox = observer(function ServiceContractBox({
  client,
  isStart,
  ...piece
}: ServiceContractBoxProps) {
  const { serviceStartDate, serviceEndDate } = client.get('clientServiceInformation')
  const dates = [serviceStartDate, serviceEndDate].map((day) =>
    day == null ? '' : getDateString(onCompanyClock(day)),
  )
  return (
    <Box
      piece={piece}
      kind="serviceContract"
      title={t(`clients.serviceInformation.service ${isStart ? 'not started' : 'ended'}`)}
      content={dates.join(' - ')}
    />
  )
})

interface BoxProps {
  piece: Piece
  kind: 'interruption' | 'serviceContract'
  title: string
  content: string
  onClick?: () => void
}

const Box = observer(function Box({ piece, kind, title, content, onClick }: BoxProps) {
  /** How far down the box the pointer entered it: an absence can be taller than the screen. */
  const [shownAt, setShownAt] = useState<number | null>(null)
  const timer = useRef<unknown>(null)
  useEffect(() => () => stopTimer(timer.current), [])

  function showLater(at: number | null, wait: number) {
    stopTimer(timer.current)
    timer.current = startTimer(() => setShownAt(at), wait)
  }

  const look = {
    className: classes.box,
    style: getPlace(piece),
    // The pale hours below the day belong to the next day.
    'data-next': getClockMinutes(piece.dayStart, piece.start) >= 24 * 60 || undefined,
    'data-kind': kind,
    'aria-label': title,
    onMouseEnter: ({ nativeEvent }: MouseEvent) => showLater(nativeEvent.offsetY, 300),
    onMouseLeave: () => showLater(null, 100),
  }
  const anchor = (
    <Popover.Target>
      <span className={classes.anchor} style={{ top: shownAt ?? 0 }} />
    </Popover.Target>
  )
  const onPaper = (
    <span className={classes.onPaper}>
      <strong>{title}</strong> {content}
    </span>
  )
  return (
    <Popover opened={shownAt !== null} position="left" withRoles={false} transitionProps={{ duration: 0 }}>
      {onClick ? (
        <button
          type="button"
          {...look}
          onClick={() => {
            showLater(null, 0)
            onClick()
          }}
        >
          {anchor}
          {onPaper}
        </button>
      ) : (
        <div role="img" {...look}>
          {anchor}
          {onPaper}
        </div>
      )}
      <Popover.Dropdown role="tooltip" maw={320}>
        <Text fw={650}>{title}</Text>
        <Text>{content}</Text>
      </Popover.Dropdown>
    </Popover>
  )
})
