import '@mantine/dates/styles.layer.css'
import { getMomentLocale, getPickerFirstDayOfWeek } from '../../common/pickerFormats'
import { t } from '../../common/texts'
import { vl } from '../../common/vl'

/** The settings that all calendars share. Weekends have the same colour as other days, as red would look like a warning. */
export const calendarSettings = (locale = getMomentLocale()) => ({
  locale,
  firstDayOfWeek: getPickerFirstDayOfWeek(),
  weekdayFormat: 'ddd',
  weekendDays: [],
  withWeekNumbers: true,
  highlightToday: true,
  // On the narrowest phones, Sunday wouldn't fit on the screen at the larger size.
  size: vl.phoneApp && window.innerWidth >= 360 ? ('md' as const) : ('sm' as const),
  ariaLabels: {
    nextMonth: t('functions.next'),
    previousMonth: t('functions.prev'),
    nextYear: t('functions.next'),
    previousYear: t('functions.prev'),
    nextDecade: t('functions.next'),
    previousDecade: t('functions.prev'),
  },
})
