import { t } from '../../../common/texts'
import { vl } from '../../../common/vl'
import type { PersonSum } from '../../../model/report/VisitReport'
import { useLoaded } from '../../../ui/useLoaded'
import {
  clientField,
  contactField,
  countColumn,
  getReportAddress,
  hoursColumn,
  LeftOutNotice,
  personColumn,
  productField,
  ReportPage,
  reportScreen,
  useFilters,
  type ReportColumn,
} from '../frame'
import { getSummary } from '../requests'

type Text = string | undefined

interface VisitSummaryProps {
  personId: Text
  startDate: Text
  endDate: Text
  invoiceContact: Text
  visitType: Text
}

declare module '../../../common/screenProps' {
  interface ScreenProps {
    visitSummaryReport: VisitSummaryProps
  }
}

export const sumColumns = (): ReportColumn<PersonSum>[] => [
  countColumn('visits', t('reports.statuses.OK'), ({ visits }) => visits),
  countColumn('cancelled', t('reports.cancelled'), ({ cancelled }) => cancelled),
  hoursColumn('planned', t('reports.planned'), ({ planned }) => planned),
  hoursColumn('reported', t('reports.reported'), ({ reported }) => reported),
  hoursColumn('billed', t('reports.billed'), ({ billed }) => billed),
]

/** The hours of each client. */
const VisitSummary = reportScreen(function VisitSummary(props: VisitSummaryProps) {
  const filters = useFilters(
    'reports/clientvisitsummary',
    ['personId', 'team', 'startDate', 'endDate', 'invoiceContact', 'visitType'],
    props,
  )
  const { days, values } = filters
  const loaded = useLoaded(JSON.stringify(values), (signal) =>
    getSummary(
      days,
      'client',
      {
        clientId: values.personId,
        serviceFormId: values.invoiceContact,
        visitTypeId: values.visitType,
      },
      signal,
    ),
  )
  const { data } = loaded
  return (
    <ReportPage
      title={`${t('people.clients')}: ${t('reports.visit summary.label')}`}
      filters={filters}
      fields={[clientField('personId'), contactField('invoiceContact'), productField('visitType')]}
      of={{ ...loaded, data: data?.rows }}
      columns={[personColumn<PersonSum>('client', ({ clientId }) => clientId), ...sumColumns()]}
      keyOf={({ clientId }) => clientId!}
      order={{ column: 'client', isDescending: false }}
      onRowClick={({ clientId }) => {
        const { startDate, endDate } = days
        const chosen = [null, String(clientId), values.invoiceContact, 'visits', null]
        const address = getReportAddress('reports/client', [startDate, endDate, ...chosen])
        void vl.router?.navigate(address, { trigger: true })
      }}
      notice={
        <LeftOutNotice
          leftOut={data?.leftOut}
          days={days}
          by="client"
          personId={values.personId}
          contactId={values.invoiceContact}
        />
      }
    />
  )
})

export default VisitSummary
