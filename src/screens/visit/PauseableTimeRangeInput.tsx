import { Button, UnstyledButton } from '@mantine/core'
import { IconPlayerPauseFilled, IconPlayerPlayFilled } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { getDateString, getShortTimeString, millisecondsToShortTimeString } from '../../common/dates'
import { t } from '../../common/texts'
import { EModeDuration, EModeTime, NumericKeypad, type Numpad } from '../../ui/numpad'
import { getRoundedNow, placeStart } from '../../ui/time/timeRange'
import { TimeRangeInput, type TimeRangeInputProps } from '../../ui/time/TimeRangeInput'
import { useCurrentTime } from '../../ui/time/useCurrentTime'
import classes from './PauseableTimeRangeInput.module.css'
import {
  findLostCount,
  getCounted,
  getTimeMode,
  pause,
  PauseableTimeRangeInputMode,
  resume,
  type Count,
  type ReportedTimes,
} from './reportedTimes'

interface PauseableTimeRangeInputProps
  extends Omit<TimeRangeInputProps, 'showTimeLabels' | 'showPlannedIfNoActual' | 'onChange'>, Count {
  /** The name of the count on this device. */
  name: string
  /** Called with what the carer has changed. */
  onChange: (changes: Partial<ReportedTimes>) => void
}

/** The actual time of a visit: the day, start, end and length. Where visits can be paused, the time is counted. */
export const PauseableTimeRangeInput = observer(function PauseableTimeRangeInput(
  props: PauseableTimeRangeInputProps,
) {
  const mode = getTimeMode()
  if (mode === PauseableTimeRangeInputMode.PAUSING) return <CountedTime {...props} />
  const { isEnabled, actualStartTime } = props
  return (
    <div>
      {actualStartTime !== null && <div className={classes.date}>{getDateString(actualStartTime)}</div>}
      <TimeRangeInput {...props} isEnabled={isEnabled && mode !== PauseableTimeRangeInputMode.DISABLED} />
    </div>
  )
})

/** The start, and how long the carer was there, without the pauses. */
const CountedTime = observer(function CountedTime({
  name,
  isEnabled,
  onChange,
  onEdit,
  ...times
}: PauseableTimeRangeInputProps) {
  const { actualStartTime, actualEndTime, plannedStartTime, resumedAt } = times
  const [edited, setEdited] = useState<'startTime' | 'endTime' | null>(null)
  const isRunning = isEnabled && !!resumedAt
  useCurrentTime(isRunning)
  useEffect(() => {
    const lost = isRunning && findLostCount(name, times)
    if (lost) onChange(lost)
  })
  const counted = getCounted(times)

  function takeStart(numpad: Numpad) {
    const start = placeStart(numpad.getTimeValue(), plannedStartTime ?? getRoundedNow())
    onChange({
      actualStartTime: start,
      // The counted time stays.
      ...(actualEndTime && actualStartTime && { actualEndTime: actualEndTime - actualStartTime + start }),
    })
  }

  function takeDuration(numpad: Numpad) {
    const duration = numpad.getTimeValue()
    if (!duration) return false
    onChange({ duration, resumedAt: null, actualEndTime: actualStartTime && actualStartTime + duration })
    return true
  }

  function edit(time: 'startTime' | 'endTime') {
    onEdit?.(time)
    // The time must not run on while it is being typed.
    if (time === 'endTime') onChange(pause(times))
    setEdited(time)
  }

  const field = (time: 'startTime' | 'endTime', text: string, label: string) =>
    isEnabled ? (
      <UnstyledButton className={classes.field} aria-label={`${label} ${text}`} onClick={() => edit(time)}>
        {text}
      </UnstyledButton>
    ) : (
      <span className={classes.field}>{text}</span>
    )

  return (
    <div className={classes.counted}>
      <span>{actualStartTime && getDateString(actualStartTime)}</span>
      <span>{actualStartTime && t('visits.duration')}</span>
      {field('startTime', getShortTimeString(actualStartTime, ''), t('visits.start time'))}
      {field(
        'endTime',
        counted || isEnabled ? millisecondsToShortTimeString(counted ?? 0) : '',
        t('visits.duration'),
      )}
      {isEnabled && (
        <Button
          className={classes.pause}
          variant="light"
          color={isRunning ? 'yellow' : 'blue'}
          leftSection={isRunning ? <IconPlayerPauseFilled /> : <IconPlayerPlayFilled />}
          onClick={() => onChange(isRunning ? pause(times) : resume(times))}
        >
          {t(isRunning ? 'functions.pause' : 'functions.resume')}
        </Button>
      )}
      {edited === 'startTime' && (
        <NumericKeypad
          label={t('visits.start time')}
          mode={EModeTime}
          value={actualStartTime ?? getRoundedNow()}
          onDone={takeStart}
          onClose={() => setEdited(null)}
        />
      )}
      {edited === 'endTime' && (
        <NumericKeypad
          label={t('visits.duration')}
          mode={EModeDuration}
          value={counted}
          onDone={takeDuration}
          onClose={() => setEdited(null)}
        />
      )}
    </div>
  )
})
