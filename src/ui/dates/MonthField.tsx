import { MonthPicker } from '@mantine/dates'
import dayjs from 'dayjs'
import { observer } from 'mobx-react-lite'
import { getDatePickerFormat, getMomentLocale } from '../../common/pickerFormats'
import { calendarSettings } from './calendarSettings'
import type { DateFieldProps } from './DateField'
import { PickerField } from '../PickerField'

interface MonthFieldProps extends Omit<DateFieldProps, 'value' | 'onChange' | 'showDate' | 'hideTodayBtn'> {
  /** The first day of the month: "2024-03-01". */
  value: string
  onChange: (firstDay: string) => void
}

export const MonthField = observer(function MonthField({
  value,
  onChange,
  startDate,
  endDate,
  ...field
}: MonthFieldProps) {
  const text = dayjs(value)
    .locale(getMomentLocale())
    .format(getDatePickerFormat({ showMonths: true }))
  const { locale, size, ariaLabels } = calendarSettings()
  return (
    <PickerField {...field} text={text}>
      {(close) => (
        <MonthPicker
          locale={locale}
          size={size}
          ariaLabels={ariaLabels}
          minDate={startDate}
          maxDate={endDate}
          defaultDate={value}
          value={value}
          onChange={(month) => {
            if (month) onChange(month)
            close()
          }}
        />
      )}
    </PickerField>
  )
})
