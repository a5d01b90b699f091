import { useLayoutEffect } from 'react'
import { vl } from '../../common/vl'
import { scrollBelow } from '../../ui/scrollBelow'

/** How far down the list of which day was scrolled when it was left, and by whom. */
let left = { userId: null as number | null, day: 0, top: 0 }

/** What was just made stands in sight, wherever the list was left. */
let made: number | null = null
export const showInDay = (visitId: number | null) => void (made = visitId)

function showMade() {
  const row = document.querySelector(`[data-vl-mobile-status-visit-row="${made}"]`)
  made = null
  row?.scrollIntoView({ block: 'center' })
  return row !== null
}

/** At noon the list begins with what is still to do, unless a warning stands above it that nobody would see then. */
function showFirstOpen() {
  // From the day before it would keep the place, below the first visits.
  window.scrollTo({ top: 0 })
  if (document.querySelector('main [role="alert"]')) return
  const rows = [...document.querySelectorAll<HTMLElement>('[data-vl-mobile-status-visit-row]')]
  const open = rows.findIndex(({ dataset }) => !['complete', 'cancelled'].includes(dataset.visitLook ?? ''))
  if (open > 0) scrollBelow(rows[open]!, document.querySelector<HTMLElement>('main header')!)
}

/** Who comes back from a visit finds the list where it was. */
export function useSamePlace(isDrawn: boolean, day: number) {
  useLayoutEffect(() => {
    if (!isDrawn) return
    const userId = vl.user.id
    if (!showMade()) {
      if (left.day === day && left.userId === userId) window.scrollTo({ top: left.top })
      else showFirstOpen()
    }
    // Noted while the list stands: if it were asked for when the list goes, the page would be laid out once more.
    const note = () => (left = { userId, day, top: window.scrollY })
    note()
    window.addEventListener('scroll', note, { passive: true })
    return () => window.removeEventListener('scroll', note)
  }, [isDrawn, day])
}
