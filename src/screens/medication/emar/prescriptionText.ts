import { getShortDateString } from '../../../common/dates'
import { t } from '../../../common/texts'
import type { AdministeredMedicine, Prescription } from '../../../model/medicine/AdministrationRecord'
import { medicineSlots } from '../../../model/medicine/MedicineRecord'
import { getSlotLabels } from '../../../model/medicine/slotLabels'
import { getCountText, getDosageText, getRepetition } from '../../../ui/medicine'

/** "0.5 + 0.25, with food": the doses of a day in their order, and what else carers read. */
export function getPrescriptionText(prescription: Prescription) {
  const labels = getSlotLabels()
  const text = getDosageText(prescription, labels)
  // Read alone, the counts would be given every day.
  if (prescription.separateInstructions || getRepetition(prescription, labels)) return text
  const counts = medicineSlots.map((slot) => getCountText(prescription[slot])).filter(Boolean)
  return [...new Set([counts.join(' + '), text])].filter(Boolean).join(', ')
}

/** What was to be taken earlier in the month: "until 19 Mar: 1". */
export function getFormerTexts(medicine: AdministeredMedicine) {
  const { former = [] } = medicine
  return former.flatMap((earlier, place) => {
    const next = former[place + 1] ?? medicine
    const dose = getPrescriptionText(earlier)
    const additions = earlier.additionalInfo === next.additionalInfo ? '' : earlier.additionalInfo
    if (dose === getPrescriptionText(next) && !additions) return []
    const date = getShortDateString(Date.parse(earlier.until))
    return t('clients.emar.until', { date, dose: [dose || '-', additions].filter(Boolean).join(', ') })
  })
}
