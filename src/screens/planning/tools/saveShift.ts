import type { WorkSlot } from '../../../model/work/WorkSlot'
import { saveWorkingTime, type NewWorkingTime } from '../../../ui/people'
import type { Board } from '../Board'
import { placeShift } from './shiftTimes'

/** Saves a shift with the times from its editor and puts it on the board. Returns whether it was saved. */
export async function saveShift(
  board: Board,
  model: WorkSlot,
  { start, end }: { start: string; end: string },
  added: NewWorkingTime,
) {
  // The model itself stays unchanged, for another attempt.
  const shift = model.clone().set(placeShift(model.getStartTime()!, start, end))
  const isSaved = await saveWorkingTime(async (allowOverlap) => {
    if (model.isNew()) shift.set('id', await added.store(shift.toJSON(), allowOverlap))
    // `since` keeps a time that a colleague has changed.
    else await shift.save(null, { since: model.toJSON(), allowOverlap })
  })
  if (!isSaved) return false
  if (shift.getStartTime()! < board.endDate.getTime() && shift.getEndTime()! > board.startDate.getTime())
    board.addWorkSlot(shift)
  return true
}
