import type { ComponentType } from 'react'
import { inFinland, isPropertyEnabled } from '../../common/properties'
import { EPropertyOrvelaGraphUrlForClient, EPropertyPSOPIntegrationEnabled } from '../../common/propertyNames'
import type { ScreenProps } from '../../common/screenProps'
import { userRoleContact } from '../../common/signedIn'
import { t } from '../../common/texts'
import type { Client } from '../../model/client/Client'
import { CareplanTab } from '../careplan'
import { ClientFeedTab } from '../feed'
import { MedicationRecordTab, MedicationTab } from '../medication'
import { ScheduleCalendar } from '../schedule'
import { ClientActivity } from './ClientActivity'
import { ClientServiceHistory } from './history/ClientServiceHistory'
import { RiskAssessment } from './risks/RiskAssessment'
import { ClientSensors } from './sensors/ClientSensors'
import { ClientPSOP } from './vouchers/ClientPSOP'

/** What the address says besides the tab. Empty once the user has changed the tab. */
export type TabOptions = Partial<Omit<ScreenProps['clientPage'], 'id' | 'view'>>

export interface ClientTab {
  /** Its name in the address, such as "calendar" in "people/clients/7/calendar". */
  key: string
  label: () => string
  /** Whether this user finds it in the bar; by default everybody does. */
  isShown?: () => boolean
  view: ComponentType<{ client: Client } & TabOptions>
  /** The card beside it; by default the summary. */
  card?: 'administration' | 'palette'
  /** Printed without the bar and the card. */
  isPrintedAlone?: boolean
}

const forStaff = () => !userRoleContact()

export const clientPageTabs: ClientTab[] = [
  { key: 'feed', label: () => t('clients.tabs.feed'), view: ClientFeedTab },
  {
    key: 'calendar',
    label: () => t('clients.tabs.calendar'),
    view: ScheduleCalendar,
    card: 'palette',
    isPrintedAlone: true,
  },
  {
    key: 'riskAssessment',
    label: () => t('clients.tabs.risk assessment'),
    isShown: forStaff,
    view: RiskAssessment,
    isPrintedAlone: true,
  },
  {
    key: 'careplan',
    label: () => t('clients.tabs.careplan'),
    isShown: forStaff,
    view: CareplanTab,
  },
  {
    key: 'medicines',
    label: () => t('clients.tabs.medicines'),
    isShown: forStaff,
    view: MedicationTab,
    isPrintedAlone: true,
  },
  {
    key: 'emar',
    label: () => t('clients.tabs.emar'),
    isShown: () => forStaff() && !inFinland(),
    view: MedicationRecordTab,
    card: 'administration',
    isPrintedAlone: true,
  },
  {
    key: 'services',
    label: () => t('clients.tabs.services'),
    isShown: forStaff,
    view: ClientServiceHistory,
    isPrintedAlone: true,
  },
  {
    key: 'activity',
    label: () => t('clients.tabs.activity'),
    isShown: () => forStaff() && isPropertyEnabled(EPropertyOrvelaGraphUrlForClient, true) === true,
    view: ClientActivity,
  },
  {
    key: 'psop',
    label: () => t('clients.tabs.psop'),
    isShown: () => forStaff() && isPropertyEnabled(EPropertyPSOPIntegrationEnabled) === true,
    view: ClientPSOP,
  },
  // Opened from the list of bed monitors.
  { key: 'sensors', label: () => t('clients.sensors.label'), isShown: () => false, view: ClientSensors },
]

/** The tab that an address names, or the calendar if there is no such tab. */
export const getClientTab = (key: string) =>
  clientPageTabs.find((tab) => tab.key === key) ?? clientPageTabs.find((tab) => tab.key === 'calendar')!
