import type { TextKey } from '../../common/texts'
import type properties from '../../common/texts/properties'

type Name = keyof typeof properties

export interface Property {
  name: Name
  /** "anyText" is on for any text at all, "notFalse" for any text except "false". */
  kind: 'switch' | 'notFalse' | 'anyText' | 'number' | 'text' | 'secret'
  unit?: 's' | 'min' | 'h' | 'm' | 'd'
  /** The value that applies while none is stored. */
  otherwise?: string
}

interface Group {
  title: TextKey
  properties: readonly Property[]
}

const all = (kind: Property['kind'], ...names: Name[]): Property[] => names.map((name) => ({ name, kind }))
const number = (name: Name, otherwise?: number, unit?: Property['unit']): Property => ({
  name,
  kind: 'number',
  unit,
  otherwise: otherwise?.toString(),
})

/** The properties that adapt the system to an organisation. */
export const propertyGroups: readonly Group[] = [
  {
    title: 'settings.system.phone',
    properties: [
      ...all(
        'switch',
        'mobileCanTakeVisits',
        'mobileCanCreateVisits',
        'mobileCanCreateEvents',
        'visitCreateAllowVisitType',
        'enableCarerCreateUnassignedVisits',
        'mobileShowWorkShiftRowsInVisitList',
        'mobileShowWorkShiftsInVisitListHeader',
        'mobileReportTravelTime',
        'mobileShowTravelReports',
        'enableWorkShiftNotes',
        'visitPausingEnabled',
        'visitTimeEditDisabled',
        'visitCancellingEnabled',
        'addServicesToVisits',
        'mobileShowVisitType',
        'visitEditShowRequiredCompliance',
        'visitDistanceVerificationEnabled',
        'clientNotesEnabled',
        'PGDisableCameraCorrectOrientation',
        'enableTimeZoneCheck',
        'enable-feature-riskAssessmentForms',
        'enable-feature-medicationRepetition',
      ),
      ...all('anyText', 'mobileShowEmergencyMessage', 'mobileShowClientActivityTab'),
    ],
  },
  {
    title: 'settings.system.office',
    properties: [
      ...all(
        'switch',
        'visitPlanningPing',
        'disableEditingPastVisits',
        'allowDeletingVisitsFromPast',
        'refuseOverlaps',
        'visitsUseActualTimeAsBilled',
        'workSlotLunchBreaks',
        'visitEditShowAlternativeLocation',
        'enableClientScheduleMultiView',
        'enableVisitPlanEfficiencyTravelTimeAlternation',
        'optimizationPythonEnabled',
      ),
      ...all('notFalse', 'messageCenter', 'clientCoordinatorEnabled'),
      ...all(
        'switch',
        'enableManagerLimitedTeams',
        'enableClientAccessLog',
        'enableVisitSummaryReport',
        'enableProductReport',
        'contactViewShowMessageInput',
        'renderFirstnamesBeforeLastname',
        'intercomEnabled',
        'userFeedbackDisabled',
        'demo',
      ),
    ],
  },
  {
    title: 'settings.system.numbers',
    properties: [
      number('mobileVisitPollCycleSec', 30, 's'),
      number('mobileWorkShiftPollCycleSec', 600, 's'),
      number('mobileSaveQueueInterval', 90, 's'),
      number('visitPlanPollCycleSec', 30, 's'),
      number('notificationPollCycleSec', 30, 's'),
      number('clientCacheValidityTime', 60, 'min'),
      number('visitMaxDistance', 100, 'm'),
      number('lateWindowAlarm', 15, 'min'),
      number('workSlotMinDurationHoursForLunchBreak', 0, 'h'),
      number('defaultLunchbreakDuration', undefined, 'min'),
      number('visitCopyNumberOfDaysToLookFor', 90, 'd'),
      number('visitCopyNumberOfSuggestionsToShow', 5),
      number('notifyCertificationExpiryWindow', 30, 'd'),
      number('notifyServiceEndWindow', 30, 'd'),
      number('daysBeforeCareplanReviewDue', undefined, 'd'),
      number('userFeedbackFrequencyDays', 0, 'd'),
    ],
  },
  {
    title: 'settings.system.lists',
    properties: all(
      'text',
      'customLinks',
      'filteredServices',
      'specialServicesOnMobile',
      'hiddenClientFieldsMobile',
      'clientMessageTypes',
      'carerMessageTypes',
      'contactMessageTypes',
      'importantClientFields',
      'importantCarerFields',
      'carerReplySMSNumber',
      'orvelaGraphUrlForClient',
      'orvelaToken',
    ),
  },
  {
    title: 'settings.system.vouchers',
    properties: [
      ...all('switch', 'PSOPIntegrationEnabled', 'PSOPSendCareNotes'),
      ...all('text', 'PSOPUsername'),
      ...all('secret', 'PSOPPassword'),
      ...all('text', 'PSOPPartIdentifier', 'PSOPEmail', 'companyFinnishVatId'),
    ],
  },
  {
    title: 'settings.system.not used yet',
    properties: [
      ...all(
        'switch',
        'contactViewHideMessages',
        'reportsShowServiceElements',
        'carerIncrementsEnabled',
        'settingsShowPayerTypeIdentifier',
        'carerSuggestEmployeeId',
        'saturnUseOnlyPayerTypeIdentifier',
        'xeroIntegrationEnabled',
      ),
      ...all(
        'text',
        'defaultOptimisationMode',
        'mobileNotificationVisitStartMomentsMin',
        'mobileNotificationVisitEndMomentsMin',
      ),
    ],
  },
]

/** Whether a stored text switches something on, by the same rule as the code that uses it. */
export function isOn(kind: Property['kind'], value: string) {
  const text = value.trim()
  if (kind === 'anyText') return value !== ''
  return kind === 'notFalse' ? !['', 'false'].includes(text) : ['true', '1'].includes(text)
}
