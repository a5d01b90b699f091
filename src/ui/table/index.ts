export { DataTable } from './DataTable'
export type { Column } from './rows'
