import { ActionIcon, Button, Popover, Tooltip, VisuallyHidden } from '@mantine/core'
import { IconCheck, IconFlag, IconFlagFilled } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { useEffect, useRef, useState, type MouseEvent } from 'react'
import { t } from '../../common/texts'
import { AlertArea } from '../../ui/AlertArea'
import { useAction } from '../../ui/useAction'
import { NotificationCentre } from './NotificationCentre'
import { NotificationFeed } from './NotificationFeed'
import classes from './notifications.module.css'

/** The flag in the office's menu bar with the number of notifications, and the list that opens below it. */
export const NotificationMenu = observer(function NotificationMenu() {
  const [centre] = useState(() => new NotificationCentre())
  useEffect(() => {
    const stop = centre.start()
    const refresh = () => void centre.refresh()
    // An open list doesn't change, so it would become outdated while the window is in the background.
    const close = () => centre.setOpen(false)
    window.addEventListener('focus', refresh)
    window.addEventListener('blur', close)
    return () => {
      stop()
      window.removeEventListener('focus', refresh)
      window.removeEventListener('blur', close)
    }
  }, [centre])

  const { isOpen, hasNew, notifications } = centre
  const label = t('notifications.notifications held', { count: notifications.length })
  return (
    <>
      {/* Screen readers announce new notifications at once, because a call for help must not wait. */}
      <VisuallyHidden role="status">{hasNew && label}</VisuallyHidden>
      <Popover
        opened={isOpen}
        onChange={(opened) => centre.setOpen(opened)}
        position="bottom-end"
        withArrow={false}
        trapFocus
        returnFocus
      >
        <Popover.Target>
          <Tooltip label={label} disabled={isOpen}>
            <ActionIcon
              id="notificationsFlag"
              color="white"
              className={classes.flag}
              data-new={hasNew || undefined}
              aria-label={label}
              onClick={() => centre.setOpen(!isOpen)}
            >
              {hasNew ? <IconFlagFilled size={20} /> : <IconFlag size={20} />}
              {notifications.length > 0 && <span className={classes.badge}>{notifications.length}</span>}
            </ActionIcon>
          </Tooltip>
        </Popover.Target>
        <Popover.Dropdown aria-labelledby="notificationsFlag" p={0} w={420} maw="calc(100vw - 12px)">
          <Panel centre={centre} />
        </Popover.Dropdown>
      </Popover>
    </>
  )
})

const Panel = observer(function Panel({ centre }: { centre: NotificationCentre }) {
  const amount = centre.carerLate.length
  const dismissing = useAction(() => centre.dismissCarerNotifications())
  const list = useRef<HTMLDivElement>(null)
  function follow({ target }: MouseEvent) {
    const pressed = (target as Element).closest('a, button')
    if (pressed?.matches('a')) centre.setOpen(false)
    // A pressed button is disabled and then disappears with its notification. With the focus on the list, the keyboard
    // and Escape still work.
    else if (pressed) list.current?.focus({ preventScroll: true })
  }
  return (
    <div onClick={follow}>
      <AlertArea>{[...centre.failure, ...dismissing.failure]}</AlertArea>
      {/* The focus starts here, so that pressing Space too soon dismisses nothing. */}
      <div ref={list} className={classes.scroll} tabIndex={-1} data-autofocus>
        <NotificationFeed centre={centre} />
      </div>
      {amount > 0 && (
        <div className={classes.actions}>
          <Button
            variant="subtle"
            size="xs"
            h="auto"
            py={6}
            classNames={{ label: classes.words }}
            leftSection={<IconCheck size={16} />}
            loading={dismissing.isRunning}
            onClick={() => void dismissing.run()}
          >
            {t('functions.dismiss all carer late', { amount })}
          </Button>
        </div>
      )}
    </div>
  )
})
