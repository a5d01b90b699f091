import { observer } from 'mobx-react-lite'
import { EnumOther } from '../../../common/constants'
import { t } from '../../../common/texts'
import type { AdministeredMedicine } from '../../../model/medicine/AdministrationRecord'
import type { ReasonCodeRecord } from '../../../model/settings/SettingsRecord'
import { getNameWithStrength } from '../../../ui/medicine'
import { getShownSlots, getSlotLabel } from './boxes'
import classes from './emar.module.css'
import { GivenDetails } from './GivenDetails'
import type { DayColumn } from './month'
import { getFormerTexts, getPrescriptionText } from './prescriptionText'

interface MedicationRowViewProps {
  medicine: AdministeredMedicine
  notGivenReasonCodes: readonly ReasonCodeRecord[]
  days: readonly DayColumn[]
}

/** One medicine, with a line for each time of day. */
export const MedicationRowView = observer(function MedicationRowView({
  medicine,
  notGivenReasonCodes,
  days,
}: MedicationRowViewProps) {
  const slots = getShownSlots(medicine)
  const { name, strength } = medicine.medication
  return (
    <tbody>
      {slots.map((slot, line) => (
        <tr key={slot}>
          {line === 0 && (
            <th scope="rowgroup" rowSpan={slots.length} className={classes.medicine}>
              <strong>{getNameWithStrength(name, strength)}</strong>
              {/* "Tablet: 0.5 + 0.25" */}
              <div>{[medicine.doseType, getPrescriptionText(medicine)].filter(Boolean).join(': ')}</div>
              {getFormerTexts(medicine).map((text) => (
                <div key={text}>{text}</div>
              ))}
              {medicine.additionalInfo && <div>{medicine.additionalInfo}</div>}
              {medicine.optional && <div>{t('clients.medicines.optional')}</div>}
            </th>
          )}
          <th scope="row" className={classes.time}>
            {slot === EnumOther ? 'Unscheduled' : getSlotLabel(slot)}
          </th>
          {medicine.givens.map((given, place) => (
            <GivenDetails
              key={given.date}
              slot={slot}
              entry={given[slot]}
              notGivenReasonCodes={notGivenReasonCodes}
              column={days[place]}
            />
          ))}
        </tr>
      ))}
    </tbody>
  )
})
