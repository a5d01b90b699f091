import { compareShallow } from 'mobx'
import { useLayoutEffect, useState, type RefObject } from 'react'
import { flushSync } from 'react-dom'
import { findRows, type WeekRow } from './weekRows'

/** Pixels above and below the screen for which rows are there already. */
const margin = 600
/** Rows come and go when so much has been scrolled. */
const step = 100

/** Which rows have to be drawn: those on the screen, soon after some more around them, on paper all. */
export function useVisibleRows(area: RefObject<HTMLElement | null>, rows: readonly WeekRow[]) {
  const [view, setView] = useState({ top: 0, height: window.innerHeight, margin: 0 })
  const [isPrinting, setPrinting] = useState(false)

  useLayoutEffect(() => {
    const element = area.current
    if (!element) return
    const look = () => {
      const next = { top: Math.floor(element.scrollTop / step) * step, height: element.clientHeight, margin }
      setView((seen) => (compareShallow(seen, next) ? seen : next))
    }
    const listening = new AbortController()
    const { signal } = listening
    element.addEventListener('scroll', () => flushSync(look), { signal, passive: true })
    window.addEventListener('beforeprint', () => flushSync(() => setPrinting(true)), { signal })
    window.addEventListener('afterprint', () => setPrinting(false), { signal })
    const sizes = new ResizeObserver(look)
    sizes.observe(element)
    return () => {
      listening.abort()
      sizes.disconnect()
    }
  }, [area])

  if (isPrinting) return { first: 0, last: rows.length }
  return findRows(rows, view.top - view.margin, view.top + view.height + view.margin)
}
