import { t } from '../../common/texts'
import { medicineSlots, type MedicineSlot } from './MedicineRecord'

export type SlotLabels = Record<MedicineSlot, string>

/** The names of the times of day. A client can have their own names for them. */
export const getSlotLabels = (own: Partial<SlotLabels> = {}) =>
  Object.fromEntries(
    medicineSlots.map((slot) => [slot, own[slot] || t(`clients.medicines.${slot}`)]),
  ) as SlotLabels
