import { now } from '../../common/clock'
import type { Visit } from '../../model/visit/Visit'
import { openVisitEditor } from '../schedule'
import type { Board } from './Board'
import { isReadOnlyVisit } from './visitState'

/**
 * Opens the editor of a visit that stands in a carer's row, or among the unfilled ones. The board shows what was stored; with it
 * a change that the network lost is done with.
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
      // Other visits of the days may have changed with their series, which a week doesn't know.
      const [before, after] = [visit, stored].map((one) => one?.getRecurrence()?.frequency)
      if (board.isPartial || before || after) void board.reload()
    },
  })
}
