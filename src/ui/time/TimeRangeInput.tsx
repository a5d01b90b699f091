import { UnstyledButton } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { getShortTimeString, getShortTimeStringFromTimestamp } from '../../common/dates'
import { t } from '../../common/texts'
import { EModeTime, NumericKeypad, type Numpad } from '../numpad'
import {
  getActualEndTimeFromNow,
  getRoundedNow,
  isLengthUnusual,
  keepEndAfter,
  placeEnd,
  placeStart,
  type ActualTimes,
  type TimeRange,
} from './timeRange'
import classes from './TimeRangeInput.module.css'
import { useCurrentTime } from './useCurrentTime'

export interface TimeRangeInputProps extends TimeRange {
  isEnabled: boolean
  /** While there is no actual end, shows the current time instead. */
  setEndTimeToCurrentTime?: boolean
  /** Shows the planned time where an actual one is missing. The keypad then starts with it. */
  showPlannedIfNoActual?: boolean
  showTimeLabels?: boolean
  /** Marks a length that is very short or much longer than planned. */
  updateRangeLengthStyle?: boolean
  /** Called with both times after the user has typed one. */
  onChange: (times: ActualTimes) => void
  /** Called when the keypad opens for a time. */
  onEdit?: (time: 'startTime' | 'endTime') => void
}

/** When something actually started and ended, and how long it took. The user types both times on the keypad. */
export const TimeRangeInput = observer(function TimeRangeInput({
  isEnabled,
  setEndTimeToCurrentTime = false,
  showPlannedIfNoActual = false,
  showTimeLabels = false,
  updateRangeLengthStyle = false,
  onChange,
  onEdit,
  ...range
}: TimeRangeInputProps) {
  const { actualStartTime, actualEndTime, plannedStartTime, plannedEndTime } = range
  const [edited, setEdited] = useState<'startTime' | 'endTime' | null>(null)
  const endsNow = setEndTimeToCurrentTime && actualEndTime === null
  useCurrentTime(endsNow)

  const start = actualStartTime ?? (showPlannedIfNoActual ? plannedStartTime : null)
  const plannedEnd = showPlannedIfNoActual ? plannedEndTime : null
  const end = actualEndTime ?? plannedEnd ?? (endsNow ? getRoundedNow() : null)
  const lengthEnd =
    actualEndTime ?? (endsNow && actualStartTime !== null ? getActualEndTimeFromNow(actualStartTime) : null)
  const length = actualStartTime !== null && lengthEnd !== null ? lengthEnd - actualStartTime : null

  function take(numpad: Numpad) {
    const time = numpad.getTimeValue()
    if (edited === 'endTime') {
      onChange({ actualStartTime, actualEndTime: placeEnd(time, start ?? getRoundedNow()) })
      return
    }
    const newStart = placeStart(time, plannedStartTime ?? getRoundedNow())
    const newEnd = actualEndTime === null ? null : keepEndAfter(newStart, actualEndTime)
    onChange({ actualStartTime: newStart, actualEndTime: newEnd })
  }

  const field = (name: 'startTime' | 'endTime', time: number | null, label: string) => {
    const text = getShortTimeString(time, '\u00a0')
    if (!isEnabled) return <span className={classes.time}>{text}</span>
    return (
      <UnstyledButton
        className={classes.time}
        aria-label={`${label} ${text.trim()}`}
        onClick={() => {
          onEdit?.(name)
          setEdited(name)
        }}
      >
        {text}
      </UnstyledButton>
    )
  }

  return (
    <div className={classes.range}>
      {showTimeLabels && (
        <>
          <span className={classes.label}>{t('workShift.mileage time start')}</span>
          <span className={classes.endLabel}>{t('workShift.mileage time end')}</span>
        </>
      )}
      {field('startTime', start, t('visits.start time'))}
      <span>-</span>
      {field('endTime', end, t('visits.end time'))}
      {length !== null && (
        <span
          className={classes.length}
          data-unusual={(updateRangeLengthStyle && isLengthUnusual(length, range)) || undefined}
        >
          {getShortTimeStringFromTimestamp(length)}
        </span>
      )}
      {edited && (
        <NumericKeypad
          label={t(edited === 'startTime' ? 'visits.start time' : 'visits.end time')}
          mode={EModeTime}
          value={(edited === 'startTime' ? start : (actualEndTime ?? plannedEnd)) ?? getRoundedNow()}
          onDone={take}
          onClose={() => setEdited(null)}
        />
      )}
    </div>
  )
})
