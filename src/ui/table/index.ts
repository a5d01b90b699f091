export { DataTable } from './DataTable'
export type { CellValue, Column } from './rows'
