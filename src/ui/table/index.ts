export { DataTable } from './DataTable'
export type { CellValue, Column } from './rows'
export { findRows, sortRows } from './rows'
