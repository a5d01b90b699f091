import { now } from '../../common/clock'
import { getDayAsUTC } from '../../common/dates'
import { language } from '../../common/texts'
import { isEnded } from '../../model/medicine/isInUse'
import type { MedicineRecord } from '../../model/medicine/MedicineRecord'

/** The medicines that haven't ended, by name, including those that haven't begun. */
export function getListedMedicines(medicines: readonly MedicineRecord[]) {
  const today = getDayAsUTC(now())
  return medicines
    .filter((medicine) => !isEnded(medicine, today))
    .toSorted((a, b) => (a.name ?? '').localeCompare(b.name ?? '', language()))
}
