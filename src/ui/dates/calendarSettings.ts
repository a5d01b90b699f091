import '@mantine/dates/styles.layer.css'
import { getMomentLocale, getPickerFirstDayOfWeek } from '../../common/pickerFormats'
import { t } from '../../common/texts'
import { vl } from '../../common/vl'

/** What all calendars share. Saturdays and Sundays are no warning: they keep the colour of the others. */
export const calendarSettings = (locale = getMomentLocale()) => ({
  locale,
  firstDayOfWeek: getPickerFirstDayOfWeek(),
  weekdayFormat: 'ddd',
  weekendDays: [],
  withWeekNumbers: true,
  highlightToday: true,
  // On the narrowest phones Sunday would lie beside the screen.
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
