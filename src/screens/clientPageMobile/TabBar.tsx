import { ActionIcon } from '@mantine/core'
import { IconChevronLeft, IconChevronRight, IconCloudOff } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { useEffect, useRef, useState } from 'react'
import { connection } from '../../common/connection'
import { t } from '../../common/texts'
import type { Client } from '../../model/client/Client'
import classes from './TabBar.module.css'
import { getTabsOf, type ClientTab } from './tabs'

/** The ways into a client's tabs. It scrolls sideways, by finger or by the arrows at its ends. */
export const TabBar = observer(function TabBar({
  client,
  onChoose,
}: {
  client: Client
  onChoose: (tab: ClientTab) => void
}) {
  const list = useRef<HTMLUListElement>(null)
  const [hidden, setHidden] = useState({ before: false, after: false })

  function look() {
    const { scrollLeft, clientWidth, scrollWidth } = list.current!
    const [before, after] = [scrollLeft > 1, scrollLeft + clientWidth < scrollWidth - 1]
    setHidden((last) => (last.before === before && last.after === after ? last : { before, after }))
  }
  useEffect(() => {
    const watcher = new ResizeObserver(look)
    watcher.observe(list.current!)
    return () => watcher.disconnect()
  }, [])

  const scroll = (direction: 1 | -1) =>
    list.current!.scrollBy({ left: direction * 0.7 * list.current!.clientWidth, behavior: 'smooth' })
  return (
    <nav className={classes.bar}>
      <ul ref={list} className={classes.tabs} onScroll={look}>
        {getTabsOf(client).map((tab) => (
          <li key={tab.id}>
            <button type="button" className={classes.tab} onClick={() => onChoose(tab)}>
              {t(tab.label)}
              {tab.needsNetwork && connection.isOffline && (
                <IconCloudOff size={20} className={classes.cloud} aria-label={t('general.offline')} />
              )}
            </button>
          </li>
        ))}
      </ul>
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
    </nav>
  )
})
