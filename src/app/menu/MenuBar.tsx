import { Button, Group, Loader, Text } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { pageEvents } from '../../common/events'
import { t } from '../../common/texts'
import { vl } from '../../common/vl'
import { regions } from '../../ui/regions'

/** The bar at the top: who is signed in, and the way out. */
export const MenuBar = observer(function MenuBar() {
  return (
    <Group component="header" id="topMenu" className="doNotPrint" h={44} px="md" bg="var(--vl-bar)" c="white">
      <Text fw={650}>Velmora</Text>
      {regions.isLoading && <Loader color="white" size="xs" aria-label={t('general.loading')} />}
      <Text ml="auto">{vl.user.getFullName()}</Text>
      <Button size="xs" variant="default" onClick={() => pageEvents.fire('logout')}>
        {t('login.logout')}
      </Button>
    </Group>
  )
})
