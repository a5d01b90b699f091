import { EnumMedicineNotAdministered, EnumMul, EnumOther, EnumSpace, EnumX } from '../../../common/constants'
import { getShortTimeString } from '../../../common/dates'
import { getFirstAndLastNameFirstLetters } from '../../../common/names'
import { t } from '../../../common/texts'
import { vl } from '../../../common/vl'
import {
  isRefusal,
  type AdministeredMedicine,
  type AdministrationDetail,
  type AdministrationSlot,
  type SlotEntry,
} from '../../../model/medicine/AdministrationRecord'
import { hasDosage } from '../../../model/medicine/hasDosage'
import { medicineSlots } from '../../../model/medicine/MedicineRecord'
import type { ReasonCodeRecord } from '../../../model/settings/SettingsRecord'

/** How a box of the record looks, and what it means. */
export type BoxState =
  | 'medicineTimes'
  | 'medicineGiven'
  | 'medicineGivenWhenNotActive'
  | 'medicineNotGiven'
  | 'medicineGivenTwice'
  | 'medicineNotAdministered'
  | 'medicineNotActive'

export const administrationSlots: AdministrationSlot[] = [...medicineSlots, EnumOther]

const unknown = '?'

/** The lines of a medicine: the times of day at which it is planned or something was recorded. */
export const getShownSlots = (medicine: AdministeredMedicine) =>
  administrationSlots.filter(
    (slot) =>
      hasDosage(medicine, slot) ||
      medicine.givens.some(({ [slot]: { errors, details } }) => errors.length || details.length),
  )

export const getSlotLabel = (slot: AdministrationSlot) =>
  t(`clients.medicines.${slot === EnumOther ? 'unscheduled' : slot}`)

export function getBoxState(slot: AdministrationSlot, entry: SlotEntry): BoxState {
  const { count, active, errors, details } = entry
  const isRefused = errors.includes(EnumMedicineNotAdministered)
  const given = active ? 'medicineGiven' : 'medicineGivenWhenNotActive'
  const nothing = active ? 'medicineTimes' : 'medicineNotActive'
  if (slot === EnumOther) {
    if (isRefused) return 'medicineNotAdministered'
    return count ? given : nothing
  }
  if (isRefused) {
    const timesGiven = details.filter((detail) => !isRefusal(detail)).length
    if (!timesGiven) return 'medicineNotAdministered'
    return timesGiven === 1 ? 'medicineGiven' : 'medicineGivenTwice'
  }
  if (errors.length) return count ? 'medicineGivenTwice' : 'medicineNotGiven'
  if (!count) return nothing
  return count === 1 ? given : 'medicineGivenTwice'
}

export function getBoxContent(state: BoxState, entry: SlotEntry, codes: readonly ReasonCodeRecord[]) {
  switch (state) {
    case 'medicineGiven':
    case 'medicineGivenWhenNotActive':
      return getInitials(entry.details.find((detail) => !isRefusal(detail)))
    case 'medicineNotActive':
      return EnumX
    case 'medicineGivenTwice':
      return EnumMul
    case 'medicineNotAdministered':
      return getErrorCodeId(entry, codes) || EnumSpace
    default:
      return EnumSpace
  }
}

function getInitials(detail: AdministrationDetail | undefined) {
  const carer = vl.userCollection?.get(detail?.nurseId)
  return carer ? (getFirstAndLastNameFirstLetters(carer.attributes) ?? EnumSpace) : unknown
}

/** The code of the last recorded reason; empty if there is none. */
export function getErrorCodeId({ details }: Pick<SlotEntry, 'details'>, codes: readonly ReasonCodeRecord[]) {
  const id = details.findLast(isRefusal)?.medicineAdministrationErrorCodeId
  return id == null ? '' : (codes.find((code) => code.id === id)?.code ?? unknown)
}

/** "Killavorna Ciarán at 21:10" */
function getCarerAndTime({ nurseId, timestamp }: AdministrationDetail) {
  const carer = vl.userCollection?.get(nurseId)?.getFullName() ?? unknown
  return `${carer} ${t('general.at')} ${getShortTimeString(Date.parse(timestamp))}`
}

export const getCarersAndTimesFromDetails = ({ details }: Pick<SlotEntry, 'details'>) =>
  `${details.map(getCarerAndTime).join(' and ')}.`

const describe = (detail: AdministrationDetail) =>
  isRefusal(detail)
    ? `${t('clients.emar.medicine marked as not administered')} ${getCarerAndTime(detail)}. ${t('visits.notes')}: ${detail.notes || '-'}`
    : `${t('clients.emar.medicine marked as administered')} ${getCarerAndTime(detail)}`

/** Every record of the dose, given or not. */
export const getDetailsForAdministered = ({ details }: Pick<SlotEntry, 'details'>) =>
  `${details.map(describe).join(' ')}.`

/** The text that opens when the user points at a box; null for an empty one. */
export function getPopoverText(state: BoxState, entry: SlotEntry) {
  const { count, errors } = entry
  switch (state) {
    case 'medicineTimes':
      return null
    case 'medicineNotActive':
      return t('clients.emar.medicine not active')
    case 'medicineNotGiven':
      return t('clients.emar.medication not given')
    case 'medicineGivenTwice':
      // Don't name a carer who recorded a refusal as one who gave the dose.
      return errors.includes(EnumMedicineNotAdministered)
        ? getDetailsForAdministered(entry)
        : `${t('clients.emar.medicine administered multiple times')} ${getCarersAndTimesFromDetails(entry)}`
    case 'medicineNotAdministered':
      return count
        ? getDetailsForAdministered(entry)
        : entry.details.filter(isRefusal).map(describe).join(' ')
    default:
      return getDetailsForAdministered(entry)
  }
}
