import { t } from '../../../common/texts'
import type { ReadRecord } from '../../../model/report/PeopleReport'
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
  type ReportColumn,
} from '../frame'
import { getReads } from '../requests'

interface AuditReportProps {
  clientId: string | undefined
  startDate: string | undefined
  endDate: string | undefined
}

declare module '../../../common/screenProps' {
  interface ScreenProps {
    auditReport: AuditReportProps
  }
}

const getColumns = (): ReportColumn<ReadRecord>[] => [
  dayColumn('day', t('visits.date'), ({ receivedAt }) => receivedAt),
  clockColumn('time', t('reports.time'), ({ receivedAt }) => receivedAt),
  textColumn('reader', t('reports.reader'), ({ user }) => user?.name),
  textColumn('username', t('reports.username'), ({ user }) => user?.username, 150),
  textColumn('client', t('clients.client'), ({ client }) => client?.name),
  textColumn('team', t('people.in team'), ({ client }) => client?.teamName, 150),
  textColumn('part', t('reports.part'), ({ category }) => category && t(`reports.parts.${category}`), 170),
  textColumn('purpose', t('reports.purpose'), ({ usage }) => usage && t(`reports.purposes.${usage}`), 130),
]

/** Shows who read what about which client, and when. The times are the back end's, which no reader can change. */
const AuditReport = reportScreen(function AuditReport(props: AuditReportProps) {
  const names = ['clientId', 'startDate', 'endDate'] as const
  const filters = useFilters('reports/clientaccesslog', names, props, thisMonth)
  const { days, values } = filters
  const loaded = useLoaded(JSON.stringify(values), () => getReads(days, values.clientId))
  return (
    <ReportPage
      title={t('reports.labels.access log')}
      filters={filters}
      fields={[clientField('clientId')]}
      of={loaded}
      columns={getColumns()}
      keyOf={({ id }) => id}
    />
  )
})

export default AuditReport
