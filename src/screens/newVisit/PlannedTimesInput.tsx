import { UnstyledButton } from '@mantine/core'
import dayjs from 'dayjs'
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { now } from '../../common/clock'
import {
  compareDays,
  getCompensatedTimeFromDayStartMs,
  getDateFromModelDateString,
  getModelDateString,
  getShortDateString,
  getShortTimeString,
} from '../../common/dates'
import { t } from '../../common/texts'
import { DateField } from '../../ui/dates'
import { EModeTime, NumericKeypad } from '../../ui/numpad'
import { askForDay } from '../../ui/time/askForDay'
import { moveEnd, moveStart, type PlannedTimes } from './plannedTimes'
import classes from './PlannedTimesInput.module.css'

interface PlannedTimesInputProps {
  times: PlannedTimes
  onChange: (times: PlannedTimes) => void
}

export const PlannedTimesInput = observer(function PlannedTimesInput({
  times,
  onChange,
}: PlannedTimesInputProps) {
  const { plannedStartTime, plannedEndTime } = times

  async function typeStart(time: number) {
    const typed = moveStart(times, plannedStartTime, time)
    const start = await askForDay(plannedStartTime, typed.plannedStartTime)
    if (start !== null) onChange(start === typed.plannedStartTime ? typed : moveStart(times, start, time))
  }

  return (
    <>
      <div className={classes.line}>
        <DateField
          className={classes.day}
          label={t('visits.start time')}
          showDate
          // Opens the calendar without a keyboard over it.
          inputMode="none"
          value={getModelDateString(plannedStartTime)}
          startDate={getModelDateString(dayjs(now()).subtract(1, 'month').toDate())}
          onChange={(day) => {
            const date = getDateFromModelDateString(day)
            if (date) onChange(moveStart(times, date, getCompensatedTimeFromDayStartMs(plannedStartTime)))
          }}
        />
        <ClockTime
          label={t('visits.start time')}
          value={plannedStartTime}
          onChange={(time) => void typeStart(time)}
        />
      </div>
      <div className={classes.line}>
        <span className={`${classes.end} fieldLabel`}>
          {t('visits.end time')}{' '}
          {!compareDays(plannedStartTime, plannedEndTime) && `(${getShortDateString(plannedEndTime)})`}
        </span>
        <ClockTime
          label={t('visits.end time')}
          value={plannedEndTime}
          onChange={(time) => onChange(moveEnd(times, time))}
        />
      </div>
    </>
  )
})

interface ClockTimeProps {
  label: string
  value: number
  /** Called with the time in milliseconds since midnight. */
  onChange: (time: number) => void
}

const ClockTime = observer(function ClockTime({ label, value, onChange }: ClockTimeProps) {
  const [isOpen, setOpen] = useState(false)
  const text = getShortTimeString(value)
  return (
    <>
      <UnstyledButton className={classes.time} aria-label={`${label} ${text}`} onClick={() => setOpen(true)}>
        {text}
      </UnstyledButton>
      {isOpen && (
        <NumericKeypad
          label={label}
          mode={EModeTime}
          value={value}
          onDone={(numpad) => onChange(numpad.getTimeValue())}
          onClose={() => setOpen(false)}
        />
      )}
    </>
  )
})
