import { errorToastLines, hasReason } from '../../../common/errors'
import { trackFailedAction, trackFault } from '../../../common/errorReports'
import { EUserPropertyDefaultOptimizationSelection } from '../../../common/propertyNames'
import { t, type TextKey } from '../../../common/texts'
import { trackIntercomEvent } from '../../../common/trackIntercomEvent'
import { setUserProperty } from '../../../model/settings/userProperties'
import type { VisitList } from '../../../model/visit/VisitList'
import { track } from '../../../platform/analytics'
import { RichText } from '../../../ui/RichText'
import { showError, showSuccess, showWarning } from '../../../ui/toasts'
import type { Board } from '../Board'
import {
  OptimizationModel,
  PreferredCarerAllocateCollection,
  VisitCopyOptimizationCollection,
} from './assignmentRequests'
import { runningOptimizations } from './CurrentlyRunningOptimizationCollection'
import { getOpenDays } from './openDays'

export const EOptimizeAll = 'optimizeAll'
export const EOptimizePreferred = 'optimizePreferred'
export const EOptimizeCopyVisits = 'optimizeCopyVisits'
export const EOptimize = 'optimization'

export const methods = {
  [EOptimizeAll]: 'optimization.optimize all abbreviation',
  [EOptimizePreferred]: 'optimization.optimize preferred abbreviation',
  [EOptimizeCopyVisits]: 'visits.copy visits abbreviation',
  [EOptimize]: 'optimization.python optimization abbreviation',
} as const satisfies Record<string, TextKey>

export type Method = keyof typeof methods

/** The quick button offers the last method that succeeded. */
export const remember = (method: Method) => setUserProperty(EUserPropertyDefaultOptimizationSelection, method)

/** Gives visits to the carers who made them before. */
export function optimizeAll(board: Board) {
  const { team, startDate: date } = board
  const carerIds = board.lanes.map(({ carerId }) => carerId)
  const list = new VisitCopyOptimizationCollection({ date, carerIds, team })
  return run(board, EOptimizeAll, 3011, 'Copy', () => list.optimizeAndFetch())
}

/** Gives visits to the carers whom the clients prefer. */
export function optimizePreferred(board: Board) {
  const days = getOpenDays(board)
  if (!days) return Promise.resolve()
  const list = new PreferredCarerAllocateCollection({
    ...days,
    team: board.team,
    visitPreferredCarerOnly: false,
  })
  return run(board, EOptimizePreferred, 2004, 'Preferred', () => list.allocate())
}

/** Starts a job on the back end. An indicator in the head and a notification say when it has finished. */
export function optimize(board: Board) {
  return reporting(async () => {
    await new OptimizationModel(board.startDate, board.selectedTeams).save()
    succeed(EOptimize, 'Optimise')
    await runningOptimizations.fetch().catch(trackFault)
  })
}

function run(
  board: Board,
  method: Method,
  nothingToGoBy: number,
  action: 'Copy' | 'Preferred',
  send: () => Promise<VisitList>,
) {
  return reporting(async () => {
    try {
      const given = await send()
      board.take(given.toJSON())
      succeed(method, action)
      if (given.length) showSuccess(t('optimization.succesful optimizaton'))
      else showWarning(t('optimization.nothing assigned'))
    } catch (error) {
      if (!hasReason(error, nothingToGoBy)) throw error
      showWarning(explain(board))
    }
  })
}

function succeed(method: Method, action: 'Copy' | 'Preferred' | 'Optimise') {
  track('optimisation_run', action)
  trackIntercomEvent(`optimisation_run_${action.toLowerCase()}`)
  remember(method)
}

/** Says what an assignment lacks. */
function explain({ shownWorkSlots, shownVisits, team }: Board) {
  if (!shownWorkSlots.length)
    return t(team === 'all' ? 'optimization.no workshifts' : 'optimization.no workshifts for team')
  return <RichText text={shownVisits.length ? 'optimization.insufficient data' : 'optimization.no visits'} />
}

async function reporting(act: () => Promise<void>) {
  try {
    await act()
  } catch (error) {
    trackFailedAction(error)
    for (const line of errorToastLines(error)) showError(line)
  }
}
