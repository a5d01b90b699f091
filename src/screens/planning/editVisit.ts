import { now } from '../../common/clock'
import { errorToastLines } from '../../common/errors'
import { trackFault } from '../../common/errorReports'
import { Visit } from '../../model/visit/Visit'
import { showError } from '../../ui/toasts'
import { openVisitEditor } from '../schedule'
import type { Board } from './Board'
import { isReadOnlyVisit } from './visitState'

/**
 * Opens the editor of a visit that stands in a carer's row, or among the unfilled ones. The board shows what was stored; with it
 * a change that the network lost is done with.
 */
export async function editVisit(board: Board, drawn: Visit, carerId: number | null) {
  if (drawn.isTask() || board.stateOf(drawn) === 'saving') return
  const shown = board.storedOf(drawn)
  const visit = board.isPartial ? await readWhole(shown) : shown
  if (!visit) return
  openVisitEditor(visit, {
    isReadOnly: board.isReadOnly || isReadOnlyVisit(visit, now()),
    cantBeReleased: !visit.allocatedToUser(carerId),
    onSaved: (stored) => {
      if (stored) board.take([stored.toJSON()])
      else board.drop(shown)
      // Other visits of the days may have changed with their series.
      if (visit.getRecurrence()?.frequency || stored?.getRecurrence()?.frequency) void board.reload()
    },
  })
}

async function readWhole({ id }: Visit) {
  try {
    return await new Visit({ id }).fetch({ useVersion2: true })
  } catch (error) {
    trackFault(error)
    for (const line of errorToastLines(error)) showError(line)
    return null
  }
}
