import { Anchor, Button } from '@mantine/core'
import { IconExclamationCircle } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import type { MouseEvent, ReactNode } from 'react'
import { getTimestampAge } from '../../common/dates'
import { t } from '../../common/texts'
import { vl } from '../../common/vl'
import type { FetchingCollection } from '../../model/FetchingCollection'
import type { Notification } from '../../model/notification/Notification'
import { AlertArea } from '../../ui/AlertArea'
import { ask } from '../../ui/dialog'
import { RichText } from '../../ui/RichText'
import { useAction } from '../../ui/useAction'
import { useLoaded } from '../../ui/useLoaded'
import type { NotificationCentre } from './NotificationCentre'
import { getNotificationRoute, getNotificationText } from './notificationText'
import classes from './notifications.module.css'

/** Fetches a person who is missing from the shared list. Returns whether the request is still running. */
function useMissing(list: FetchingCollection<any> | null | undefined, id: number | null) {
  const { isLoading } = useLoaded(id ?? 0, async () => {
    if (id) await list?.getOrFetch(id)
  })
  return Boolean(id) && isLoading
}

interface NotificationItemProps {
  notification: Notification
  centre: NotificationCentre
}

/** A notification. A click opens what it is about, and the button accepts it. */
export const NotificationItem = observer(function NotificationItem({
  notification,
  centre,
}: NotificationItemProps) {
  const { run, isRunning, failure } = useAction(() => centre.accept(notification))
  const record = notification.toJSON()
  const { type, status, viewed, relatesToClient, relatesToNurse, note, revision } = record
  const client = vl.clientCollection?.get(relatesToClient)
  const carer = vl.userCollection?.get(relatesToNurse) ?? vl.nurseCollection?.get(relatesToNurse)
  const isAsked = useMissing(vl.clientCollection, client ? null : relatesToClient)
  // A new carer, who isn't in the list yet, may call for help.
  useMissing(vl.nurseCollection, carer ? null : relatesToNurse)
  const { text, plain, values, links } = getNotificationText(record, {
    carer: vl.nurseCollection?.findDistinctName(relatesToNurse) ?? carer?.getFullName(),
    client: vl.clientCollection?.findDistinctName(client?.id),
    serviceEnd: client?.get('clientServiceInformation.serviceEndDate'),
    certification: vl.compliancesCollection?.get(note)?.getName(),
  })
  const route = getNotificationRoute(record)
  const age = revision?.timestamp && getTimestampAge(revision.timestamp)
  const isNote = type === 'ADD_NOTE'

  function open(event: MouseEvent) {
    const pressed = (event.target as Element).closest('a, button')
    // Links open their own pages, and the button accepts the notification.
    if (pressed && !pressed.matches('[data-opens]')) return
    if (!route) return
    centre.setOpen(false)
    void vl.router?.navigate(route, { trigger: true })
  }

  /** Asks before dismissing a call for help, because it then disappears for all colleagues. */
  function dismiss() {
    if (!notification.isEmergency()) return void run()
    centre.setOpen(false)
    void ask({
      title: t('notifications.dismiss emergency'),
      text: t('notifications.dismiss emergency info'),
      action: t('functions.dismiss'),
      isDangerous: true,
      onAction: () => centre.accept(notification),
    })
  }

  const link = (address: string | undefined) => (words: ReactNode) =>
    address ? (
      <Anchor
        href={address}
        underline="always"
        {...(address.startsWith('#') ? {} : { target: '_blank', rel: 'noopener' })}
      >
        {words}
      </Anchor>
    ) : (
      words
    )
  const tags = Object.fromEntries(Object.entries(links ?? {}).map(([name, to]) => [name, link(to)]))

  return (
    <li
      className={classes.item}
      data-new={viewed !== true || undefined}
      data-emergency={notification.isEmergency() || undefined}
      data-carer-ok={(type === 'BED_MONITOR_ALERT' && status === 'CAREROK') || undefined}
      data-opens={Boolean(route) || undefined}
      onClick={open}
    >
      <IconExclamationCircle className={classes.sign} aria-hidden />
      <div className={classes.message}>
        {!isAsked && (text ? <RichText text={text} values={values} tags={tags} /> : plain)}
        <AlertArea>{failure}</AlertArea>
        <div className={classes.age}>
          {route ? (
            <Anchor inherit href={`#${route}`} aria-label={`${t('functions.view')}, ${age}`}>
              {age}
            </Anchor>
          ) : (
            age
          )}
        </div>
      </div>
      {isNote ? (
        <Button size="xs" variant="default" data-opens>
          {t('functions.view')}
        </Button>
      ) : (
        <Button size="xs" variant="default" loading={isRunning} onClick={dismiss}>
          {t(type === 'BED_MONITOR_ALERT' ? 'notifications.assign to me' : 'functions.dismiss')}
        </Button>
      )}
    </li>
  )
})
