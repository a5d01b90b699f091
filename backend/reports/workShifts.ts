import { getMissedTimes } from '../../src/model/work/getWorkedTime'
import type { Backend } from '../backend'
import type { Slot } from '../workSeries'
import { shiftOf, type Shift, twoDays } from '../workTime'
import { dayOf } from '../zone'

/**
 * All carers' shifts that are planned to begin in a range, reported or not. If the carer is away throughout, no report
 * will come.
 */
export function shiftsBetween(
  { workTime, absences, organisation: { zone } }: Backend,
  start: number,
  end: number,
): (Shift & { isAbsent?: boolean })[] {
  const reported = workTime.shifts.where('startsAt >= ? and startsAt < ?', start, end)
  // A night shift may end after the range, and a holiday may continue as an illness.
  const away = absences.between(start, end + twoDays)
  const isMissed = (slot: Slot) => {
    const own = away.filter(({ nurseId }) => nurseId === slot.nurseId)
    return getMissedTimes([slot], own, (time) => dayOf(time, zone)).some(
      (time) => time.start <= slot.slotStartTime && time.end >= slot.slotEndTime,
    )
  }
  const planned = workTime
    .notReportedBetween(start, end)
    .filter(({ slotStartTime }) => slotStartTime >= start)
    .map((slot) => ({ ...shiftOf(slot), isAbsent: isMissed(slot) }))
  return [...reported, ...planned].toSorted((one, other) => one.plannedStartTime! - other.plannedStartTime!)
}
