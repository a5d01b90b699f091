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
 * The current time. For observers it changes only with each full minute: they are redrawn then, so that visits turn late on an
 * open board.
 */
export const getPresentTime = () => (atom.reportObserved() ? time : now())
