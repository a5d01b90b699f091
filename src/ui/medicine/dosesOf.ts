import { compareCodes } from '../../common/compareTexts'
import { getNumberText } from '../../common/getNumberText'
import { t } from '../../common/texts'
import { countOn, getSlots } from '../../model/medicine/countOn'
import { medicineSlots, type MedicineRecord, type MedicineSlot } from '../../model/medicine/MedicineRecord'

/** A medicine at one time of day. The slot is null if the medicine has no regular times. */
export interface Dose {
  medicine: MedicineRecord
  slot: MedicineSlot | null
  /** How much of it is taken on that day, as far as its repetition says. */
  count?: number
}

export interface DoseGroup<D> {
  slot: MedicineSlot | null
  doses: D[]
}

const groupOrder = [null, ...medicineSlots]

/**
 * The doses of a day in the order of the lists: first medicines without a regular time, then by time and name. A
 * medicine that isn't taken every day is always included, as its repetition shows next to it. `dayOf` returns the day
 * of each time as midnight in UTC, because a night spans two days.
 */
export function dosesOf(medicines: readonly MedicineRecord[], dayOf: (slot: MedicineSlot) => number): Dose[] {
  const byName = medicines.toSorted((a, b) => compareCodes(a.name ?? '', b.name ?? ''))
  const doses = byName.flatMap((medicine): Dose[] => {
    const slots = getSlots(medicine)
    const countAt = (slot: MedicineSlot) => countOn(medicine, slot, dayOf(slot)) ?? Number(medicine[slot])
    return slots.length
      ? slots.map((slot) => ({ medicine, slot, count: countAt(slot) }))
      : [{ medicine, slot: null }]
  })
  return groupBySlot(doses).flatMap((group) => group.doses)
}

/** Leaves out times without doses. */
export const groupBySlot = <D extends { slot: MedicineSlot | null }>(doses: readonly D[]): DoseGroup<D>[] =>
  groupOrder
    .map((slot) => ({ slot, doses: doses.filter((dose) => dose.slot === slot) }))
    .filter((group) => group.doses.length)

/** "0.5", or "0,5" in Finnish; empty for no dose. */
export const getCountText = (count: number | string | null | undefined) =>
  Number(count) ? getNumberText(count) : ''

/**
 * "0.5 pcs", in parentheses if it is only taken as needed. Empty for a medicine without a regular time, and on days
 * without a dose.
 */
export function getDoseText({ medicine, count }: Dose) {
  if (!count) return ''
  // The space keeps the number and its unit on one line.
  const text = `${getCountText(count)}\u00a0${t('clients.medicines.dosage amount')}`
  return medicine.optional ? `(${text})` : text
}
