import {
  EUserRoleAdmin as admin,
  EUserRoleCarer as carer,
  EUserRoleClientCoordinator as coordinator,
  EUserRoleContact as contact,
  EUserRoleEnquiryAdmin as enquiryAdmin,
  EUserRoleManager as manager,
  EUserRoleSuperAdmin as superAdmin,
  EUserRoleSystemAdmin as systemAdmin,
} from '../common/constants'
import { parseQueryString } from '../common/navigation/patterns'
import {
  EPropertyMessageCenterEnabled,
  EPropertyMobileCanTakeVisits,
  EPropertyEnableClientAccessLog,
  EPropertyEnableVisitSummaryReport,
  EPropertyEnableProductReport,
} from '../common/propertyNames'
import type { NoProps, ScreenName, ScreenProps } from '../common/screenProps'
import { isOfficeRole, officeAccounts } from '../model/user/officeAccounts'

export const planningRoles = [manager, admin, superAdmin]
export const officeRoles = [...planningRoles, coordinator]

type Text = string | undefined

type Values = Text[]

/** A screen with its props. A screen without props needs no options. */
type Target = {
  [N in ScreenName]: NoProps extends ScreenProps[N]
    ? { screen: N; options?: undefined }
    : { screen: N; options: (values: Values) => ScreenProps[N] }
}[ScreenName]

/** The roles and conditions for a screen, and how it is shown. */
interface Terms {
  /** The roles that may see it. Without roles nothing is checked. */
  roles?: string[]
  /** A property of the organisation that must be on. */
  property?: string
  fullScreen?: boolean
  /** The screen saves in the background, and marks the signed-in user's record as dirty while a save has failed. */
  canFailToSave?: boolean
  /** The menu item that becomes active, and the key of the title. */
  menu?: [item: string, label?: string]
}

/** What a route opens. If some of it depends on the address or the role, `choose` returns the parts that differ. */
export type Route = Terms &
  Target & {
    patterns: string[]
    choose?: (
      values: Values,
      role: string | null,
    ) => Terms & (Target | { screen?: undefined; options?: undefined })
  }

const people: [string] = ['#menu_people']
const info: [string] = ['#loginInfo']
const reports: [string] = ['#menu_reports']

const lower = (text?: string) => text?.toLowerCase()

/** The session's word for an office role in an address. */
const levelOf = (role: Text) => (isOfficeRole(role) ? officeAccounts[role].userRole : undefined)

/** Names the captured values in order. An empty name skips a value. */
const named =
  <K extends string>(...names: K[]) =>
  (values: Values) =>
    Object.fromEntries(names.flatMap((name, place) => (name ? [[name, values[place]]] : []))) as Record<
      Exclude<K, ''>,
      Text
    >

/** For addresses that always contain the id. */
const byId = ([id]: Values) => ({ id: id! })

const nursePage =
  (view: string) =>
  ([id]: Values) => ({ id: id!, view, queryParams: undefined })

/** The client's page has many props, and each address sets only some of them. */
const client = (
  id: Text,
  view: Text,
  part: Partial<ScreenProps['clientPage']> = {},
): ScreenProps['clientPage'] => ({
  id: id!,
  view: view!,
  visitId: undefined,
  startDate: undefined,
  endDate: undefined,
  serviceId: undefined,
  queryParams: undefined,
  ...part,
})

/** A client's page. Carers have their own, on the phone and in a browser; everybody else gets the office's. */
const clientPage = (patterns: string[], hasVisit = false): Route => ({
  patterns,
  roles: [contact, carer, ...officeRoles],
  screen: 'clientPage',
  options: ([id, visitId]) => client(id, 'feed', hasVisit ? { visitId } : {}),
  fullScreen: true,
  menu: people,
  choose: (_values, role) =>
    role === carer
      ? { screen: 'clientPageMobile', options: byId, fullScreen: false, menu: ['#menu_home', 'visits'] }
      : {},
})

const report = (patterns: string[], target: Target, more: Terms = {}): Route => ({
  patterns,
  roles: officeRoles,
  menu: reports,
  ...target,
  ...more,
})

/** All addresses for signed-in users except the home screen. The first match counts. */
export const routes: Route[] = [
  {
    patterns: ['visits/create', 'visits/create/:date'],
    roles: [carer],
    screen: 'visitCreate',
    options: named('defaultDate'),
    menu: ['#menu_home', 'visitCreate'],
  },
  {
    patterns: ['visits(?*queryString)'],
    roles: planningRoles,
    screen: 'planning',
    options: ([query]) => ({ queryParams: parseQueryString(query) }),
    fullScreen: true,
    canFailToSave: true,
    menu: ['#menu_visits', 'visits'],
  },
  {
    patterns: ['visit/:id'],
    roles: [carer],
    screen: 'visitProcess',
    options: byId,
    menu: ['#menu_home', 'visitProcess'],
  },
  {
    patterns: ['visit/additionalcarer/:id'],
    roles: [carer],
    screen: 'visitProcessAdditionalCarer',
    options: byId,
    menu: ['#menu_home', 'visitProcess'],
  },
  {
    patterns: ['visitroster/:date', 'visitroster/:date/:teamId', 'visitroster/:date/:teamId/:carerId'],
    roles: planningRoles,
    screen: 'visitRoster',
    options: ([date, teamId, nurseId]) => ({ date: Number.parseInt(date!, 10), teamId, nurseId }),
  },
  {
    patterns: ['events/create', 'events/create/:date'],
    roles: [carer],
    screen: 'eventCreate',
    options: named('defaultDate'),
    menu: ['#menu_home', 'eventCreate'],
  },
  {
    patterns: ['people/teams', 'people/teams/:id'],
    roles: officeRoles,
    screen: 'teamEdit',
    menu: ['#peopleMenu'],
  },
  {
    patterns: ['people', 'people/:activeTab'],
    screen: 'people',
    roles: officeRoles,
    options: ([activeTab = 'clients']) => ({ activeTab }),
    menu: people,
    choose: ([activeTab]) => (activeTab === 'users' ? { roles: [admin, superAdmin] } : {}),
  },
  {
    patterns: ['people/clients/add', 'clients/add'],
    roles: officeRoles,
    screen: 'clientEdit',
    options: named('id', 'currentTab'),
    menu: people,
  },
  clientPage(['people/clients/:id', 'people/clients/:id/visit/:visitId', 'clients/:id'], true),
  clientPage(['people/clients/:id/mobile/:activeView']),
  {
    patterns: ['people/clients/:id/feed'],
    roles: officeRoles,
    screen: 'clientPage',
    options: ([id]) => client(id, 'feed'),
    fullScreen: true,
    menu: people,
  },
  {
    patterns: ['people/clients/:id/services/:startDate/:endDate/:serviceId'],
    roles: officeRoles,
    screen: 'clientPage',
    options: ([id, startDate, endDate, serviceId]) =>
      client(id, 'services', { startDate, endDate, serviceId }),
    fullScreen: true,
    menu: people,
  },
  {
    patterns: ['people/clients/:id/view', 'people/clients/:id/view/:activeTab', 'clients/:id/view'],
    roles: officeRoles,
    screen: 'clientEdit',
    options: ([id, tab = 'general']) => ({ id, currentTab: lower(tab) }),
    menu: people,
  },
  {
    patterns: ['people/clients/:id/:activeTab(?*queryString)'],
    roles: officeRoles,
    screen: 'clientPage',
    options: ([id, view, query]) => client(id, view, { queryParams: parseQueryString(query) }),
    fullScreen: true,
    menu: people,
    choose: ([, tab]) => (tab === 'calendar' ? { roles: [...officeRoles, contact] } : {}),
  },
  {
    patterns: ['print/careplan/:id', 'print/careplan/:id/:autoPrint'],
    roles: [...officeRoles, contact],
    screen: 'careplanPrint',
    options: ([carePlanId, autoPrint = 'true']) => ({
      carePlanId: carePlanId!,
      autoPrint: autoPrint === 'true',
    }),
  },
  {
    patterns: [
      'people/carers/add',
      'people/carers/add/general',
      'people/carers/add/certifications',
      'nurses/add',
    ],
    roles: officeRoles,
    screen: 'nurseEdit',
    options: named('id', 'currentTab'),
    menu: people,
  },
  {
    patterns: ['people/carers/:id', 'people/carers/:id/feed'],
    roles: officeRoles,
    screen: 'nursePage',
    options: nursePage('feed'),
    menu: people,
  },
  {
    patterns: ['people/carers/:id/view', 'people/carers/:id/view/:activeTab', 'nurses/:id'],
    roles: officeRoles,
    screen: 'nurseEdit',
    options: ([id, tab = 'general']) => ({ id, currentTab: lower(tab) }),
    menu: people,
  },
  {
    patterns: ['people/carers/:id/schedule', 'nurses/:id/schedule'],
    roles: officeRoles,
    screen: 'nursePage',
    options: nursePage('schedule'),
    menu: people,
  },
  {
    patterns: ['people/carers/:id/calendar(?*queryString)'],
    roles: officeRoles,
    screen: 'nursePage',
    options: ([id, query]) => ({ id: id!, view: 'calendar', queryParams: parseQueryString(query) }),
    menu: people,
  },
  {
    patterns: ['people/carers/:id/increment'],
    roles: officeRoles,
    screen: 'nursePage',
    options: nursePage('increment'),
    menu: people,
  },
  {
    patterns: ['people/users/add/:userLevel', 'users/add'],
    roles: [...officeRoles, systemAdmin],
    screen: 'userEdit',
    options: ([level = 'manager']) => ({ id: undefined, userLevel: levelOf(level) ?? enquiryAdmin }),
    menu: people,
  },
  {
    patterns: ['people/users/:userLevel/:id', 'users/:id'],
    roles: [...officeRoles, systemAdmin, contact],
    screen: 'userEdit',
    options: ([level, id]) =>
      id === undefined ? { userLevel: undefined, id: level } : { userLevel: levelOf(level), id },
    menu: people,
    choose: ([first, second], role) =>
      role === contact ? { screen: 'contactProfile', options: () => ({ id: (second ?? first)! }) } : {},
  },
  {
    patterns: ['compose'],
    roles: [carer, ...officeRoles],
    property: EPropertyMessageCenterEnabled,
    screen: 'compose',
    menu: ['#compose', 'compose'],
  },
  {
    patterns: ['services'],
    roles: [...officeRoles, systemAdmin],
    screen: 'services',
    menu: info,
  },
  {
    patterns: ['services/add', 'services/:id'],
    roles: [...officeRoles, systemAdmin],
    screen: 'serviceEdit',
    options: named('id'),
    menu: info,
  },
  { patterns: ['systemsettings'], roles: [superAdmin], screen: 'systemSettings', menu: info },
  { patterns: ['accountsettings'], roles: [superAdmin], screen: 'accountSettings', menu: info },
  {
    patterns: ['settings', 'settings/:currentTab'],
    roles: officeRoles,
    screen: 'settings',
    options: ([tab]) => ({ currentTab: lower(tab) }),
    fullScreen: true,
    menu: info,
  },
  { patterns: ['optimize'], roles: officeRoles, screen: 'optimize', menu: ['#menu_home'] },
  { patterns: ['profile'], roles: [carer], screen: 'profile', menu: ['#profile', 'profile'] },
  {
    patterns: ['weeklyCalendar(?*queryString)'],
    roles: [carer],
    screen: 'weeklyCalendar',
    options: ([query]) => ({ queryParams: parseQueryString(query) }),
    menu: ['#weeklyCalendar', 'weeklyCalendar'],
  },
  {
    patterns: ['otherCarersVisits'],
    roles: [carer],
    property: EPropertyMobileCanTakeVisits,
    screen: 'otherCarersVisits',
    menu: ['#otherCarersVisits', 'other carers visits'],
  },
  {
    patterns: ['emergencyMsg'],
    roles: [carer],
    screen: 'emergencyMessage',
    menu: ['#emergencyMsg', 'emergency message'],
  },
  {
    patterns: ['messages', 'messages/:activeTab'],
    roles: [carer, ...officeRoles],
    property: EPropertyMessageCenterEnabled,
    screen: 'messages',
    options: ([activeTab = 'inbox']) => ({ activeTab }),
    menu: ['#messages', 'messages'],
  },
  { patterns: ['map/visit/:id'], roles: officeRoles, screen: 'visitMap', options: byId },
  report(['reports'], { screen: 'reports' }),
  report(
    [
      'reports/client',
      'reports/client/:startDate/:endDate/:team/:client/:invoiceContact/:reportType/:status',
      'reports/monthly/client',
      'reports/monthly/client/:startDate/:endDate/:team/:client/:invoiceContact/:reportType',
    ],
    {
      screen: 'monthlyReport',
      options: (values) => ({
        ...named(
          'startDate',
          'endDate',
          'teamId',
          'personId',
          'invoiceContact',
          'reportType',
          'visitStatus',
        )(values),
        mode: 'client',
      }),
    },
  ),
  report(['reports/compliances', 'reports/compliances/:teamId/:carerId'], {
    screen: 'compliancesReport',
    options: named('teamId', 'carerId'),
  }),
  report(
    [
      'reports/nurse',
      'reports/nurse/:startDate/:endDate/:team/:carer/:status',
      'reports/monthly/nurse',
      'reports/monthly/nurse/:startDate/:endDate/:team/:carer',
    ],
    {
      screen: 'monthlyReport',
      options: (values) => ({
        ...named('startDate', 'endDate', 'teamId', 'personId', 'visitStatus')(values),
        invoiceContact: undefined,
        reportType: undefined,
        mode: 'carer',
      }),
    },
  ),
  report(['reports/clientabsences', 'reports/clientabsences/:startDate/:endDate'], {
    screen: 'absencesReport',
    options: (values) => ({
      ...named('startDate', 'endDate')(values),
      mode: 'client',
    }),
  }),
  report(['reports/nurseabsences', 'reports/nurseabsences/:startDate/:endDate'], {
    screen: 'absencesReport',
    options: (values) => ({
      ...named('startDate', 'endDate')(values),
      mode: 'carer',
    }),
  }),
  report(['reports/clientdiarynotes', 'reports/clientdiarynotes/:startDate/:endDate/:client/:team'], {
    screen: 'diaryReport',
    options: named('startDate', 'endDate', 'clientId'),
  }),
  report(
    ['reports/clientaccesslog', 'reports/clientaccesslog/:cliendId/:startDate/:endDate'],
    { screen: 'auditReport', options: named('clientId', 'startDate', 'endDate') },
    { roles: [admin, superAdmin], property: EPropertyEnableClientAccessLog },
  ),
  report(['reports/workshifts', 'reports/workshifts/:carerId/:startDate/:endDate'], {
    screen: 'workShiftReport',
    options: named('carerId', 'startDate', 'endDate'),
  }),
  report(
    [
      'reports/clientvisitsummary',
      'reports/clientvisitsummary/:client/:team/:startDate/:endDate/:invoiceContact/:visitType',
    ],
    {
      screen: 'visitSummaryReport',
      options: named('personId', '', 'startDate', 'endDate', 'invoiceContact', 'visitType'),
    },
    { property: EPropertyEnableVisitSummaryReport },
  ),
  report(
    ['reports/product', 'reports/product/:client/:team/:startDate/:endDate/:invoiceContact/:visitType'],
    {
      screen: 'productReport',
      options: (values) => ({
        ...named('personId', '', 'startDate', 'endDate', 'invoiceContact', 'product')(values),
        mode: 'client',
      }),
    },
    { property: EPropertyEnableProductReport },
  ),
  report(
    [
      'reports/nurseproduct',
      'reports/nurseproduct/:carer/:team/:startDate/:endDate/:invoiceContact/:visitType',
    ],
    {
      screen: 'productReport',
      options: (values) => ({
        ...named('personId', '', 'startDate', 'endDate', 'invoiceContact', 'product')(values),
        mode: 'carer',
      }),
    },
  ),
  report(
    ['reports/visitreportbuilder(?*queryString)'],
    { screen: 'visitReportBuilder', options: ([query]) => ({ queryParams: parseQueryString(query) }) },
    { fullScreen: true },
  ),
  report(['reports/nursevisitsummary', 'reports/nursevisitsummary/:carer/:team/:startDate/:endDate/:hours'], {
    screen: 'nurseVisitSummaryReport',
    options: named('personId', '', 'startDate', 'endDate', 'hours'),
  }),
  { patterns: ['interfaces'], roles: officeRoles, screen: 'import', menu: info },
  { patterns: ['interfaces/export'], roles: officeRoles, screen: 'export', menu: info },
  { patterns: ['interfaces/export/velho'], roles: officeRoles, screen: 'velhoExport', menu: info },
  {
    patterns: ['bedmonitor'],
    roles: [carer, ...officeRoles],
    screen: 'bedMonitor',
    menu: ['#menu_home', 'bedmonitor'],
  },
  {
    patterns: ['visits/:date', 'visits/:date/:team'],
    roles: planningRoles,
    screen: 'planning',
    options: ([date, team]) => ({ queryParams: { date, team } }),
    fullScreen: true,
    canFailToSave: true,
    menu: ['#menu_visits', 'visits'],
  },
]
