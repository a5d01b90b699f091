import { useLayoutEffect } from 'react'
import { vl } from '../../common/vl'
import { scrollBelow } from '../../ui/scrollBelow'

/** How far the list was scrolled when it was left, on which day and by which carer. */
let left = { userId: null as number | null, day: 0, top: 0 }

/** A visit that was just created. It is scrolled into view, wherever the list was left. */
let made: number | null = null
export const showInDay = (visitId: number | null) => void (made = visitId)

function showMade() {
  const row = document.querySelector(`[data-vl-mobile-status-visit-row="${made}"]`)
  made = null
  row?.scrollIntoView({ block: 'center' })
  return row !== null
}

/** Scrolls to the first visit that is still to be done, unless that would hide a warning above the list. */
function showFirstOpen() {
  // Otherwise the list would stay where it was on the day before, below the first visits.
  window.scrollTo({ top: 0 })
  if (document.querySelector('main [role="alert"]')) return
  const rows = [...document.querySelectorAll<HTMLElement>('[data-vl-mobile-status-visit-row]')]
  const open = rows.findIndex(({ dataset }) => !['complete', 'cancelled'].includes(dataset.visitLook ?? ''))
  if (open > 0) scrollBelow(rows[open]!, document.querySelector<HTMLElement>('main header')!)
}

/** A carer who comes back from a visit finds the list where it was. */
export function useSamePlace(isDrawn: boolean, day: number) {
  useLayoutEffect(() => {
    if (!isDrawn) return
    const userId = vl.user.id
    if (!showMade()) {
      if (left.day === day && left.userId === userId) window.scrollTo({ top: left.top })
      else showFirstOpen()
    }
    // Noted while the list is there: reading it when the list goes would cost another layout of the page.
    const note = () => (left = { userId, day, top: window.scrollY })
    note()
    window.addEventListener('scroll', note, { passive: true })
    return () => window.removeEventListener('scroll', note)
  }, [isDrawn, day])
}
