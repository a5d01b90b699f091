import { compareTexts } from '../../common/compareTexts'
import { holdsWords } from '../../common/search'

export type CellValue = string | number | boolean | null | undefined

/** A column as data. Its value decides how rows are sorted and searched, and what the cell shows. */
export interface Column<Row> {
  /** Identifies the column, for the order and for React. */
  name: string
  label: string
  value: (row: Row) => CellValue
  /** What the cell shows, if it isn't just the value. Text is cut to one line, with the full text in a tooltip. */
  show?: (row: Row) => React.ReactNode
  /** Aligns numbers to the right. */
  isNumber?: boolean
  /** In pixels for values of a fixed length; a percentage, or nothing, for text. */
  width?: number | string
  /** The minimum width of text that may wrap, in pixels. */
  minWidth?: number
  /** For a column of buttons or icons, which can't be sorted. */
  isFixed?: boolean
}

export interface Order {
  column: string
  isDescending: boolean
}

const isEmpty = (value: CellValue) => value === null || value === undefined || value === ''

/** Sorts the rows by a column. Empty values come last in either direction. */
export function sortRows<Row>(rows: readonly Row[], columns: readonly Column<Row>[], order: Order | null) {
  const column = order && columns.find(({ name }) => name === order.column)
  if (!column) return rows
  const direction = order.isDescending ? -1 : 1
  return rows
    .map((row) => ({ row, value: column.value(row) }))
    .sort(({ value: one }, { value: other }) => {
      if (isEmpty(one) || isEmpty(other)) return Number(isEmpty(one)) - Number(isEmpty(other))
      const isText = typeof one === 'string' || typeof other === 'string'
      return direction * (isText ? compareTexts(String(one), String(other)) : Number(one) - Number(other))
    })
    .map(({ row }) => row)
}

/** The rows that contain every word of the search, each in any column. */
export function findRows<Row>(rows: readonly Row[], columns: readonly Column<Row>[], search: string) {
  if (!search.trim()) return rows
  const isFound = holdsWords(search)
  return rows.filter((row) => isFound(columns.map(({ value }) => value(row) ?? '').join(' ')))
}

/**
 * The rows' keys, each of them once: otherwise React leaves rows behind when it sorts them. Two carers of other teams on the
 * same visit look alike.
 */
export function getUniqueKeys<Row>(rows: readonly Row[], keyOf: (row: Row) => string | number) {
  const counts = new Map<string | number, number>()
  return rows.map((row) => {
    const key = keyOf(row)
    const count = counts.get(key) ?? 0
    counts.set(key, count + 1)
    return count ? `${key}, ${count}` : key
  })
}
