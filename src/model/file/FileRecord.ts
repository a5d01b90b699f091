export type FileView = 'ClientViewService' | 'ClientViewHealth' | 'ClientMedicines' | 'MedicineEditView'

export interface FileRecord {
  id: number | null
  name: string | null
  creatorId: number | null
  timestamp: number
  viewId: FileView | null
  medicineId: number | null
  visibleForCarer?: boolean
}
