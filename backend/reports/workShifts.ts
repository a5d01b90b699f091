import type { Backend } from '../backend'
import { shiftOf, type Shift } from '../workTime'

/**
 * All carers' shifts that are planned to begin in a range, reported or not. Each planned working time gives one; of who is away
 * all the while, no report will come.
 */
export function shiftsBetween(
  { workTime, absences }: Backend,
  start: number,
  end: number,
): (Shift & { isAbsent?: boolean })[] {
  const slots = workTime.slotsBetween(start, end)
  const reported = workTime.shifts.where('startsAt >= ? and startsAt < ?', start, end)
  const nameOf = ({ nurseId, recurrenceInfo }: Shift) =>
    `${nurseId}/${recurrenceInfo.recurrenceId}/${recurrenceInfo.origSlotStart}`
  const known = new Set(reported.map(nameOf))
  const isReported = (shift: Shift, isSingle: boolean) =>
    known.has(nameOf(shift)) ||
    // A single working time may have been moved after its report.
    (isSingle && workTime.shifts.where('slot = ?', shift.recurrenceInfo.recurrenceId).length > 0)
  const away = absences.between(start, end).filter(({ nurseId }) => nurseId)
  const isAway = ({ nurseId, slotStartTime, slotEndTime }: (typeof slots)[number]) =>
    away.some(
      (absence) =>
        absence.nurseId === nurseId &&
        absence.startTime <= slotStartTime &&
        (absence.endTime ?? Infinity) >= slotEndTime,
    )
  const planned = slots
    .filter(({ slotStartTime }) => slotStartTime >= start)
    .flatMap((slot) => {
      const shift = shiftOf(slot)
      return isReported(shift, slot.rootId === null) ? [] : { ...shift, isAbsent: isAway(slot) }
    })
  return [...reported, ...planned].toSorted((one, other) => one.plannedStartTime! - other.plannedStartTime!)
}
