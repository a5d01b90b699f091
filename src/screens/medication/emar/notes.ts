import { compareCodes } from '../../../common/compareTexts'
import {
  EnumAm,
  EnumEvening,
  EnumMedicineGivenTooManyTimes,
  EnumMedicineNotAdministered,
  EnumMedicineShouldHaveGiven,
  EnumMorning,
  EnumMul,
  EnumNight,
  EnumOther,
  EnumPm,
} from '../../../common/constants'
import { getMonthStart, type Instant } from '../../../common/dates'
import { t } from '../../../common/texts'
import {
  isRefusal,
  type AdministeredMedicine,
  type SlotEntry,
} from '../../../model/medicine/AdministrationRecord'
import type { ReasonCodeRecord } from '../../../model/settings/SettingsRecord'
import {
  administrationSlots,
  getCarersAndTimesFromDetails,
  getDetailsForAdministered,
  getErrorCodeId,
  getSlotLabel,
} from './boxes'

/** A dose that didn't go as planned. */
export interface NoteRow extends Pick<SlotEntry, 'details'> {
  date: string
  /** The label of the time of day. */
  time: string
  medication: string
  notes: SlotEntry['errors']
}

const noteOrder = [EnumMorning, EnumAm, EnumPm, EnumNight, EnumEvening, EnumOther] as const

/** Every anomaly of the month by day, and within a day in the order of the medicines. */
export function getAdministrationErrorDetails(medicines: readonly AdministeredMedicine[]): NoteRow[] {
  return medicines
    .flatMap(({ medication, givens }) =>
      givens.flatMap((day) =>
        noteOrder
          .filter((slot) => day[slot].errors.length)
          .map((slot) => ({
            date: day.date,
            time: getSlotLabel(slot),
            medication: [medication.name, medication.strength].filter(Boolean).join(' '),
            notes: day[slot].errors,
            details: day[slot].details,
          })),
      ),
    )
    .toSorted((one, other) => Date.parse(one.date) - Date.parse(other.date))
}

export function getErrorCode({ notes, details }: NoteRow, codes: readonly ReasonCodeRecord[]) {
  if (notes.includes(EnumMedicineGivenTooManyTimes)) return EnumMul
  return notes.includes(EnumMedicineNotAdministered) ? getErrorCodeId({ details }, codes) : ''
}

export function getErrorNotes(row: NoteRow) {
  const { notes, time } = row
  const isRefused = notes.includes(EnumMedicineNotAdministered)
  const isMissed = notes.includes(EnumMedicineShouldHaveGiven)
  if (notes.includes(EnumMedicineGivenTooManyTimes)) {
    return isRefused
      ? 'Medicine given too many times, medicine set as not administered'
      : `${time} ${t('clients.emar.medicine administration recorded multiple times')} ${getCarersAndTimesFromDetails(row)}`
  }
  if (isMissed && isRefused)
    return `${t('clients.emar.medicine marked as not administered')} ${getCarersAndTimesFromDetails(row)} ${t('visits.notes')}: ${getNotGivenNotes(row)}`
  if (isMissed) return `${time} ${t('clients.emar.medicine administration not recorded')}`
  return isRefused ? getDetailsForAdministered(row) : ''
}

/** The last note on why a dose was not given. */
const getNotGivenNotes = ({ details }: NoteRow) =>
  details.findLast((detail) => detail.notes && isRefusal(detail))?.notes ?? '-'

/** The reasons to explain below the record: those in use, and deleted ones that the month still shows. */
export function getShownCodes(
  codes: readonly ReasonCodeRecord[],
  medicines: readonly AdministeredMedicine[],
  month: Instant,
) {
  const used = new Set(
    medicines.flatMap(({ givens }) =>
      givens.flatMap((day) =>
        administrationSlots.flatMap((slot) =>
          day[slot].details.map((detail) => detail.medicineAdministrationErrorCodeId),
        ),
      ),
    ),
  )
  const monthStart = getMonthStart(month).getTime()
  const isShown = ({ id, deletedAt }: ReasonCodeRecord) =>
    !deletedAt || (used.has(id) && Date.parse(deletedAt) > monthStart)
  return codes
    .filter(isShown)
    .toSorted(
      (one, other) =>
        Number(!!one.deletedAt) - Number(!!other.deletedAt) || compareCodes(one.code, other.code),
    )
}
