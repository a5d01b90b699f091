import { ActionIcon } from '@mantine/core'
import { IconChevronLeft, IconChevronRight } from '@tabler/icons-react'
import { useLayoutEffect, useRef, useState, type ReactNode } from 'react'
import { t } from '../common/texts'
import classes from './SideScroll.module.css'

interface SideScrollProps {
  className?: string
  children: ReactNode
}

/** A row that scrolls sideways when it doesn't fit: with a finger, or with the arrows at its ends. */
export function SideScroll({ className = '', children }: SideScrollProps) {
  const row = useRef<HTMLDivElement>(null)
  const [hidden, setHidden] = useState({ before: false, after: false })

  function look() {
    const { scrollLeft, clientWidth, scrollWidth } = row.current!
    const [before, after] = [scrollLeft > 1, scrollLeft + clientWidth < scrollWidth - 1]
    setHidden((last) => (last.before === before && last.after === after ? last : { before, after }))
  }
  // A layout effect, because its cleanup runs while the row still exists.
  useLayoutEffect(() => {
    const watcher = new ResizeObserver(look)
    for (const box of [row.current!, ...row.current!.children]) watcher.observe(box)
    return () => watcher.disconnect()
  }, [])

  const scroll = (direction: 1 | -1) =>
    row.current!.scrollBy({ left: direction * 0.7 * row.current!.clientWidth, behavior: 'smooth' })
  return (
    <div className={`${classes.bar} ${className}`}>
      <div ref={row} className={classes.row} onScroll={look}>
        {children}
      </div>
      {hidden.before && (
        <ActionIcon className={classes.before} aria-label={t('functions.prev')} onClick={() => scroll(-1)}>
          <IconChevronLeft />
        </ActionIcon>
      )}
      {hidden.after && (
        <ActionIcon className={classes.after} aria-label={t('functions.next')} onClick={() => scroll(1)}>
          <IconChevronRight />
        </ActionIcon>
      )}
    </div>
  )
}
