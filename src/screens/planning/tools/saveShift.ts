import type { WorkSlot } from '../../../model/work/WorkSlot'
import { saveWorkingTime } from '../../../ui/people'
import type { Board } from '../Board'
import { placeShift } from './shiftTimes'

/** Saves a shift with the times from its editor and puts it on the board. Returns whether it was saved. */
export async function saveShift(
  board: Board,
  model: WorkSlot,
  { start, end }: { start: string; end: string },
  mark: string,
) {
  // The model itself stays unchanged, for another attempt.
  const shift = model.clone().set(placeShift(model.getStartTime()!, start, end))
  // `since` keeps a time that a colleague has changed. `once` prevents a second shift when only the answer to the first attempt
  // was lost.
  const options = { since: model.toJSON(), once: `${mark} ${start} ${end}` }
  if (!(await saveWorkingTime((allowOverlap) => shift.save(null, { ...options, allowOverlap })))) return false
  if (shift.getStartTime()! < board.endDate.getTime() && shift.getEndTime()! > board.startDate.getTime())
    board.addWorkSlot(shift)
  return true
}
