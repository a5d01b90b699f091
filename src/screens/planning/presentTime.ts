import { createAtom } from 'mobx'
import { now, startTimer, stopTimer } from '../../common/clock'
import { TIME_MINUTE } from '../../common/constants'

let time = 0
let timer: unknown

function waitForNext() {
  time = now()
  timer = startTimer(
    () => {
      waitForNext()
      atom.reportChanged()
    },
    TIME_MINUTE - (time % TIME_MINUTE),
  )
}

const atom = createAtom('minute', waitForNext, () => stopTimer(timer))

/**
 * The time as it was at the last full minute or later. What is drawn with it is drawn anew each minute, so that visits turn late
 * on an open board, and stays the same in between.
 */
export const getPresentTime = () => (atom.reportObserved() ? time : now())
