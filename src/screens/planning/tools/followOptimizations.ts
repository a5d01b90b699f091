import { reaction } from 'mobx'
import { startTimer, stopTimer } from '../../../common/clock'
import { TIME_MINUTE, TIME_SECOND } from '../../../common/constants'
import { trackFault } from '../../../common/errorReports'
import type { Board } from '../Board'
import { runningOptimizations } from './CurrentlyRunningOptimizationCollection'

const restTime = 5 * TIME_MINUTE
/** Who sees that something is at work wants to see its end. */
const workTime = 10 * TIME_SECOND

export const isBeingAssigned = (board: Board) => runningOptimizations.some((job) => job.concerns(board))

/** Keeps the list of smart assignments up to date until the answer is called. When one ends, the board loads what it did. */
export function followOptimizations(board: Board) {
  let timer: unknown
  let isOver = false

  function wait() {
    stopTimer(timer)
    timer = startTimer(() => void look(), runningOptimizations.length ? workTime : restTime)
  }

  async function look() {
    const wasAtWork = isBeingAssigned(board)
    // Without an answer all stays as it is until the next look.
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
