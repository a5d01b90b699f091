import { t } from '../../common/texts'
import type { MedicationRecord } from '../../model/medicine/MedicineRecord'

/** "Furosemide (40 mg)", of which number and unit stay in one line. */
export const getNameWithStrength = (name: string | null, strength: string | null) =>
  [name, strength && `(${strength.replaceAll(' ', '\u00a0')})`].filter(Boolean).join(' ')

const statuses = { ACTIVE: 'active', INACTIVE: 'inactive', ENTERED_IN_ERROR: 'entered in error' } as const

export const getStatusName = (status: MedicationRecord['status']) =>
  t(`settings.medication.${statuses[status]}`)
