import type { ComponentType } from 'react'
import { t } from '../../common/texts'
import { CareplanSettings } from '../careplan'
import { MedicationSettings } from '../medication'
import { RiskTypes } from './risks/RiskTypes'

export interface SettingsTab {
  /** Stands in the address: "settings/medication". */
  key: string
  label: () => string
  view: ComponentType
}

/** The tabs of the organisation's settings, in their order. */
export const settingsTabs: SettingsTab[] = [
  { key: 'careplan', label: () => t('nav.settings.care plan'), view: CareplanSettings },
  { key: 'medication', label: () => t('settings.medication.label'), view: MedicationSettings },
  { key: 'risks', label: () => t('settings.risks.label'), view: RiskTypes },
]
