import { compareCodes } from '../../common/compareTexts'
import { getNumberText } from '../../common/getNumberText'
import { t } from '../../common/texts'
import { countOn, getSlots } from '../../model/medicine/countOn'
import { medicineSlots, type MedicineRecord, type MedicineSlot } from '../../model/medicine/MedicineRecord'

/** A medicine at one time of day; without a slot for one that has no regular times. */
export interface Dose {
  medicine: MedicineRecord
  slot: MedicineSlot | null
  /** How much of it is taken that day, as far as its repetition tells. */
  count?: number
}

export interface DoseGroup<D> {
  slot: MedicineSlot | null
  doses: D[]
}

const groupOrder = [null, ...medicineSlots]

/**
 * The doses of a day in the order in which lists show them: those without a regular time first, then by time and name. A
 * medicine that isn't taken every day is always among them; its repetition stands beside it. The day of each time is its
 * midnight in UTC: in one night there are two.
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

/** Only the times at which there is something. */
export const groupBySlot = <D extends { slot: MedicineSlot | null }>(doses: readonly D[]): DoseGroup<D>[] =>
  groupOrder
    .map((slot) => ({ slot, doses: doses.filter((dose) => dose.slot === slot) }))
    .filter((group) => group.doses.length)

/** "0.5", in Finnish "0,5"; nothing for no dose. */
export const getCountText = (count: number | string | null | undefined) =>
  Number(count) ? getNumberText(count) : ''

/** "0.5 pcs", in parentheses when it is only taken as needed; empty without a regular time, and on days without it. */
export function getDoseText({ medicine, count }: Dose) {
  if (!count) return ''
  // Number and unit never part.
  const text = `${getCountText(count)}\u00a0${t('clients.medicines.dosage amount')}`
  return medicine.optional ? `(${text})` : text
}
