import { Tabs } from '@mantine/core'
import { useEffect, useRef, type ReactNode } from 'react'
import { SideScroll } from './SideScroll'
import classes from './SideScroll.module.css'

interface TabRowProps {
  /** The open tab, which is scrolled into view. */
  value: string | null
  className?: string
  children: ReactNode
}

const arrowWidth = 44

/** The row of tabs for Mantine's `Tabs`. */
export function TabRow({ value, className, children }: TabRowProps) {
  const list = useRef<HTMLDivElement>(null)
  useEffect(() => {
    const row = list.current!.parentElement!
    const tab = list.current!.querySelector<HTMLElement>('[aria-selected=true]')
    if (!tab) return
    const first = tab.offsetLeft + tab.offsetWidth + arrowWidth - row.clientWidth
    row.scrollLeft = Math.min(Math.max(row.scrollLeft, first), tab.offsetLeft - arrowWidth)
  }, [value])
  return (
    <SideScroll className={className}>
      <Tabs.List ref={list} className={classes.tabs}>
        {children}
      </Tabs.List>
    </SideScroll>
  )
}
