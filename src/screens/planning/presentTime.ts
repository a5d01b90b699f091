import { createAtom } from 'mobx'
import { now, startTimer, stopTimer } from '../../common/clock'
import { TIME_MINUTE } from '../../common/constants'

let timer: unknown

function waitForNext() {
  timer = startTimer(
    () => {
      waitForNext()
      atom.reportChanged()
    },
    TIME_MINUTE - (now() % TIME_MINUTE),
  )
}

const atom = createAtom('minute', waitForNext, () => stopTimer(timer))

/** The time. What is drawn with it is drawn anew each minute: visits turn late on an open board. */
export function getPresentTime() {
  atom.reportObserved()
  return now()
}
