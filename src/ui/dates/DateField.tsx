import { Button } from '@mantine/core'
import { DatePicker } from '@mantine/dates'
import dayjs from 'dayjs'
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { now } from '../../common/clock'
import { getDateStringFromModel, getModelDateString } from '../../common/dates'
import {
  getDatePickerFormat,
  getMomentLocale,
  parseNearDate,
  parsePickerDate,
} from '../../common/pickerFormats'
import { t } from '../../common/texts'
import { getDateExample, getInvalidDateText } from '../../common/validators'
import { calendarSettings } from './calendarSettings'
import { PickerField, type PickerFieldProps } from '../PickerField'

export interface DateFieldProps extends Omit<PickerFieldProps, 'text' | 'onType' | 'children'> {
  /** A day in the form that the back end uses: "2024-03-05". */
  value: string | null
  /** Called with null when the user empties the field. */
  onChange: (day: string | null) => void
  /** The earliest and the latest day that the user can choose. */
  startDate?: string
  endDate?: string
  /** Shows the weekday before the date. */
  showDate?: boolean
  hideTodayBtn?: boolean
  /** For dates long ago: the year must be typed in full. */
  isBirthday?: boolean
}

/** A date, typed or picked, in the format of the organisation's country. */
export const DateField = observer(function DateField({
  value,
  onChange,
  startDate,
  endDate,
  showDate,
  hideTodayBtn,
  isBirthday,
  ...field
}: DateFieldProps) {
  const [shownMonth, setShownMonth] = useState<string>()
  const today = getModelDateString(now())
  // The example in the error message is a day that the user could choose.
  const example = startDate && today < startDate ? startDate : endDate && today > endDate ? endDate : today
  const isAllowed = (day: string) => (!startDate || day >= startDate) && (!endDate || day <= endDate)

  function choose(day: string) {
    setShownMonth(day)
    onChange(day)
  }

  function read(typed: string) {
    const parse = isBirthday ? parsePickerDate : parseNearDate
    const day = typed.trim() ? getModelDateString(parse(typed)) : null
    if (typed.trim() && (!day || !isAllowed(day)))
      return getInvalidDateText(isBirthday ? undefined : getDateStringFromModel(example))
    if (day) choose(day)
    else onChange(null)
    return null
  }

  return (
    <PickerField
      // Today's date would look like a chosen one.
      placeholder={getDateExample()}
      {...field}
      text={value ? dayjs(value).locale(getMomentLocale()).format(getDatePickerFormat({ showDate })) : ''}
      onType={read}
    >
      {(close) => (
        <>
          <DatePicker
            {...calendarSettings()}
            minDate={startDate}
            maxDate={endDate}
            value={value}
            date={shownMonth ?? value ?? today}
            onDateChange={setShownMonth}
            onChange={(day) => {
              if (day) choose(day)
              close()
            }}
          />
          {!hideTodayBtn && isAllowed(today) && (
            <Button
              variant="subtle"
              fullWidth
              mt="sm"
              onClick={() => {
                choose(today)
                close()
              }}
            >
              {t('general.today')}
            </Button>
          )}
        </>
      )}
    </PickerField>
  )
})
