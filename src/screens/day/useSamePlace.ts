import { useLayoutEffect } from 'react'

/** How far down the list of which day was scrolled when it was left. */
let left = { day: 0, top: 0 }

/** Who comes back from a visit finds the list where it was. */
export function useSamePlace(isDrawn: boolean, day: number) {
  useLayoutEffect(() => {
    if (!isDrawn) return
    if (left.day === day) window.scrollTo({ top: left.top })
    return () => {
      left = { day, top: window.scrollY }
    }
  }, [isDrawn, day])
}
