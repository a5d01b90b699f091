import { useEffect, useLayoutEffect, useState, type RefObject } from 'react'

/** Answers since when an element has had its place on the page, whatever scrolls. */
export function useMovedAt(element: RefObject<HTMLElement | null>) {
  const [getMovedAt] = useState(() => {
    let [place, since] = [Number.NaN, 0]
    return () => {
      const top = Math.round(element.current!.getBoundingClientRect().top + window.scrollY)
      if (top !== place) [place, since] = [top, performance.now()]
      return since
    }
  })
  useLayoutEffect(() => void getMovedAt())
  // What changes elsewhere on the page draws only itself.
  useEffect(() => {
    const heights = new ResizeObserver(getMovedAt)
    heights.observe(document.body)
    return () => heights.disconnect()
  }, [getMovedAt])
  return getMovedAt
}
