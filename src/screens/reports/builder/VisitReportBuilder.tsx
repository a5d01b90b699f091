import { TextInput } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { useDeferredValue } from 'react'
import { getModelDateAfter } from '../../../common/dates'
import { t } from '../../../common/texts'
import type { ShareRecord } from '../../../model/report/VisitReport'
import type { ServiceCollection } from '../../../model/service/ServiceCollection'
import { Loadable } from '../../../ui/Loadable'
import { TokenPicker } from '../../../ui/select'
import { useLoaded } from '../../../ui/useLoaded'
import { useShared } from '../../../ui/useShared'
import {
  carerField,
  clientField,
  contactField,
  productField,
  ReportPage,
  reportScreen,
  statusField,
  teamField,
  useFilters,
} from '../frame'
import { getShares, type Days, type VisitFilters } from '../requests'
import { openShare } from '../visits/openShare'
import { keyOfShare } from '../visits/totalsByPerson'
import { getColumnGroups, needsDocumentation } from './builderColumns'
import { findShares } from './findShares'

type Query = Record<string, string | undefined>

declare module '../../../common/screenProps' {
  interface ScreenProps {
    visitReportBuilder: { queryParams: Query }
  }
}

const names = [
  'startDate',
  'endDate',
  'teamId',
  'clientId',
  'nurseId',
  'visitTypeId',
  'serviceFormId',
  'status',
  'columns',
  'find',
] as const

const usualColumns = 'day,client,carer,planned,status'

function getAddress(values: Record<string, string | null>) {
  const chosen = Object.entries(values).filter(([, value]) => value)
  const query = chosen.map(([name, value]) => `${name}=${encodeURIComponent(value!)}`)
  return `reports/visitreportbuilder?${query.join('&')}`
}

/** Documentation is slow to read, so load it day by day: the back end can answer phones in between. */
async function readVisits(
  days: Days,
  filters: VisitFilters,
  withDocumentation: boolean,
  signal: AbortSignal,
) {
  if (!withDocumentation) return (await getShares(days, 'client', filters, signal)).visits
  const visits: ShareRecord[] = []
  let day = days.startDate
  while (day <= days.endDate) {
    const asked = { ...filters, includeServiceValues: true }
    const ofDay = await getShares({ startDate: day, endDate: day }, 'client', asked, signal)
    visits.push(...ofDay.visits)
    day = getModelDateAfter(day, 1)
  }
  return visits
}

/** A table of visits with the columns that the user chooses, including what carers have recorded. */
const VisitReportBuilder = reportScreen(function VisitReportBuilder(props: { queryParams: Query }) {
  const services = useShared('serviceCollection')
  return <Loadable of={services}>{([list]) => <Builder {...props} services={list} />}</Loadable>
})

interface BuilderProps {
  queryParams: Query
  services: ServiceCollection
}

const Builder = observer(function Builder({ queryParams, services }: BuilderProps) {
  const filters = useFilters(getAddress, names, { columns: usualColumns, ...queryParams })
  const { days, values, change } = filters
  const { teamId, clientId, nurseId, visitTypeId, serviceFormId, status, columns, find } = values
  const chosen = (columns ?? '').split(',').filter(Boolean)
  const isDocumented = needsDocumentation(chosen)
  const asked = { teamId, clientId, nurseId, visitTypeId, serviceFormId, status }
  const loaded = useLoaded(JSON.stringify({ ...days, ...asked, isDocumented }), (signal) =>
    readVisits(days, asked, isDocumented, signal),
  )
  const groups = getColumnGroups(services, loaded.reload)
  const shown = groups.flatMap((group) => group.columns).filter(({ name }) => chosen.includes(name))
  const sought = useDeferredValue(find ?? '')
  const rows = loaded.data?.filter((share) => !nurseId || String(share.nurseId) === nurseId)
  return (
    <ReportPage
      title={t('reports.visit report builder.label')}
      filters={filters}
      fields={[
        teamField('teamId'),
        clientField('clientId'),
        carerField('nurseId'),
        productField('visitTypeId'),
        contactField('serviceFormId'),
        statusField('status', true),
      ]}
      of={{ ...loaded, data: rows && findShares(rows, shown, sought) }}
      columns={shown}
      keyOf={keyOfShare}
      onRowClick={(share) => void openShare(share, loaded.reload)}
      chosen={sought.trim() ? [[t('reports.find'), sought.trim()]] : []}
      tools={
        <>
          <TextInput
            type="search"
            label={t('reports.find')}
            w={200}
            value={find ?? ''}
            onChange={(event) => change({ find: event.currentTarget.value })}
          />
          <TokenPicker
            label={t('reports.columns')}
            flex="1 1 100%"
            value={chosen}
            choices={groups.flatMap((group) =>
              group.columns.map(({ name, label }) => ({ value: name, label, heading: group.group })),
            )}
            onChange={(next) => change({ columns: next.join(',') })}
          />
        </>
      }
    />
  )
})

export default VisitReportBuilder
