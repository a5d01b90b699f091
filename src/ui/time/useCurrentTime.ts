import { useEffect, useState } from 'react'
import { now, startTimer, stopTimer } from '../../common/clock'

/** Draws a component anew every half minute, so that what it shows of the present time stays true. */
export function useCurrentTime(isNeeded: boolean) {
  const [time, setTime] = useState(now)
  useEffect(() => {
    if (!isNeeded) return
    const timer = startTimer(() => setTime(now()), 30_000)
    return () => stopTimer(timer)
  }, [isNeeded, time])
}
