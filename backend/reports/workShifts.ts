import type { Backend } from '../backend'
import { shiftOf, type Shift } from '../workTime'

/** All carers' shifts that are planned to begin in a range, reported or not. Each planned working time gives one. */
export function shiftsBetween({ workTime }: Backend, start: number, end: number): Shift[] {
  const reported = workTime.shifts.where('startsAt >= ? and startsAt < ?', start, end)
  const nameOf = ({ nurseId, recurrenceInfo }: Shift) =>
    `${nurseId}/${recurrenceInfo.recurrenceId}/${recurrenceInfo.origSlotStart}`
  const known = new Set(reported.map(nameOf))
  const isReported = (shift: Shift, isSingle: boolean) =>
    known.has(nameOf(shift)) ||
    // A single working time may have been moved after its report.
    (isSingle && workTime.shifts.where('slot = ?', shift.recurrenceInfo.recurrenceId).length > 0)
  const planned = workTime
    .slotsBetween(start, end)
    .filter(({ slotStartTime }) => slotStartTime >= start)
    .flatMap((slot) => {
      const shift = shiftOf(slot)
      return isReported(shift, slot.rootId === null) ? [] : shift
    })
  return [...reported, ...planned].toSorted((one, other) => one.plannedStartTime! - other.plannedStartTime!)
}
