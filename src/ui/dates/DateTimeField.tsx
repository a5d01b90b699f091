import { Button, Group } from '@mantine/core'
import { DatePicker, TimePicker } from '@mantine/dates'
import dayjs from 'dayjs'
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { now } from '../../common/clock'
import {
  atClock,
  getDateFromModelDateString,
  getModelDateString,
  getShortTimeString,
} from '../../common/dates'
import {
  getDateTimePickerFormat,
  getDateTimePickerLocale,
  parsePickerDateTime,
} from '../../common/pickerFormats'
import { inFinland } from '../../common/properties'
import { t } from '../../common/texts'
import { getInvalidDateText } from '../../common/validators'
import { calendarSettings } from './calendarSettings'
import { PickerField, type PickerFieldProps } from '../PickerField'

interface DateTimeFieldProps extends Omit<PickerFieldProps, 'text' | 'onType' | 'children'> {
  value: Date | null
  onChange: (moment: Date | null) => void
  /** The earliest and the latest moment that the user can choose. */
  startDate?: Date
  endDate?: Date
  minutesStep?: number
}

/** A date with a time of day, typed or picked, in the format of the organisation's country. */
export const DateTimeField = observer(function DateTimeField({
  value,
  onChange,
  startDate,
  endDate,
  minutesStep = 5,
  ...field
}: DateTimeFieldProps) {
  const [shownMonth, setShownMonth] = useState<string>()
  const locale = getDateTimePickerLocale()

  const isAllowed = (moment: Date) => !(startDate && moment < startDate) && !(endDate && moment > endDate)

  function change(moment: Date | null) {
    // Back to the month of the value.
    setShownMonth(undefined)
    onChange(moment)
  }

  function choose(moment: Date) {
    if (isAllowed(moment)) change(moment)
  }

  function read(typed: string) {
    const moment = typed.trim() ? parsePickerDateTime(typed, value) : null
    if (typed.trim() && (!moment || !isAllowed(moment))) {
      return getInvalidDateText(dayjs(now()).locale(locale).format(getDateTimePickerFormat()))
    }
    change(moment)
    return null
  }

  /** Chooses a day and a time of day together. */
  const put = (day: string, time: string) => choose(new Date(atClock(getDateFromModelDateString(day)!, time)))

  const day = getModelDateString(value ?? now())
  const time = getShortTimeString(value ?? now())
  return (
    <PickerField
      {...field}
      text={value ? dayjs(value).locale(locale).format(getDateTimePickerFormat()) : ''}
      onType={read}
    >
      {(close) => (
        <>
          <DatePicker
            {...calendarSettings(locale)}
            minDate={startDate}
            maxDate={endDate}
            date={shownMonth ?? day}
            onDateChange={setShownMonth}
            value={value && day}
            onChange={(picked) => picked && put(picked, time)}
          />
          <Group mt="sm" justify="space-between">
            <TimePicker
              aria-label={t('general.time')}
              format={inFinland() ? '24h' : '12h'}
              minutesStep={minutesStep}
              value={value ? time : ''}
              onChange={(typed) => typed && put(day, typed)}
            />
            <Button variant="subtle" onClick={() => put(getModelDateString(now()), time)}>
              {t('general.today')}
            </Button>
            <Button variant="default" onClick={close}>
              {t('functions.done')}
            </Button>
          </Group>
        </>
      )}
    </PickerField>
  )
})
