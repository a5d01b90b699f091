export { DataTable } from './DataTable'
export type { CellValue, Column, Order } from './rows'
export { findRows, sortRows } from './rows'
export { toolsColumn } from './toolsColumn'
