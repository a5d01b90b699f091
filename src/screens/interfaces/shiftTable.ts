import { TIME_MINUTE } from '../../common/constants'
import { getDateString, getShortTimeString, onCompanyClock } from '../../common/dates'
import { getDistanceFromKilometers, getDistanceUnit } from '../../common/distances'
import { inFinland } from '../../common/properties'
import { t } from '../../common/texts'
import type { Nurse } from '../../model/user/Nurse'
import type { WorkShiftRecord } from '../../model/work/WorkRecord'

/** In the organisation's time zone, by which the hours are paid. */
const timeText = (time: number | null) => (time ? getShortTimeString(onCompanyClock(time)) : '')

/** A line for each reported work shift. The other system identifies carers by their employee number. */
export function shiftTable(
  shifts: readonly WorkShiftRecord[],
  carers: { get(id: number | null): Nurse | undefined },
) {
  const headings = [
    t('people.carer.employeeId'),
    t('form.lastname'),
    t('form.firstnames'),
    t('interfaces.shift.day'),
    t('interfaces.shift.planned start'),
    t('interfaces.shift.planned end'),
    t('interfaces.shift.reported start'),
    t('interfaces.shift.reported end'),
    `${t('workShift.travel report input topic')} (${getDistanceUnit().trim()})`,
    `${t('workShift.travel time input topic')} (min)`,
    ...(inFinland() ? [t('workShift.travel report additional passengers')] : []),
    t('workShift.travel report notes'),
  ]
  return [
    headings,
    ...shifts.map((shift) => {
      const carer = carers.get(shift.nurseId)
      const { distance, travelTime, additionalPassengers } = shift.travelReport
      return [
        carer?.get('employeeId'),
        carer?.get('lastname'),
        carer?.get('firstnames'),
        getDateString(onCompanyClock(shift.plannedStartTime!)),
        timeText(shift.plannedStartTime),
        timeText(shift.plannedEndTime),
        timeText(shift.actualStartTime),
        timeText(shift.actualEndTime),
        Math.round(getDistanceFromKilometers(distance / 1000) * 100) / 100,
        Math.round(travelTime / TIME_MINUTE),
        ...(inFinland() ? [additionalPassengers] : []),
        shift.notes,
      ]
    }),
  ]
}
