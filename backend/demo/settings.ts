import { TIME_DAY } from '../../src/common/constants'
import type { CustomFieldModel, PropertyRecord } from '../../src/model/settings/SettingsRecord'
import type { Backend } from '../backend'
import type { Settings } from '../settings'
import { emptySettings } from '../resources/settings'
import { demoAddress } from './towns'

/** The key of a client's service events, which service 12 lists. */
export const serviceEventsKey = 'serviceEvents'

const switches = [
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
  'visitCancellingEnabled',
  'addServicesToVisits',
  'mobileShowVisitType',
  'visitEditShowRequiredCompliance',
  'clientNotesEnabled',
  'visitPlanningPing',
  'allowDeletingVisitsFromPast',
  'visitsUseActualTimeAsBilled',
  'workSlotLunchBreaks',
  'visitEditShowAlternativeLocation',
  'enableClientScheduleMultiView',
  'enableVisitPlanEfficiencyTravelTimeAlternation',
  'optimizationPythonEnabled',
  'enableManagerLimitedTeams',
  'enableClientAccessLog',
  'enableVisitSummaryReport',
  'enableProductReport',
  'contactViewShowMessageInput',
  'userFeedbackDisabled',
  'clientCoordinatorEnabled',
  'messageCenter',
  'mobileShowEmergencyMessage',
  'mobileShowClientActivityTab',
]

/** Worth switching on one by one. */
const switchedOff = [
  'visitPausingEnabled',
  'visitTimeEditDisabled',
  'visitDistanceVerificationEnabled',
  'enableTimeZoneCheck',
  'PGDisableCameraCorrectOrientation',
  'enable-feature-riskAssessmentForms',
  'enable-feature-medicationRepetition',
  'disableEditingPastVisits',
  'renderFirstnamesBeforeLastname',
  'intercomEnabled',
  'demo',
  'refuseOverlaps',
]

const texts = {
  mobileVisitPollCycleSec: '30',
  mobileWorkShiftPollCycleSec: '600',
  mobileSaveQueueInterval: '90',
  visitPlanPollCycleSec: '30',
  notificationPollCycleSec: '30',
  clientCacheValidityTime: '60',
  visitMaxDistance: '100',
  lateWindowAlarm: '15',
  defaultLunchbreakDuration: '30',
  workSlotMinDurationHoursForLunchBreak: '6',
  visitCopyNumberOfDaysToLookFor: '90',
  visitCopyNumberOfSuggestionsToShow: '5',
  notifyCertificationExpiryWindow: '30',
  notifyServiceEndWindow: '30',
  daysBeforeCareplanReviewDue: '7',
  userFeedbackFrequencyDays: '0',
  filteredServices: '14',
  specialServicesOnMobile: '11',
  hiddenClientFieldsMobile: '',
  importantClientFields: '{"contact":["phone","clientAddress.addressRoad"],"person":["dateOfBirth"]}',
  importantCarerFields: '{"contact":["phonenumbers.phoneMobile"]}',
  mobileNotificationVisitStartMomentsMin: '-15,-5,0',
  mobileNotificationVisitEndMomentsMin: '-5',
  orvelaGraphUrlForClient: '/outside/activity',
  orvelaToken: 'demo',
}

function demoProperties(organisation: 'ie' | 'fi'): PropertyRecord[] {
  const isOn = (value: boolean) => (name: string) => ({ name, type: 'boolean', value: String(value) })
  const finnish = organisation === 'fi'
  return [
    ...switches.map(isOn(true)),
    ...switchedOff.map(isOn(false)),
    isOn(finnish)('PSOPIntegrationEnabled'),
    ...Object.entries(texts).map(([name, value]) => ({ name, type: 'text', value })),
    ...['client', 'carer', 'contact'].map((about) => ({
      name: `${about}MessageTypes`,
      type: 'text',
      value: finnish ? 'Terveys,Mieliala,Omaiset,null' : 'Health,Mood,Family,null',
    })),
    {
      name: 'customLinks',
      type: 'text',
      value: finnish
        ? 'Käsikirja;https://handbook.example.org,Lomakkeet;https://forms.example.org'
        : 'Handbook;https://handbook.example.org,Forms;https://forms.example.org',
    },
    { name: 'carerReplySMSNumber', type: 'text', value: finnish ? '+358400000099' : '+353209100099' },
  ]
}

const field = (
  key: string,
  labels: Partial<CustomFieldModel>,
  finnishLabels: Partial<CustomFieldModel>,
): CustomFieldModel[] => {
  const common = { key, c1: '', c2: '', c3: '', t1: '', required: false, uiPlacement: '' }
  return [
    { ...common, ...labels, locale: 'en-US' },
    { ...common, ...labels, ...finnishLabels, locale: 'fi-FI' },
  ]
}

/** Country and time zone of a new organisation. */
export const whereaboutsOf = ({ demoOrg }: Settings) =>
  demoOrg === 'fi'
    ? ({ country: 'FI', timezone: 'Europe/Helsinki' } as const)
    : ({ country: 'IE', timezone: 'Europe/Dublin' } as const)

export function demoSettings({ organisation, settings, store, now }: Backend) {
  const finnish = settings.demoOrg === 'fi'
  const form = (nameEN: string, nameFI: string, removed = false) => {
    const id = store.nextId('formOfService')
    return { id, identifier: String(100 + id), nameFI, nameEN, removed }
  }
  organisation.save({
    ...emptySettings(now() - settings.demoDays * TIME_DAY),
    customerName: finnish ? 'Esimerkkilän Kotihoito' : 'Ballysampla Home Care',
    ...whereaboutsOf(settings),
    companyAddress: { ...demoAddress(settings.demoOrg, 0, 1), id: 1_000_000 },
    features: { sleepIn: true },
    incidentReports: true,
    enableOptimization: true,
    formsOfService: [
      form('Client pays', 'Asiakas maksaa'),
      form('Health service', 'Hyvinvointialue'),
      form('Insurance', 'Vakuutusyhtiö'),
      form('Parish fund', 'Seurakunnan rahasto', true),
    ],
    clientCustom1Model: field(
      'household',
      { c1: 'Pets', c2: 'Key number', t1: 'House rules' },
      { c1: 'Lemmikit', c2: 'Avaimen numero', t1: 'Talon tavat' },
    ),
    nurseCustom1Model: field('car', { c1: 'Car', required: true, uiPlacement: 'mobile' }, { c1: 'Auto' }),
    properties: demoProperties(settings.demoOrg),
  })
}
