import { Button, Text } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { pageEvents } from '../common/events'
import { extendSession } from '../common/extendSession'
import { t } from '../common/texts'
import { AlertArea } from '../ui/AlertArea'
import { Dialog } from '../ui/dialog'
import { sessionTimer } from './SessionTimer'

/** Warns before the session ends. */
export const SessionDialog = observer(function SessionDialog() {
  return sessionTimer.warning.isOpen && <OpenDialog />
})

const OpenDialog = observer(function OpenDialog() {
  const { minutes, seconds } = sessionTimer.warning
  const [hasFailed, setHasFailed] = useState(false)
  const close = () => sessionTimer.closeWarning()

  async function extend() {
    try {
      await extendSession()
      return true
    } catch {
      setHasFailed(true)
      return false
    }
  }

  function logout() {
    close()
    pageEvents.fire('logout')
  }

  return (
    <Dialog
      title={t('session.about to expire')}
      action={t('form.continue')}
      onAction={extend}
      firstFocus="action"
      cancel="functions.close"
      onClose={close}
      closeOnClickOutside
      otherButtons={
        <Button variant="default" onClick={logout}>
          {t('login.logout')}
        </Button>
      }
    >
      <Text>{t('session.expire notification', { minutes, seconds })}</Text>
      {hasFailed && <AlertArea>{t('general.ping failed')}</AlertArea>}
    </Dialog>
  )
})
