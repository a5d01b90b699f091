import { Paper, Tabs } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { t } from '../../common/texts'
import { vl } from '../../common/vl'
import { PageTitle } from '../../ui/PageTitle'
import { TabRow } from '../../ui/TabRow'
import classes from './Settings.module.css'
import { settingsTabs } from './tabs'

declare module '../../common/screenProps' {
  interface ScreenProps {
    settings: { currentTab: string | undefined }
  }
}

/** What the organisation sets up for everybody. */
const Settings = observer(function Settings({ currentTab }: { currentTab: string | undefined }) {
  const shown = settingsTabs.find(({ key }) => key === currentTab) ?? settingsTabs[0]!
  return (
    <div className={classes.page}>
      <PageTitle>{t('nav.settings.settings')}</PageTitle>
      <Paper>
        <Tabs
          value={shown.key}
          onChange={(key) => void vl.router?.navigate(`settings/${key}`, { trigger: true })}
        >
          <TabRow value={shown.key} className={classes.tabs}>
            {settingsTabs.map(({ key, label }) => (
              <Tabs.Tab key={key} value={key}>
                {label()}
              </Tabs.Tab>
            ))}
          </TabRow>
          <shown.view />
        </Tabs>
      </Paper>
    </div>
  )
})

export default Settings
