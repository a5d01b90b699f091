export { DataTable } from './DataTable'
export type { CellValue, Column } from './rows'
export { findRows } from './rows'
