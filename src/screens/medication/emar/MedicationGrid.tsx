import { observer } from 'mobx-react-lite'
import { now } from '../../../common/clock'
import { getMonthEnd, getMonthStart } from '../../../common/dates'
import type { AdministeredMedicine } from '../../../model/medicine/AdministrationRecord'
import type { ReasonCodeRecord } from '../../../model/settings/SettingsRecord'
import classes from './emar.module.css'
import { MedicationRowView } from './MedicationRowView'

interface MedicationGridProps {
  medicines: readonly AdministeredMedicine[]
  notGivenReasonCodes: readonly ReasonCodeRecord[]
  currentDay: Date
}

/** A column of the grid. */
export interface DayColumn {
  day: number
  isToday: boolean
  isMonday: boolean
}

/** A row for each medicine and time of day, a column for each day of the month. */
export const MedicationGrid = observer(function MedicationGrid({
  medicines,
  notGivenReasonCodes,
  currentDay,
}: MedicationGridProps) {
  const first = getMonthStart(currentDay)
  const today = new Date(now())
  const isThisMonth = getMonthStart(today).getTime() === first.getTime()
  const daysInMonth = new Date(getMonthEnd(first).getTime() - 1).getDate()
  const days = Array.from({ length: daysInMonth }, (_, place): DayColumn => {
    const date = new Date(first.getFullYear(), first.getMonth(), place + 1)
    return {
      day: place + 1,
      isToday: isThisMonth && today.getDate() === place + 1,
      isMonday: date.getDay() === 1,
    }
  })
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
