import { Button, Stack, Text, Title } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { pageEvents } from '../common/events'
import { hashHistory } from '../common/navigation/HashHistory'
import { t } from '../common/texts'
import { vl } from '../common/vl'
import { Dialog } from '../ui/dialog'
import { hideModal, showModal } from '../ui/regions'

/** Stands in for a part of the system that this installation doesn't have. */
export const UnavailableScreen = observer(function UnavailableScreen() {
  return (
    <Stack align="center" p="xl" gap="md">
      <Title order={2}>{t('general.not available')}</Title>
      <Text>{t('general.not available text')}</Text>
      {hashHistory.fragment && (
        <Button variant="default" onClick={() => hashHistory.back()}>
          {t('functions.back')}
        </Button>
      )}
      {/* An account without a user record sees no menu. */}
      {vl.user.initialize && (
        <Button variant="default" onClick={() => pageEvents.fire('logout')}>
          {t('login.logout')}
        </Button>
      )}
    </Stack>
  )
})

/** The same for a part that opens as a dialog and has no address. */
export function showUnavailable() {
  const close = () => hideModal('unavailable')
  showModal(
    <Dialog title={t('general.not available')} onClose={close}>
      {t('general.not available text')}
    </Dialog>,
    'unavailable',
  )
}
