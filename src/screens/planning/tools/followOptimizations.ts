import { reaction } from 'mobx'
import { startTimer, stopTimer } from '../../../common/clock'
import { TIME_MINUTE, TIME_SECOND } from '../../../common/constants'
import { trackFault } from '../../../common/errorReports'
import type { Board } from '../Board'
import { runningOptimizations } from './CurrentlyRunningOptimizationCollection'

const restTime = 5 * TIME_MINUTE
/** Look more often while an assignment is running: the user is waiting for it to end. */
const workTime = 10 * TIME_SECOND

export const isBeingAssigned = (board: Board) => runningOptimizations.some((job) => job.concerns(board))

/**
 * Keeps the list of smart assignments up to date until the returned function is called. When an assignment ends, the board loads
 * its result.
 */
export function followOptimizations(board: Board) {
  let timer: unknown
  let isOver = false

  function wait() {
    stopTimer(timer)
    timer = startTimer(() => void look(), runningOptimizations.length ? workTime : restTime)
  }

  async function look() {
    const wasAtWork = isBeingAssigned(board)
    // If this fails, everything stays as it is until the next look.
    await runningOptimizations.fetch().catch(trackFault)
    if (isOver) return
    wait()
    if (wasAtWork && !isBeingAssigned(board)) void board.reload()
  }

  void look()
  const stopWatching = reaction(() => runningOptimizations.length, wait)
  return () => {
    isOver = true
    stopTimer(timer)
    stopWatching()
  }
}
