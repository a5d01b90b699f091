import {
  getDateEnd,
  getDateFromModelDateString,
  getDateStart,
  onCompanyClock,
  treatAsUTC,
} from '../../../common/dates'
import { TIME_DAY } from '../../../common/constants'
import { t } from '../../../common/texts'
import type { AbsenceRow } from '../../../model/report/PeopleReport'
import { useLoaded } from '../../../ui/useLoaded'
import {
  countColumn,
  dayColumn,
  personColumn,
  ReportPage,
  reportScreen,
  textColumn,
  thisMonth,
  useFilters,
  type ReportColumn,
} from '../frame'
import { getAbsences, type Days, type Subject } from '../requests'

interface AbsencesReportProps {
  mode: Subject
  startDate: string | undefined
  endDate: string | undefined
}

declare module '../../../common/screenProps' {
  interface ScreenProps {
    absencesReport: AbsencesReportProps
  }
}

/** Counts the days of a range on which a person is away, even for part of the day. The end time itself is excluded. */
export function countDays({ startTime, endTime }: Pick<AbsenceRow, 'startTime' | 'endTime'>, days: Days) {
  const start = Math.max(onCompanyClock(startTime), getDateFromModelDateString(days.startDate)!.getTime())
  const lastDay = getDateEnd(getDateFromModelDateString(days.endDate)!).getTime()
  const end = endTime == null ? lastDay : Math.min(onCompanyClock(endTime - 1), lastDay)
  const dayNumber = (instant: number) => Math.floor(treatAsUTC(getDateStart(instant)).getTime() / TIME_DAY)
  return Math.max(0, dayNumber(end) - dayNumber(start) + 1)
}

const getColumns = (mode: Subject, days: Days): ReportColumn<AbsenceRow>[] => [
  personColumn(mode, ({ client, nurseId }) => (mode === 'client' ? client : nurseId)),
  textColumn('reason', t('reports.reason'), ({ description }) => description),
  dayColumn('start', t('interruptions.start time'), ({ startTime }) => startTime),
  // The last day of an absence that ends at midnight is the day before.
  dayColumn(
    'end',
    t('interruptions.end time'),
    ({ endTime }) => endTime && endTime - 1,
    t('reports.open end'),
  ),
  countColumn('days', t('reports.days in range'), (absence) => countDays(absence, days)),
]

const AbsencesReport = reportScreen(function AbsencesReport({ mode, ...given }: AbsencesReportProps) {
  const path = mode === 'client' ? 'reports/clientabsences' : 'reports/nurseabsences'
  const filters = useFilters(path, ['startDate', 'endDate'], given, thisMonth)
  const { days } = filters
  const loaded = useLoaded(JSON.stringify({ mode, ...days }), () => getAbsences(days, mode))
  return (
    <ReportPage
      title={`${t(mode === 'client' ? 'people.clients' : 'people.carers')}: ${t('reports.labels.absence')}`}
      filters={filters}
      fields={[]}
      of={loaded}
      columns={getColumns(mode, days)}
      keyOf={({ id }) => id!}
      order={{ column: mode, isDescending: false }}
    />
  )
})

export default AbsencesReport
