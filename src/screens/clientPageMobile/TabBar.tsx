import { IconCloudOff } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { connection } from '../../common/connection'
import { t } from '../../common/texts'
import type { Client } from '../../model/client/Client'
import { SideScroll } from '../../ui/SideScroll'
import classes from './TabBar.module.css'
import { getTabsOf, type ClientTab } from './tabs'

/** The buttons that open a client's tabs. */
export const TabBar = observer(function TabBar({
  client,
  onChoose,
}: {
  client: Client
  onChoose: (tab: ClientTab) => void
}) {
  return (
    <nav className={classes.bar}>
      <SideScroll>
        <ul className={classes.tabs}>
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
      </SideScroll>
    </nav>
  )
})
