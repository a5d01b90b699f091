import { t } from '../../common/texts'
import type { MedicationRecord } from '../../model/medicine/MedicineRecord'

const statuses = { ACTIVE: 'active', INACTIVE: 'inactive', ENTERED_IN_ERROR: 'entered in error' } as const

export const getStatusName = (status: MedicationRecord['status']) =>
  t(`settings.medication.${statuses[status]}`)
