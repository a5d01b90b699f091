import { observer } from 'mobx-react-lite'
import { now } from '../../../common/clock'
import type { AdministeredMedicine } from '../../../model/medicine/AdministrationRecord'
import type { ReasonCodeRecord } from '../../../model/settings/SettingsRecord'
import classes from './emar.module.css'
import { MedicationRowView } from './MedicationRowView'
import { getDayColumns } from './month'

interface MedicationGridProps {
  medicines: readonly AdministeredMedicine[]
  notGivenReasonCodes: readonly ReasonCodeRecord[]
  currentDay: Date
}

/** A row for each medicine and time of day, a column for each day of the month. */
export const MedicationGrid = observer(function MedicationGrid({
  medicines,
  notGivenReasonCodes,
  currentDay,
}: MedicationGridProps) {
  const days = getDayColumns(currentDay, new Date(now()))
  return (
    <div className={classes.list}>
      <table className={classes.grid}>
        <thead>
          <tr>
            <th className={classes.medicine}>Medication</th>
            <th className={classes.time}>Time</th>
            {days.map(({ day, isToday, isMonday }) => (
              <th
                key={day}
                data-today={isToday || undefined}
                data-monday={isMonday || undefined}
                aria-current={isToday ? 'date' : undefined}
              >
                {day}
              </th>
            ))}
          </tr>
        </thead>
        {medicines.map((medicine, place) => (
          <MedicationRowView
            key={place}
            medicine={medicine}
            notGivenReasonCodes={notGivenReasonCodes}
            days={days}
          />
        ))}
      </table>
    </div>
  )
})
