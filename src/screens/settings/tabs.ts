import type { ComponentType } from 'react'
import { t } from '../../common/texts'
import { MedicationSettings } from '../medication'

export interface SettingsTab {
  /** Stands in the address: "settings/medication". */
  key: string
  label: () => string
  view: ComponentType
}

/** The tabs of the organisation's settings, in their order. */
export const settingsTabs: SettingsTab[] = [
  { key: 'medication', label: () => t('settings.medication.label'), view: MedicationSettings },
]
