import { Button, Group, Paper, Title } from '@mantine/core'
import { IconDownload } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { saveCsv } from '../../../common/csv'
import { TIME_MINUTE } from '../../../common/constants'
import { t } from '../../../common/texts'
import type { TravelSum, VisitReport } from '../../../model/report/VisitReport'
import { DataTable, sortRows } from '../../../ui/table'
import {
  distanceColumn,
  getCsvRows,
  getTotals,
  hoursColumn,
  type AboutLine,
  type ReportColumn,
} from '../frame'
import type { Days } from '../requests'
import { totalColumns, totalsByPerson, type PersonTotals } from './totalsByPerson'

type Row = PersonTotals & Omit<TravelSum, 'nurseId'>

/** A row for each carer in the list, and for each one who only reported travel. */
function rowsOf({ visits, travel }: VisitReport): Row[] {
  const rows = new Map<number, Row>()
  for (const total of totalsByPerson(visits, 'carer'))
    rows.set(total.person, { ...total, distance: 0, travelTime: 0 })
  for (const { nurseId: person, distance, travelTime } of travel) {
    const total = rows.get(person) ?? { person, visits: 0, planned: 0, reported: 0, billed: 0 }
    rows.set(person, { ...total, distance, travelTime })
  }
  return [...rows.values()]
}

const getColumns = (): ReportColumn<Row>[] => [
  ...(totalColumns('carer') as ReportColumn<Row>[]),
  distanceColumn('distance', t('workShift.travel report input topic'), ({ distance }) => distance),
  hoursColumn(
    'travelTime',
    t('workShift.travel time input topic'),
    ({ travelTime }) => travelTime / TIME_MINUTE,
  ),
]

const order = { column: 'carer', isDescending: false }

/** The table as on the screen, with its filters: otherwise the hours of one status could pass for the whole month. */
export const getTravelFile = (data: VisitReport, about: AboutLine[]) => {
  const columns = getColumns()
  return getCsvRows(sortRows(rowsOf(data), columns, order), columns, about)
}

interface TravelTotalsProps {
  data: VisitReport
  days: Days
  about: AboutLine[]
}

/** The totals of each carer's visits and travel. Carers report travel with the work shift, not with a visit. */
export const TravelTotals = observer(function TravelTotals({ data, days, about }: TravelTotalsProps) {
  const rows = rowsOf(data)
  const columns = getColumns()
  const title = t('reports.totals by carer')
  if (!rows.length) return null
  return (
    <Paper mt="lg">
      <Group px="md" py="xs" justify="space-between">
        <Title order={2} size="h4">
          {title}
        </Title>
        <Button
          variant="default"
          className="doNotPrint"
          leftSection={<IconDownload size={18} />}
          onClick={() => saveCsv([title, days.startDate, days.endDate].join(' '), getTravelFile(data, about))}
        >
          CSV
        </Button>
      </Group>
      <DataTable
        of={rows}
        columns={columns}
        keyOf={({ person }) => person}
        order={order}
        totals={getTotals(rows, columns)}
      />
    </Paper>
  )
})
