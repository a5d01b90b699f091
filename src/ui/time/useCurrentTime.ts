import { useEffect, useState } from 'react'
import { now, startTimer, stopTimer } from '../../common/clock'

/** Redraws a component every half minute, so that the current time in it stays correct. */
export function useCurrentTime(isNeeded: boolean) {
  const [time, setTime] = useState(now)
  useEffect(() => {
    if (!isNeeded) return
    const timer = startTimer(() => setTime(now()), 30_000)
    return () => stopTimer(timer)
  }, [isNeeded, time])
}
