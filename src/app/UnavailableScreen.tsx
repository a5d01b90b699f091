import { Button, Stack, Text, Title } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { pageEvents } from '../common/events'
import { hashHistory } from '../common/navigation/HashHistory'
import { t } from '../common/texts'
import { vl } from '../common/vl'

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
