import { compareTexts } from '../../common/compareTexts'
import { holdsWords } from '../../common/search'

export type CellValue = string | number | boolean | null | undefined

/** A column is data: what it holds decides its order, what it is found by, and what it shows. */
export interface Column<Row> {
  /** Names it for the order and for React. */
  name: string
  label: string
  value: (row: Row) => CellValue
  /** What stands in the cell, where it isn't the value itself; texts are cut to one line, with the whole in a tooltip. */
  show?: (row: Row) => React.ReactNode
  /** Numbers stand at the right. */
  isNumber?: boolean
  /** Pixels for what is always as long; a share, or nothing, for texts. */
  width?: number | string
  /** Of a text that may stand in several lines. */
  minWidth?: number
  /** A column of buttons or signs has no order. */
  isFixed?: boolean
}

export interface Order {
  column: string
  isDescending: boolean
}

const isEmpty = (value: CellValue) => value === null || value === undefined || value === ''

/** Rows in the order of a column's values. What is empty comes last, whichever way the order goes. */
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

/** The rows that hold every word of the search, each in any column. */
export function findRows<Row>(rows: readonly Row[], columns: readonly Column<Row>[], search: string) {
  if (!search.trim()) return rows
  const isFound = holdsWords(search)
  return rows.filter((row) => isFound(columns.map(({ value }) => value(row) ?? '').join(' ')))
}
