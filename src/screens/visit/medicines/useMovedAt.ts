import { useLayoutEffect, useState, type RefObject } from 'react'

/** In pixels: less brings nothing else under a finger. */
const leastMove = 4

/** Answers since when an element has had its place on the page, whatever scrolls. */
export function useMovedAt(element: RefObject<HTMLElement | null>) {
  const [getMovedAt] = useState(() => {
    let [place, since] = [Number.NaN, 0]
    return () => {
      const top = element.current!.getBoundingClientRect().top - document.body.getBoundingClientRect().top
      // Where a page is scrolled by parts of a pixel, the same place is measured a little differently each time.
      if (!(Math.abs(top - place) < leastMove)) [place, since] = [top, performance.now()]
      return since
    }
  })
  useLayoutEffect(() => void getMovedAt())
  // What changes elsewhere on the page draws only itself.
  useLayoutEffect(() => {
    const heights = new ResizeObserver(getMovedAt)
    heights.observe(document.body)
    return () => heights.disconnect()
  }, [getMovedAt])
  return getMovedAt
}
