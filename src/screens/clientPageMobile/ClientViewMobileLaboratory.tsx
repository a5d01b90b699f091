import { observer } from 'mobx-react-lite'
import { getDateShortTimeString } from '../../common/dates'
import { t } from '../../common/texts'
import type { Client } from '../../model/client/Client'
import type { LaboratoryResultRecord } from '../../model/client/ClientRecord'
import { Empty } from '../../ui/Loadable'
import { DataTable, type Column } from '../../ui/table'

type Row = LaboratoryResultRecord & { place: number }

/** The client's laboratory results, newest first. */
export const ClientViewMobileLaboratory = observer(function ClientViewMobileLaboratory({
  client,
}: {
  client: Client
}) {
  const rows = (client.getLaboratoryResults() ?? []).map((result, place) => ({ ...result, place }))
  const columns: Column<Row>[] = [
    {
      name: 'date',
      label: t('laboratory.titles.result date'),
      value: ({ resultDate }) => resultDate,
      show: ({ resultDate }) => (resultDate ? getDateShortTimeString(resultDate) : '-'),
    },
    {
      name: 'code',
      label: t('laboratory.titles.code'),
      value: ({ code }) => code,
      show: ({ code }) => code || '-',
    },
    {
      name: 'result',
      label: t('laboratory.titles.result'),
      value: ({ value }) => value,
      show: ({ value, unit }) => (hasValue(value) ? [value, unit].filter(hasValue).join(' ') : '-'),
    },
    {
      name: 'reference',
      label: t('laboratory.titles.reference value'),
      value: ({ referenceValue }) => referenceValue,
      show: ({ referenceValue }) => referenceValue || '-',
    },
  ]
  return (
    <DataTable
      of={rows}
      columns={columns}
      keyOf={({ place }) => place}
      order={{ column: 'date', isDescending: true }}
      empty={<Empty>{t('datatables.emptyTable')}</Empty>}
    />
  )
})

/** 0 counts as a value. */
const hasValue = (value: string | number | null | undefined) => value != null && value !== ''
