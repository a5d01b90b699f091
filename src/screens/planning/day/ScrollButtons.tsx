import { IconChevronLeft, IconChevronRight } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { useEffect, useState, type RefObject } from 'react'
import { t } from '../../../common/texts'
import { getScrollByButton } from '../timeAxis'
import classes from './DayBoardView.module.css'
import { rowHeight } from './dayRows'
import type { DayView } from './DayView'

interface ScrollButtonsProps {
  view: DayView
  area: RefObject<HTMLElement | null>
}

/** Buttons that scroll by three hours, shown while there is more of the day on their side. */
export const ScrollButtons = observer(function ScrollButtons({ view, area }: ScrollButtonsProps) {
  const [more, setMore] = useState({ left: false, right: false })
  const { hourWidth, board } = view
  useEffect(() => {
    const element = area.current
    if (!element) return
    const look = () => {
      const left = element.scrollLeft > 0
      const right = element.scrollLeft + element.clientWidth < element.scrollWidth - 1
      setMore((last) => (last.left === left && last.right === right ? last : { left, right }))
    }
    look()
    element.addEventListener('scroll', look, { passive: true })
    const sizes = new ResizeObserver(look)
    sizes.observe(element)
    return () => {
      element.removeEventListener('scroll', look)
      sizes.disconnect()
    }
  }, [area, hourWidth])

  if (view.dragged) return null
  // With few rows the buttons go into the gap below them, where they cover neither the rows nor the unfilled visits.
  const top = `min(50%, ${(board.lanes.length + 2) * rowHeight}px)`
  const scroll = (direction: -1 | 1) =>
    area.current?.scrollTo({ left: getScrollByButton(area.current.scrollLeft, hourWidth, direction) })
  return (
    <>
      {more.left && (
        <button
          type="button"
          className={classes.scrollLeft}
          style={{ top }}
          aria-label={t('visits.earlier hours')}
          onClick={() => scroll(-1)}
        >
          <IconChevronLeft size={18} />
        </button>
      )}
      {more.right && (
        <button
          type="button"
          className={classes.scrollRight}
          style={{ top }}
          aria-label={t('visits.later hours')}
          onClick={() => scroll(1)}
        >
          <IconChevronRight size={18} />
        </button>
      )}
    </>
  )
})
