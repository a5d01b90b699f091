import { useEffect, useLayoutEffect, useRef, type RefObject } from 'react'
import { firstHourShown, getScrollAfterZoom, getSnapTarget } from '../timeAxis'
import type { DayView } from './DayView'

/**
 * A new day opens in the morning hours, another team keeps the scroll position, and a zoom keeps the same time of day at the left
 * edge. Scrolling almost to an end of the day goes all the way.
 */
export function useDayScroll(area: RefObject<HTMLElement | null>, view: DayView, day: number) {
  const { hourWidth } = view
  const last = useRef({ left: 0, hourWidth, day: 0 })

  useLayoutEffect(() => {
    const element = area.current
    if (!element) return
    const { left, hourWidth: widthBefore, day: dayBefore } = last.current
    if (dayBefore !== day) {
      element.scrollTo({ top: 0, left: firstHourShown * hourWidth, behavior: 'instant' })
    } else if (widthBefore !== hourWidth) {
      element.scrollTo({ left: getScrollAfterZoom(left, widthBefore, hourWidth), behavior: 'instant' })
    }
    last.current = { left: element.scrollLeft, hourWidth, day }
  }, [area, day, hourWidth])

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
