import { backendRoot, normalizeRoot } from './backendRoot'
import { vl } from './vl'

type Service = 'DEVELOPMENT' | 'ORGANISATION' | 'ORGANISATION_TEST' | 'DEFAULT'

/**
 * The build settings that choose the manager API and the mobile API. VITE_DEVELOPMENT_DOMAIN, VITE_ORGANISATION_HOST
 * and VITE_ORGANISATION_TEST_HOST name the hosts that have their own services; VITE_MANAGER_API_DEFAULT,
 * VITE_MOBILE_API_DEVELOPMENT and so on are the services' roots. A root that is only a path is on the current back end.
 */
const setting = (name: string): string | undefined => import.meta.env[name]

function chosenService(): Service {
  const host = vl.phoneApp ? localStorage.getItem('backendName') : globalThis.location?.hostname
  const key = (host ?? '').toLowerCase()
  const domain = setting('VITE_DEVELOPMENT_DOMAIN')
  const names = (host: string | undefined) => !!host && key.includes(host.toLowerCase())
  if (key === 'localhost' || names(domain && `.${domain}`)) return 'DEVELOPMENT'
  if (names(setting('VITE_ORGANISATION_HOST'))) return 'ORGANISATION'
  if (names(setting('VITE_ORGANISATION_TEST_HOST'))) return 'ORGANISATION_TEST'
  return 'DEFAULT'
}

function serviceRoot(api: 'MANAGER' | 'MOBILE') {
  const root = setting(`VITE_${api}_API_${chosenService()}`) || `/${api.toLowerCase()}-api`
  return normalizeRoot(root.startsWith('/') ? backendRoot() + root : root)
}

/** The paths of the back end's newer interface, and the addresses of the manager and the mobile API. @public */
export const ApiUrls = {
  API_V2_VISITS: 'api/v2/visits',
  API_V2_VISITS_DELETE: 'api/v2/visits/delete',
  API_V2_VISITS_FOR_CLIENT: 'api/v2/visits/client',
  API_V2_VISITS_RELEASE_NURSE: 'api/v2/visits/release',
  API_V2_VISITS_ALLOCATE: 'api/v2/visits/allocate',
  API_V2_ASSIGN_TO_SELF: 'api/v2/visits/assignToSelf',
  API_V2_MATCHINGDAYS: 'api/v2/visits/matchingDays',
  API_V2_RELEASEANDALLOCATE: 'api/v2/visits/releaseAndAllocate',
  API_V2_COPYANDOPTIMIZE: 'api/v2/visits/copyAndOptimiseDay',
  API_V2_PREFERRED_CARER_ALLOCATE: 'api/v2/visits/preferredCarerAllocate',
  API_V1_OPTIMIZE: 'api/v1/optimization/optimize',
  API_V1_CURRENTLY_RUNNING_OPTIMIZATIONS: 'api/v1/optimization/running',
  API_V3_WORKDATARANGE: 'api/v3/workDataRange',
  API_V2_WORK_SLOTS_FOR_NURSE: 'api/v2/workSlots/forNurse',
  API_V2_WORK_SLOTS_FOR_ALL: 'api/v2/workSlots',
  API_V2_WORK_SHIFTS_BETWEEN_DATES: 'api/v2/workShifts/range',
  API_V2_WORK_SHIFTS_BETWEEN_DATES_FOR_CARER: 'api/v2/workShifts/rangeForCarer',
  API_V1_VISIT_GPS_LOCATIONS: 'api/v1/visitverification/locationsForVisit',

  API_V2_REPORT_VISIT_RANGE: 'api/v2/reports/visits/rangeAll',
  API_V2_REPORT_VISIT_RANGE_FOR_NURSE: 'api/v2/reports/visits/rangeForNurse',
  API_V2_REPORT_VISITS_FOR_CLIENT: 'api/v2/reports/visits/forClient',
  API_V2_REPORT_VISITS_FOR_TEAM: 'api/v2/reports/visits/forClientTeam',
  API_V2_REPORT_VISITS_FOR_CARER_TEAM: 'api/v2/reports/visits/rangeForNurseTeam',
  API_V2_REPORT_VISIT_COMPACT_SUMMARIES_FOR_NURSE_AND_RANGE:
    'api/v2/reports/visits/compactSummariesForNurseAndRange',
  API_V2_REPORT_VISIT_COMPACT_SUMMARIES_FOR_CLIENT_AND_RANGE:
    'api/v2/reports/visits/compactSummariesForClientAndRange',
  API_V2_REPORT_VISIT_COMPACT_SUMMARIES_FOR_RANGE: 'api/v2/reports/visits/compactSummariesForRange',
  API_V2_REPORT_VISIT_SUMMARY: 'api/v2/reports/visits/summary',
  API_V2_REPORT_VISIT_SUMMARY_FOR_NURSE: 'api/v2/reports/visits/summary/forCarer',
  API_V2_REPORT_ABSENCES: 'api/v2/reports/absences',
  API_V2_REPORT_COMPLIANCES: 'api/v2/reports/compliances',
  API_V2_REPORT_COMPLIANCES_MISSING: 'api/v2/reports/compliances/missing',
  API_V2_REPORT_VISIT_PRODUCT_FOR_CLIENT: 'api/v2/reports/product',
  API_V2_REPORT_VISIT_PRODUCT_FOR_NURSE: 'api/v2/reports/product/forCarer',
  API_V1_REPORT_VISIT_PAYROLL_FOR_NURSE: 'api/v1/reports/carer/payroll/visits/summary',
  API_V1_REPORT_AUDIT_CLIENT: 'api/v1/audit/client',
  API_V1_AUTOMATED_MILEAGE: 'api/v1/mileage/forCarer',
  API_V1_CARE_PLAN_REPORT_HISTORY: 'api/v1/careplan/history',
  API_V1_DIARY_NOTE_REPORT_FOR_CLIENT: 'api/v1/diaryNoteReport/client/',
  API_V1_DIARY_NOTE_REPORT_SUMMARY: 'api/v1/diaryNoteReport/client/summary/',
  API_V1_EXPORT_CLIENT_CSV: 'api/v1/export/clientcsvdata',
  API_V1_EXPORT_NURSE_CSV: 'api/v1/export/nursecsvdata',
  API_V1_IMPORT_CLIENTS: 'api/v1/import/clients',
  API_V1_IMPORT_NURSES: 'api/v1/import/nurses',
  API_V2_REPORT_ROSTER: 'api/v2/reports/roster',

  API_V1_ENQUIRYADMINS: 'api/v1/enquiryadmins',
  API_V1_ADDRESSES: 'api/v1/addresses',
  API_V1_CUSTOM_VISIT_LOCATIONS: 'api/v1/addresses/visitAlternativeLocations',
  API_V1_CUSTOM_CARER_DAY_START_LOCATIONS: 'api/v1/addresses/carerDayStartLocations',
  API_V1_VISIT_TYPE: 'api/v1/visitType',
  API_V2_NOTIFICATIONS: 'api/v2/notifications',
  API_V2_NOTIFICATIONS_FROM_ID: 'api/v2/notifications/fromId',

  API_V1_MEDICATION: 'api/v1/Medication',
  API_V1_MEDICATION_FORM: 'api/v1/Medication/form',
  API_V1_MEDICATION_HISTORY: 'api/v1/Medication/_history',
  API_V1_MEDICATION_SEARCH: 'api/v1/Medication/_search',
  API_V1_MEDICATION_ADMINISTRATION_CODES: 'api/v1/Medication/medicine-administration-reason-codes',
  API_V1_MEDICINES: 'api/v1/medicines',

  API_V1_PSOP_ACCOUNT: 'api/v1/psop/account/',
  API_V1_PALVELUTAPAHTUMA: 'api/v1/psop/palvelutapahtuma',
  API_V1_TEKNINENSISALTO: 'api/v1/psop/tekninenSisalto',
  API_V1_OSTOVOIMASISALTO: 'api/v1/psop/ostovoima/forClient/',
  API_V1_OSTOVOIMA: 'api/v1/psop/ostovoima/',

  API_V1_INTEGRATIONS_INVOICES: 'api/v1/integrations/invoices',
  API_V2_INTEGRATIONS_INVOICES: 'api/v2/integrations/invoices',
  API_V1_VELHO_CSV: 'api/v1/integrations/velhoCSV',

  TENANT: {
    BASE: 'api/v1/tenant',
    INFO: '/info',
    ACTIVE: '/active',
    PRICING_PLAN: '/pricingPlan',
    DISCOUNT_INFO: '/discountInfo',
  },
  FREQUENCY: {
    BASE: 'api/v2/frequency',
    NEXT_OCCURRENCE_V2: '/nextOccurrence',
    FIRST_AVAILABLE_V2: '/firstAvailableOccurrence',
  },
  CARE_PLAN: { TEMPLATE: 'api/v1/carePlanTemplate' },
  PEOPLE: { ACTIVE_PEOPLE: 'api/v1/people/activePeopleForRange' },
  INVOICING: {
    XERO: {
      OAUTH_AUTHORIZE: 'api/v1/oauth/xero/auth',
      CREATE_INVOICES: 'api/v2/integrations/invoices/xero',
      GET_CONTACTS: 'api/v2/integrations/invoices/xeroContacts',
    },
  },

  getManagerApiRoot: () => serviceRoot('MANAGER'),
  getMobileApiRoot: () => serviceRoot('MOBILE'),

  // Getters, because another company code on the phone may lead to another service.
  get MANAGER_API_CLIENTS() {
    return `${serviceRoot('MANAGER')}/clients`
  },
  get MANAGER_API_RISK_TYPES() {
    return `${serviceRoot('MANAGER')}/risk-types`
  },
  get MANAGER_API_RISK_ASSESSMENT() {
    return `${serviceRoot('MANAGER')}/risk-types`
  },
  get MANAGER_API_INVOICE_TEMPLATES() {
    return `${serviceRoot('MANAGER')}/invoice-templates`
  },
  get MANAGER_API_GENERATE_INVOICE() {
    return `${serviceRoot('MANAGER')}/generate-invoice`
  },
  get MANAGER_API_DOWNLOAD_INVOICE() {
    return `${serviceRoot('MANAGER')}/invoices/download`
  },
  get MANAGER_API_ROOT_USERS_CSV() {
    return `${serviceRoot('MANAGER')}/users/csv`
  },
  get MANAGER_API_ROOT_CLIENTS_CSV() {
    return `${serviceRoot('MANAGER')}/clients/csv`
  },
} as const
