import { useLayoutEffect, useState, type RefObject } from 'react'
import { flushSync } from 'react-dom'

/** Rows are drawn this many pixels beyond the screen, before they are needed. */
const spare = 300
/** Rows are added and removed after scrolling by this many pixels. */
const step = 50

interface ShownRows {
  first: number
  /** The index after the last row. */
  last: number
}

/**
 * The rows of a board that have elements: those on the screen, some more around them after the first paint, and all of them on
 * paper. They are drawn before the scrolled picture appears, so that no row shows empty.
 */
export function useShownRows(
  area: RefObject<HTMLElement | null>,
  count: number,
  /** The rows between two heights. */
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
