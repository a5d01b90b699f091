import { t } from '../../common/texts'
import { medicineSlots, type MedicineSlot } from './MedicineRecord'

export type SlotLabels = Record<MedicineSlot, string>

/** What the times of day are called; a client can have names of their own for them. */
export const getSlotLabels = (own: Partial<SlotLabels> = {}) =>
  Object.fromEntries(
    medicineSlots.map((slot) => [slot, own[slot] || t(`clients.medicines.${slot}`)]),
  ) as SlotLabels
