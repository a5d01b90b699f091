import type { WorkSlot } from '../../../model/work/WorkSlot'
import { saveWorkingTime } from '../../../ui/people'
import type { Board } from '../Board'
import { placeShift } from './shiftTimes'

/** Saves a shift with the times of its editor and puts it on the board. Answers whether it was saved. */
export async function saveShift(
  board: Board,
  model: WorkSlot,
  { start, end }: { start: string; end: string },
  mark: string,
) {
  // The model stays as it is, for another try.
  const shift = model.clone().set(placeShift(model.getStartTime()!, start, end))
  // The time that a colleague has changed stays; and where only the answer was lost, the next try stores no second shift.
  const options = { since: model.toJSON(), once: `${mark} ${start} ${end}` }
  if (!(await saveWorkingTime((allowOverlap) => shift.save(null, { ...options, allowOverlap })))) return false
  if (shift.getStartTime()! < board.endDate.getTime() && shift.getEndTime()! > board.startDate.getTime())
    board.addWorkSlot(shift)
  return true
}
