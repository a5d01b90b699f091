import type { ComponentType } from 'react'
import { t } from '../../common/texts'
import { CareplanSettings } from '../careplan'
import { MedicationSettings } from '../medication'
import { Certifications, Holidays, InvoiceContacts, Places, ReasonCodes } from './lists'
import { OwnFields } from './OwnFields'
import { Products } from './products/Products'
import { RiskTypes } from './risks/RiskTypes'

export interface SettingsTab {
  /** Stands in the address: "settings/medication". */
  key: string
  label: () => string
  view: ComponentType
}

/** The tabs of the organisation's settings, in their order. */
export const settingsTabs: SettingsTab[] = [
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
