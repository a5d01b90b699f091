import { now } from '../../common/clock'
import type { Visit } from '../../model/visit/Visit'
import { openVisitEditor } from '../schedule'
import type { Board } from './Board'
import { isReadOnlyVisit } from './visitState'

/**
 * Opens the editor for a visit in a carer's row or among the unfilled visits. After saving, the board shows what was stored and
 * drops a failed change of the visit.
 */
export function editVisit(board: Board, drawn: Visit, carerId: number | null) {
  if (drawn.isTask() || board.stateOf(drawn) === 'saving') return
  const visit = board.storedOf(drawn)
  openVisitEditor(visit, {
    isReadOnly: (stored) => board.isReadOnly || isReadOnlyVisit(stored, now()),
    cantBeReleased: !visit.allocatedToUser(carerId),
    onSaved: (stored) => {
      if (stored) board.take([stored.toJSON()])
      else board.drop(visit)
      // Other visits on the board may have changed with the series. A week doesn't know which visits belong to one.
      const [before, after] = [visit, stored].map((one) => one?.getRecurrence()?.frequency)
      if (board.isPartial || before || after) void board.reload()
    },
  })
}
