import type { ComponentType } from 'react'
import { getPropertyValue, isPropertyEnabled } from '../../common/properties'
import {
  EFeatureMedicationRepetitionEnabled,
  EFeatureRiskAssessmentFormsEnabled,
  ESettingsShowClientActivityTabInMobile,
} from '../../common/propertyNames'
import type { TextKey } from '../../common/texts'
import type { Client } from '../../model/client/Client'
import type { HideablePart } from '../../model/client/hideableParts'
import { getHiddenFields } from './hiddenFields'

type ClientTabView = ComponentType<{ client: Client }>

export interface ClientTab {
  /** The name by which an organisation can hide the tab. */
  id: HideablePart
  label: TextKey
  /** The heading of the open tab, if it differs from the label. */
  title?: TextKey
  /** Its word in the address. */
  address: string
  load: () => Promise<ClientTabView>
  /** The tab shows data that isn't in the client's record. */
  needsNetwork?: boolean
  isThere?: (client: Client) => boolean
}

/**
 * The tabs that carers can open on a client's page, in this order. The page itself starts with the client's basic data.
 */
const phoneTabs: ClientTab[] = [
  {
    id: 'Feed',
    label: 'clients.tabs.feed',
    address: 'feed',
    load: async () => (await import('../feed')).MobileFeedTab,
    needsNetwork: true,
  },
  {
    id: 'Schedule',
    label: 'clients.tabs.schedule',
    address: 'calendar',
    load: async () => (await import('./ClientViewMobileSchedule')).ClientViewMobileSchedule,
    needsNetwork: true,
  },
  {
    id: 'Careplan',
    label: 'clients.tabs.careplan',
    address: 'careplan',
    load: async () => (await import('../careplan')).MobileCareplanTab,
    needsNetwork: true,
  },
  {
    id: 'Medicines',
    label: 'clients.tabs.medicines',
    title: 'clients.medicines.active medication',
    address: 'medicines',
    load: async () =>
      isPropertyEnabled(EFeatureMedicationRepetitionEnabled)
        ? (await import('./ClientMedicationMobile')).ClientMedicationMobile
        : (await import('../medication')).MobileMedicinesTab,
  },
  {
    id: 'Diagnosis',
    label: 'clients.tabs.diagnosis',
    address: 'diagnosis',
    load: async () => (await import('./ClientViewMobileDiagnosis')).ClientViewMobileDiagnosis,
    isThere: (client) => client.getDiagnosis() != null,
  },
  {
    id: 'RiskAssessment',
    label: 'clients.tabs.risk assessment',
    address: 'riskassessment',
    load: async () =>
      isPropertyEnabled(EFeatureRiskAssessmentFormsEnabled)
        ? (await import('./RiskAssessmentMobileV2')).RiskAssessmentMobileV2
        : (await import('./RiskAssessmentMobile')).RiskAssessmentMobile,
    needsNetwork: true,
  },
  {
    id: 'Risks',
    label: 'clients.tabs.risks',
    address: 'risks',
    load: async () => (await import('./ClientViewMobileRisks')).ClientViewMobileRisks,
    isThere: (client) => client.getRisks().length > 0,
  },
  {
    id: 'Laboratory',
    label: 'clients.tabs.laboratory',
    address: 'laboratory',
    load: async () => (await import('./ClientViewMobileLaboratory')).ClientViewMobileLaboratory,
    isThere: (client) => client.getLaboratoryResults() != null,
  },
  {
    id: 'Activity',
    label: 'clients.tabs.activity',
    address: 'activity',
    load: async () => (await import('./ClientViewMobileActivity')).ClientViewMobileActivity,
    needsNetwork: true,
    isThere: () => !!getPropertyValue(ESettingsShowClientActivityTabInMobile),
  },
  {
    id: 'FileAttachments',
    label: 'clients.tabs.file attachments',
    address: 'attachments',
    load: async () => (await import('./ClientViewMobileFileAttachments')).ClientViewMobileFileAttachments,
    needsNetwork: true,
  },
]

export function getTabsOf(client: Client) {
  const hidden = getHiddenFields()
  return phoneTabs.filter(({ id, isThere }) => !hidden.has(id) && (!isThere || isThere(client)))
}
