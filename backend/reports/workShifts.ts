import type { Backend } from '../backend'
import { shiftOf, type Shift } from '../workTime'

/** All carers' shifts that are planned to begin in a range, reported or not; of who is away all the while, no report will come. */
export function shiftsBetween(
  { workTime, absences }: Backend,
  start: number,
  end: number,
): (Shift & { isAbsent?: boolean })[] {
  const reported = workTime.shifts.where('startsAt >= ? and startsAt < ?', start, end)
  const away = absences.between(start, end).filter(({ nurseId }) => nurseId)
  const planned = workTime
    .notReportedBetween(start, end)
    .filter(({ slotStartTime }) => slotStartTime >= start)
    .map((slot) => ({
      ...shiftOf(slot),
      isAbsent: away.some(
        ({ nurseId, startTime, endTime }) =>
          nurseId === slot.nurseId &&
          startTime <= slot.slotStartTime &&
          (endTime ?? Infinity) >= slot.slotEndTime,
      ),
    }))
  return [...reported, ...planned].toSorted((one, other) => one.plannedStartTime! - other.plannedStartTime!)
}
