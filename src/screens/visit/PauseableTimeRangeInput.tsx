import { observer } from 'mobx-react-lite'
import { getDateString } from '../../common/dates'
import { TimeRangeInput, type TimeRangeInputProps } from '../../ui/time/TimeRangeInput'
import classes from './PauseableTimeRangeInput.module.css'

export const PauseableTimeRangeInputMode = {
  /** Start and end can be typed. */
  NORMAL: 1,
  /** The times only show. */
  DISABLED: 3,
} as const

interface PauseableTimeRangeInputProps extends Omit<TimeRangeInputProps, 'showTimeLabels'> {
  mode?: (typeof PauseableTimeRangeInputMode)[keyof typeof PauseableTimeRangeInputMode]
}

/** When a visit really was: the day, start, end and length. */
export const PauseableTimeRangeInput = observer(function PauseableTimeRangeInput({
  mode = PauseableTimeRangeInputMode.NORMAL,
  isEnabled,
  ...range
}: PauseableTimeRangeInputProps) {
  const { actualStartTime } = range
  return (
    <div>
      {actualStartTime !== null && <div className={classes.date}>{getDateString(actualStartTime)}</div>}
      <TimeRangeInput isEnabled={isEnabled && mode !== PauseableTimeRangeInputMode.DISABLED} {...range} />
    </div>
  )
})
