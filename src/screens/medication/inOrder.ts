import { compareTexts } from '../../common/compareTexts'
import type { Medicine } from '../../model/medicine/Medicine'

/** Sorts medicines in use first, then regular ones before those taken as needed, then by name. */
export function inOrder(medicines: readonly Medicine[]) {
  return medicines.toSorted(
    (one, other) =>
      Number(one.isEnded()) - Number(other.isEnded()) ||
      Number(one.isOptional()) - Number(other.isOptional()) ||
      compareTexts(one.getName() ?? '', other.getName() ?? ''),
  )
}
