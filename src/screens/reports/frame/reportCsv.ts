import type { CsvValue } from '../../../common/csv'
import type { CellValue } from '../../../ui/table'
import type { ReportColumn } from './columns'

/** A line that says what a table is about: its days, a filter, when it was read. */
export type AboutLine = readonly [label: string, text: string]

const plain = (value: CellValue): CsvValue => (typeof value === 'boolean' ? Number(value) : value)

/**
 * The table of a report for a spreadsheet. The labels are in the first row, so that it can be sorted and added up at
 * once; what the table is about comes last.
 */
export function getCsvRows<Row>(
  rows: readonly Row[],
  columns: readonly ReportColumn<Row>[],
  about: readonly AboutLine[],
): CsvValue[][] {
  const written = columns.flatMap((column) => column.parts ?? [column]).filter(({ label }) => label)
  return [
    written.map(({ csvLabel, label }) => csvLabel ?? label),
    ...rows.map((row) => written.map(({ csv, value }) => (csv ? csv(row) : plain(value(row))))),
    [],
    ...about.map((line) => [...line]),
  ]
}
