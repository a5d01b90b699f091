import { useLayoutEffect, useState, type RefObject } from 'react'
import { flushSync } from 'react-dom'

/** Pixels above and below the screen for which rows are there before they are needed. */
const spare = 300
/** Rows come and go when so much has been scrolled. */
const step = 50

interface ShownRows {
  first: number
  /** The one after the last. */
  last: number
}

/**
 * The rows of a board that have elements: those on the screen, after the first picture some more around them, on paper all. They
 * are drawn before the scrolled picture is, so that no row shows empty.
 */
export function useShownRows(
  area: RefObject<HTMLElement | null>,
  count: number,
  /** The rows that lie between two heights. */
  findRows: (from: number, until: number) => ShownRows,
): ShownRows {
  const [shown, setShown] = useState(() => ({ from: 0, until: window.innerHeight }))
  const [isPrinting, setPrinting] = useState(false)

  useLayoutEffect(() => {
    const element = area.current
    if (!element) return
    const look = () => {
      const { scrollTop, clientHeight } = element
      const from = Math.floor((scrollTop - spare) / step) * step
      const until = Math.ceil((scrollTop + clientHeight + spare) / step) * step
      setShown((now) => (now.from === from && now.until === until ? now : { from, until }))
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

  return isPrinting ? { first: 0, last: count } : findRows(shown.from, shown.until)
}
