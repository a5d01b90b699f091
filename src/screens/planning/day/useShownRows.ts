import { useLayoutEffect, useState, type RefObject } from 'react'
import { flushSync } from 'react-dom'

export const rowHeight = 25
/** Rows above and below the screen that are there before they are needed. */
const spare = 12
/** Rows come and go so many at a time. */
const step = 6

/**
 * The rows of a board that have elements: those on the screen, after the first picture some more around them, on paper all. They
 * are drawn before the scrolled picture is, so that no row shows empty.
 */
export function useShownRows(area: RefObject<HTMLElement | null>, count: number) {
  const [shown, setShown] = useState(() => ({ first: 0, last: Math.ceil(window.innerHeight / rowHeight) }))
  const [isPrinting, setPrinting] = useState(false)

  useLayoutEffect(() => {
    const element = area.current
    if (!element) return
    const look = () => {
      const top = element.scrollTop / rowHeight
      const first = Math.max(Math.floor((top - spare) / step) * step, 0)
      const last = Math.ceil((top + element.clientHeight / rowHeight + spare) / step) * step
      setShown((now) => (now.first === first && now.last === last ? now : { first, last }))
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

  const last = isPrinting ? count : Math.min(shown.last, count)
  return { first: isPrinting ? 0 : Math.min(shown.first, last), last }
}
