import { ActionIcon } from '@mantine/core'
import { IconCloudOff, IconMenu2 } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { connection } from '../../common/connection'
import { globalChannel } from '../../common/events'
import { getNamesInOrder } from '../../common/names'
import { t, tKey } from '../../common/texts'
import { vl } from '../../common/vl'
import { PersonAvatar } from '../../ui/PersonAvatar'
import { activeMenu } from './activeMenu'
import classes from './MenuCarer.module.css'

/** The carer's bar: the user, the title of the screen, whether there is a connection, and the button for the side menu. */
export const MenuCarer = observer(function MenuCarer() {
  const { user } = vl
  const [first, second] = getNamesInOrder(user.getFirstnames(), user.get('lastname'))
  return (
    <header
      id="topMenu"
      className={`${classes.bar} doNotPrint`}
      data-offline={connection.isOffline || undefined}
    >
      <a href="#" className={classes.user}>
        <PersonAvatar kind="nurses" person={user.attributes} size={36} className={classes.picture} />
        <span id="currentuser_username" className={classes.name}>
          <span>{first}</span> <span>{second}</span>
        </span>
      </a>
      <div className={classes.place}>
        <h1 id="currentView" className={classes.title}>
          {activeMenu.label && tKey(`nav.${activeMenu.label}`)}
        </h1>
        <div role="status">
          {connection.isOffline && (
            <span data-id="offlineInfo" className={classes.offline}>
              <IconCloudOff size={16} aria-hidden />
              {t('general.offline')}
            </span>
          )}
        </div>
      </div>
      <ActionIcon
        id="mobileMenuIcon"
        color="white"
        size={48}
        className={classes.menu}
        aria-label={t('nav.menu')}
        onClick={() => globalChannel.fire('mobile:menu')}
      >
        <IconMenu2 size={28} />
      </ActionIcon>
    </header>
  )
})
