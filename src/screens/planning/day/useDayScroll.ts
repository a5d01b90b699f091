import { useEffect, useLayoutEffect, useRef, type RefObject } from 'react'
import { firstHourShown, getScrollAfterZoom, getSnapTarget } from '../timeAxis'
import type { DayView } from './DayView'

/**
 * A new day shows from the morning on; another team stays where it was, and after a zoom the same time of day stands at the left
 * edge. Who scrolls almost to an end of the day gets there.
 */
export function useDayScroll(area: RefObject<HTMLElement | null>, view: DayView, day: number) {
  const { hourWidth, isPreview } = view
  const last = useRef({ left: 0, hourWidth, day: 0 })

  useLayoutEffect(() => {
    const element = area.current
    if (!element) return
    const { left, hourWidth: widthBefore, day: dayBefore } = last.current
    // Several days are looked at one after the other to compare them.
    if (!dayBefore || (dayBefore !== day && !isPreview)) {
      element.scrollTo({ top: 0, left: firstHourShown * hourWidth, behavior: 'instant' })
    } else if (widthBefore !== hourWidth) {
      element.scrollTo({ left: getScrollAfterZoom(left, widthBefore, hourWidth), behavior: 'instant' })
    }
    last.current = { left: element.scrollLeft, hourWidth, day }
  }, [area, day, hourWidth, isPreview])

  useEffect(() => {
    const element = area.current
    if (!element) return
    const follow = () => {
      const { scrollLeft, scrollWidth, clientWidth } = element
      const target = getSnapTarget(scrollLeft, last.current.left, scrollWidth - clientWidth)
      last.current.left = scrollLeft
      if (target !== null) element.scrollTo({ left: target, behavior: 'instant' })
    }
    element.addEventListener('scroll', follow, { passive: true })
    return () => element.removeEventListener('scroll', follow)
  }, [area])
}
