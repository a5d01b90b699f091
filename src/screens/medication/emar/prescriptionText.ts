import { getShortDateString } from '../../../common/dates'
import { t } from '../../../common/texts'
import type { AdministeredMedicine, Prescription } from '../../../model/medicine/AdministrationRecord'
import { medicineSlots } from '../../../model/medicine/MedicineRecord'
import { getSlotLabels } from '../../../model/medicine/slotLabels'
import { getCountText, getDosageText, getDoseAndRepetition, getRepetition } from '../../../ui/medicine'

/**
 * The doses of a day and what else carers read, as in "0.5 + 0.25, with food". `withTimes` adds the time of each dose.
 */
export function getPrescriptionText(prescription: Prescription, { withTimes = false } = {}) {
  const labels = getSlotLabels()
  const text = getDosageText(prescription, labels)
  // The counts are left out, because they would read as daily doses.
  if (prescription.separateInstructions || getRepetition(prescription, labels)) return text
  const counts = withTimes
    ? getDoseAndRepetition({ ...prescription, rate: 'Daily deprecated' }, labels)
    : medicineSlots
        .map((slot) => getCountText(prescription[slot]))
        .filter(Boolean)
        .join(' + ')
  return [...new Set([counts, text])].filter(Boolean).join(', ')
}

/** What the client had to take earlier in the month, such as "until 19 Mar: 1". */
export function getFormerTexts(medicine: AdministeredMedicine) {
  const { former = [] } = medicine
  return former.flatMap((earlier, place) => {
    const next = former[place + 1] ?? medicine
    const withTimes = medicineSlots.some((slot) => !earlier[slot] !== !next[slot])
    const dose = getPrescriptionText(earlier, { withTimes })
    const additions = [
      earlier.additionalInfo !== next.additionalInfo && earlier.additionalInfo,
      earlier.optional && !next.optional && t('clients.medicines.optional'),
    ].filter(Boolean)
    const isSame = dose === getPrescriptionText(next, { withTimes }) && earlier.optional === next.optional
    if (isSame && !additions.length) return []
    const date = getShortDateString(Date.parse(earlier.until))
    return t('clients.emar.until', { date, dose: [dose || '-', ...additions].join(', ') })
  })
}
