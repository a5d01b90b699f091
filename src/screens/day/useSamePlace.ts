import { useLayoutEffect } from 'react'

/** How far down the list of which day was scrolled when it was left. */
let left = { day: 0, top: 0 }

/** Who comes back from a visit finds the list where it was. */
export function useSamePlace(isDrawn: boolean, day: number) {
  useLayoutEffect(() => {
    if (!isDrawn) return
    if (left.day === day) window.scrollTo({ top: left.top })
    // Noted while the list stands: if it were asked for when the list goes, the page would be laid out once more.
    const note = () => (left = { day, top: window.scrollY })
    note()
    window.addEventListener('scroll', note, { passive: true })
    return () => window.removeEventListener('scroll', note)
  }, [isDrawn, day])
}
