import { SegmentedControl } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { t } from '../../../common/texts'
import type { ShareRecord } from '../../../model/report/VisitReport'
import { useLoaded } from '../../../ui/useLoaded'
import {
  carerField,
  clientField,
  contactField,
  LeftOutNotice,
  ReportPage,
  reportScreen,
  statusField,
  teamField,
  useFilters,
} from '../frame'
import { getShares } from '../requests'
import { openShare } from './openShare'
import { keyOfShare, totalColumns, totalsByPerson, type PersonTotals } from './totalsByPerson'
import { TravelTotals } from './TravelTotals'
import { visitColumns } from './visitColumns'

type Text = string | undefined

interface MonthlyReportProps {
  mode: 'client' | 'carer'
  startDate: Text
  endDate: Text
  teamId: Text
  personId: Text
  invoiceContact: Text
  reportType: Text
  visitStatus: Text
}

declare module '../../../common/screenProps' {
  interface ScreenProps {
    monthlyReport: MonthlyReportProps
  }
}

const ofClients = [
  'startDate',
  'endDate',
  'teamId',
  'personId',
  'invoiceContact',
  'reportType',
  'visitStatus',
] as const

/** The visits of clients, or the totals of each client. */
const ClientVisits = observer(function ClientVisits(props: MonthlyReportProps) {
  const filters = useFilters('reports/client', ofClients, props)
  const { days, values, change } = filters
  const showsTotals = values.reportType === 'totals'
  const loaded = useLoaded(JSON.stringify({ ...values, reportType: null }), (signal) =>
    getShares(
      days,
      'client',
      {
        teamId: values.teamId,
        clientId: values.personId,
        serviceFormId: values.invoiceContact,
        status: values.visitStatus,
      },
      signal,
    ),
  )
  const { data, reload } = loaded
  const common = {
    title: `${t('people.clients')}: ${t('reports.monthly.label')}`,
    filters,
    fields: [
      teamField('teamId'),
      clientField('personId'),
      contactField('invoiceContact'),
      statusField('visitStatus', true),
    ],
    notice: (
      <LeftOutNotice
        leftOut={data?.leftOut}
        days={days}
        by="client"
        personId={values.personId}
        teamId={values.teamId}
        contactId={values.invoiceContact}
      />
    ),
    tools: (
      <SegmentedControl
        aria-label={t('reports.report type')}
        value={showsTotals ? 'totals' : 'visits'}
        data={(['visits', 'totals'] as const).map((value) => ({
          value,
          label: t(`reports.report types.${value}`),
        }))}
        onChange={(reportType) => change({ reportType })}
      />
    ),
  }
  return showsTotals ? (
    <ReportPage<PersonTotals, (typeof ofClients)[number]>
      {...common}
      of={{ ...loaded, data: data && totalsByPerson(data.visits, 'client') }}
      columns={totalColumns('client')}
      keyOf={({ person }) => person}
      order={{ column: 'client', isDescending: false }}
      onRowClick={({ person }) => change({ personId: String(person), reportType: 'visits' })}
    />
  ) : (
    <ReportPage<ShareRecord, (typeof ofClients)[number]>
      {...common}
      of={{ ...loaded, data: data?.visits }}
      columns={visitColumns('client', reload)}
      keyOf={keyOfShare}
      onRowClick={(share) => void openShare(share, reload)}
    />
  )
})

const ofCarers = ['startDate', 'endDate', 'teamId', 'personId', 'visitStatus'] as const

/** The visits of carers; below them the totals of each carer, with the travel. */
const CarerVisits = observer(function CarerVisits(props: MonthlyReportProps) {
  const filters = useFilters('reports/nurse', ofCarers, props)
  const { days, values } = filters
  const loaded = useLoaded(JSON.stringify(values), (signal) =>
    getShares(
      days,
      'carer',
      {
        teamId: values.teamId,
        nurseId: values.personId,
        status: values.visitStatus,
      },
      signal,
    ),
  )
  const { data, reload } = loaded
  return (
    <ReportPage
      title={`${t('people.carers')}: ${t('reports.monthly.label')}`}
      filters={filters}
      fields={[teamField('teamId'), carerField('personId'), statusField('visitStatus', false)]}
      of={{ ...loaded, data: data?.visits }}
      columns={visitColumns('carer', reload)}
      keyOf={keyOfShare}
      onRowClick={(share) => void openShare(share, reload)}
      notice={
        <LeftOutNotice
          leftOut={data?.leftOut}
          days={days}
          by="carer"
          personId={values.personId}
          teamId={values.teamId}
        />
      }
    >
      {(about) => data && <TravelTotals data={data} days={days} about={about} />}
    </ReportPage>
  )
})

const MonthlyReport = reportScreen(function MonthlyReport(props: MonthlyReportProps) {
  return props.mode === 'client' ? <ClientVisits {...props} /> : <CarerVisits {...props} />
})

export default MonthlyReport
