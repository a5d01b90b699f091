import { Text } from '@mantine/core'
import { t } from '../../../common/texts'
import type { WrittenNote } from '../../../model/report/PeopleReport'
import { useLoaded } from '../../../ui/useLoaded'
import {
  clientField,
  clockColumn,
  dayColumn,
  ReportPage,
  reportScreen,
  textColumn,
  thisMonth,
  useFilters,
  useUserName,
  type ReportColumn,
} from '../frame'
import { getNotes } from '../requests'
import classes from './people.module.css'

interface DiaryReportProps {
  startDate: string | undefined
  endDate: string | undefined
  clientId: string | undefined
}

declare module '../../../common/screenProps' {
  interface ScreenProps {
    diaryReport: DiaryReportProps
  }
}

const getColumns = (userName: ReturnType<typeof useUserName>): ReportColumn<WrittenNote>[] => [
  dayColumn('day', t('visits.date'), ({ timestamp }) => timestamp),
  clockColumn('time', t('reports.time'), ({ timestamp }) => timestamp),
  textColumn('author', t('reports.author'), ({ userId }) => userName(userId), 190),
  textColumn('kind', t('reports.kind'), ({ type }) => t(`reports.kinds.${type}`), 190),
  {
    ...textColumn('text', t('reports.text'), ({ text }) => text),
    // Show the note in full.
    show: ({ text }) => <Text className={classes.note}>{text}</Text>,
  },
]

/** Everything written about a client, with author and time, as an inspector asks for it. */
const DiaryReport = reportScreen(function DiaryReport(props: DiaryReportProps) {
  const userName = useUserName()
  const filters = useFilters(
    'reports/clientdiarynotes',
    ['startDate', 'endDate', 'clientId', 'team'],
    props,
    thisMonth,
  )
  const { days, values } = filters
  const loaded = useLoaded(JSON.stringify(values), async () =>
    values.clientId ? getNotes(days, values.clientId) : [],
  )
  return (
    <ReportPage
      title={t('reports.labels.diary')}
      filters={filters}
      fields={[clientField('clientId', true)]}
      of={loaded}
      columns={getColumns(userName)}
      keyOf={({ type, id, userId }) => [type, id, userId].join('/')}
    />
  )
})

export default DiaryReport
