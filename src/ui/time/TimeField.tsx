import { UnstyledButton } from '@mantine/core'
import { IconClock } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { t } from '../../common/texts'
import { PickerField, type PickerFieldProps } from '../PickerField'
import classes from './TimeField.module.css'
import { getTimeChoices, readTime } from './times'

export interface TimeFieldProps extends Omit<PickerFieldProps, 'text' | 'onType' | 'children'> {
  /** "08:15" */
  value: string | null
  /** Called with null when the user empties the field. */
  onChange: (time: string | null) => void
  /** The minutes between the times in the list. The user can type any other time. */
  step?: number
  /** For an end time: when it starts. The list then begins there and shows durations. */
  start?: string | null
}

/** Scrolls the current time into the middle of the list. */
function scrollThere(button: HTMLElement | null) {
  const list = button?.parentElement
  if (list) list.scrollTop = button.offsetTop - list.clientHeight / 2
}

/** A time of day in 24-hour format, typed or picked from a list. */
export const TimeField = observer(function TimeField({
  value,
  onChange,
  step = 15,
  start,
  ...field
}: TimeFieldProps) {
  function read(typed: string) {
    const time = readTime(typed)
    if (!time && typed.trim()) return t('validation.enter a valid time')
    onChange(time)
    return null
  }

  return (
    <PickerField leftSection={<IconClock size={18} />} {...field} text={value ?? ''} onType={read}>
      {(close) => (
        <div className={classes.times}>
          {getTimeChoices(step, start).map(({ time, duration }) => (
            <UnstyledButton
              key={time}
              ref={time === value ? scrollThere : undefined}
              aria-pressed={time === value}
              className={classes.time}
              onClick={() => {
                onChange(time)
                close()
              }}
            >
              {time}
              {duration && <span className={classes.duration}>{duration}</span>}
            </UnstyledButton>
          ))}
        </div>
      )}
    </PickerField>
  )
})
