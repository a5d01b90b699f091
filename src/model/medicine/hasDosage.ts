import { medicineSlots, type MedicineSlot } from './MedicineRecord'

type Slot = MedicineSlot | 'other'

/** A medicine's dose counts, and what was given on each day. */
type Doses = Partial<Record<MedicineSlot, number | null>> & {
  givens?: Partial<Record<Slot, { count?: number | null } | null>>[] | null
}

/** Whether a medicine is due in a slot or has been given in it; "other" is for medicines without a regular slot. */
export function hasDosage(medicine: Doses, slot: Slot) {
  if (slot === 'other' && medicineSlots.every((regular) => medicine[regular] === 0)) return true
  if (slot !== 'other' && (medicine[slot] ?? 0) > 0) return true
  return (medicine.givens ?? []).some((day) => (day[slot]?.count ?? 0) > 0)
}
