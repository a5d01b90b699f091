import { Paper, Tabs } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import type { ComponentType } from 'react'
import { t } from '../../common/texts'
import { vl } from '../../common/vl'
import { PageTitle } from '../../ui/PageTitle'
import { TabRow } from '../../ui/TabRow'
import { CareplanSettings } from '../careplan'
import { MedicationSettings } from '../medication'
import { Certifications, Holidays, InvoiceContacts, Places, ReasonCodes } from './lists'
import { OwnFields } from './OwnFields'
import { Products } from './products/Products'
import { RiskTypes } from './risks/RiskTypes'
import classes from './Settings.module.css'

declare module '../../common/screenProps' {
  interface ScreenProps {
    settings: { currentTab: string | undefined }
  }
}

interface SettingsTab {
  /** Its name in the address, such as "medication" in "settings/medication". */
  key: string
  label: () => string
  view: ComponentType
}

const settingsTabs: SettingsTab[] = [
  { key: 'products', label: () => t('settings.products.label'), view: Products },
  { key: 'invoicecontacts', label: () => t('nav.settings.invoice contact'), view: InvoiceContacts },
  { key: 'certifications', label: () => t('settings.certifications.label'), view: Certifications },
  { key: 'holidays', label: () => t('settings.holidays.label'), view: Holidays },
  { key: 'places', label: () => t('settings.places.label'), view: Places },
  { key: 'ownfields', label: () => t('settings.own fields.label'), view: OwnFields },
  { key: 'reasoncodes', label: () => t('settings.reason codes.label'), view: ReasonCodes },
  { key: 'careplan', label: () => t('nav.settings.care plan'), view: CareplanSettings },
  { key: 'medication', label: () => t('settings.medication.label'), view: MedicationSettings },
  { key: 'risks', label: () => t('settings.risks.label'), view: RiskTypes },
]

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
