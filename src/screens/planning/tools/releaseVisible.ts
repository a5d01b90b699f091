import { ApiUrls } from '../../../common/ApiUrls'
import { requestList } from '../../../common/http'
import type { VisitRecord } from '../../../model/visit/VisitRecord'
import type { Board } from '../Board'
import { getOpenDays } from './openDays'

/**
 * The client visits on the board that have a carer and that nobody has begun. A night visit belongs to the day on which it
 * begins: releasing tomorrow's visits doesn't release tonight's.
 */
export function getReleasable(board: Pick<Board, 'shownVisits' | 'startDate' | 'endDate'>): number[] {
  const days = getOpenDays(board)
  return board.shownVisits.flatMap((visit) => {
    const isMeant =
      visit.isAllocated() &&
      visit.isNotStartedByAnyone() &&
      visit.isClientVisit() &&
      !!days &&
      (visit.getStartTime() ?? 0) >= days.start.getTime()
    return isMeant && visit.id !== null ? visit.id : []
  })
}

/** How many of these visits are to clients of other teams, whom the carers on the board help out. */
export const countOfOthers = (board: Board) =>
  getReleasable(board).filter((id) => !board.filter.hasClient(board.visits.get(id)!)).length

/** Releases all visits that the user has agreed to release, or none when one of them can't be released. */
export async function releaseVisible(board: Board, agreed: readonly number[]) {
  // While the dialog was open, a colleague may have given one of these visits to a carer of another team, or found a carer for an
  // unfilled one.
  await board.reload()
  try {
    const released = await requestList<VisitRecord>(`${ApiUrls.API_V2_VISITS}/releaseVisits`, {
      method: 'PUT',
      json: getReleasable(board).filter((id) => agreed.includes(id)),
    })
    board.take(released)
  } catch (error) {
    // Somebody has begun one of these visits, or only the answer was lost.
    void board.reload()
    throw error
  }
}
