import { now } from '../../common/clock'
import { getDateStart, getDayFromUTC } from '../../common/dates'
import { language } from '../../common/texts'
import type { MedicineRecord } from '../../model/medicine/MedicineRecord'

/** Whether the last day lies before today. */
const isEnded = ({ ended }: MedicineRecord) => !!ended && getDayFromUTC(ended) < getDateStart(now())

/** The medicines that haven't ended, by name; those that have yet to begin are among them. */
export const getListedMedicines = (medicines: readonly MedicineRecord[]) =>
  medicines
    .filter((medicine) => !isEnded(medicine))
    .sort((a, b) => (a.name ?? '').localeCompare(b.name ?? '', language()))
