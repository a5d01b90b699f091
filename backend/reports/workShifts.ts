import { getWorkshiftCombinedTimes } from '../../src/common/workingSpans'
import type { Backend } from '../backend'
import { shiftOf, type Shift, twoDays } from '../workTime'

/** All carers' shifts that are planned to begin in a range, reported or not; of who is away all the while, no report will come. */
export function shiftsBetween(
  { workTime, absences }: Backend,
  start: number,
  end: number,
): (Shift & { isAbsent?: boolean })[] {
  const reported = workTime.shifts.where('startsAt >= ? and startsAt < ?', start, end)
  // A night goes on beyond the range, and a holiday may go on as an illness.
  const away = absences.between(start, end + twoDays).map(({ nurseId, startTime, endTime }) => ({
    nurseId,
    getStartTime: () => startTime,
    getEndTime: () => endTime ?? Infinity,
  }))
  const planned = workTime
    .notReportedBetween(start, end)
    .filter(({ slotStartTime }) => slotStartTime >= start)
    .map((slot) => ({
      ...shiftOf(slot),
      isAbsent: getWorkshiftCombinedTimes(away.filter(({ nurseId }) => nurseId === slot.nurseId)).some(
        (time) => time.start <= slot.slotStartTime && time.end >= slot.slotEndTime,
      ),
    }))
  return [...reported, ...planned].toSorted((one, other) => one.plannedStartTime! - other.plannedStartTime!)
}
