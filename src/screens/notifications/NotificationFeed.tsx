import { observer } from 'mobx-react-lite'
import { errorLines } from '../../common/errors'
import { t } from '../../common/texts'
import { AlertArea } from '../../ui/AlertArea'
import { Empty, SkeletonRows } from '../../ui/Loadable'
import { RetryButton } from '../../ui/RetryButton'
import { useShared } from '../../ui/useShared'
import type { NotificationCentre } from './NotificationCentre'
import { NotificationItem } from './NotificationItem'
import classes from './notifications.module.css'

const MAX_RENDERED_NOTIFICATIONS = 100

/** The newest notifications, with the names of the people they are about. */
export const NotificationFeed = observer(function NotificationFeed({
  centre,
}: {
  centre: NotificationCentre
}) {
  const people = useShared('userCollection', 'nurseCollection', 'clientCollection', 'compliancesCollection')
  const { notifications, isLoaded, loadError } = centre
  // Show the error, because an old list looks as if nothing had happened.
  const error = loadError ?? (isLoaded ? people.error : undefined)
  const retry = () => (loadError === undefined ? people.reload() : void centre.refresh())
  // Notifications are worth reading even without the names.
  const isThere = isLoaded && (people.data !== undefined || !people.isLoading)
  return (
    <>
      {error !== undefined && (
        <AlertArea button={<RetryButton onClick={retry} />}>{errorLines(error)}</AlertArea>
      )}
      {!isThere && error === undefined && <SkeletonRows height={80} />}
      {isThere &&
        (notifications.length ? (
          <ul className={classes.feed}>
            {notifications.slice(0, MAX_RENDERED_NOTIFICATIONS).map((notification) => (
              <NotificationItem key={notification.id} notification={notification} centre={centre} />
            ))}
          </ul>
        ) : (
          <Empty>{t('notifications.no recent notifications')}</Empty>
        ))}
    </>
  )
})
