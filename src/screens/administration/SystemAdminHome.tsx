import { Button, Tabs } from '@mantine/core'
import { IconShoppingCart } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { dirtyState } from '../../common/dirty'
import { mayLeave } from '../../common/navigation/leaving'
import { t } from '../../common/texts'
import { TabRow } from '../../ui/TabRow'
import { OfficeUsers } from '../people'
import AccountSettings from './AccountSettings'
import classes from './administration.module.css'
import SystemSettings from './SystemSettings'

declare module '../../common/screenProps' {
  interface ScreenProps {
    systemAdminHome: NoProps
  }
}

const tabs = [
  { key: 'users', label: 'people.users', view: OfficeUsers },
  { key: 'account', label: 'nav.accountsettings', view: AccountSettings },
  { key: 'system', label: 'nav.systemsettings', view: SystemSettings },
] as const

/** The home page of a system administrator: the office's users, and the settings of the system. */
const SystemAdminHome = observer(function SystemAdminHome() {
  const [shown, setShown] = useState<string>('users')
  const { view: View } = tabs.find(({ key }) => key === shown)!

  async function open(key: string | null) {
    if (!key || !(await mayLeave())) return
    dirtyState.drop()
    setShown(key)
  }

  return (
    <Tabs value={shown} onChange={(key) => void open(key)}>
      <div className={classes.tabs}>
        <TabRow value={shown}>
          {tabs.map(({ key, label }) => (
            <Tabs.Tab key={key} value={key}>
              {t(label)}
            </Tabs.Tab>
          ))}
        </TabRow>
        <Button
          component="a"
          href="#services"
          variant="default"
          className={classes.way}
          leftSection={<IconShoppingCart size={18} />}
        >
          {t('nav.services')}
        </Button>
      </div>
      <View />
    </Tabs>
  )
})

export default SystemAdminHome
