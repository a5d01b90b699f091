import { runInAction } from 'mobx'
import { reqres } from '../common/events'
import { vl, type Vl } from '../common/vl'
import { CustomAddressCollection, EAddressCustomLocationModeCarer } from './address/CustomAddressCollection'
import {
  ClientWithAddressAndImportantCustomDataCollection,
  ClientWithAddressCollection,
  type ClientCollection,
} from './client/ClientCollection'
import { NotificationCollection } from './notification/Notification'
import { ServiceCollection } from './service/ServiceCollection'
import { MedicationAdministrationCodesCollection, MedicationFormCollection } from './settings/medicationCodes'
import { ProductCollection } from './settings/product/Product'
import { PublicHolidaysCollection } from './settings/PublicHolidays'
import type { HolidayRecord } from './settings/SettingsRecord'
import { UserSettingsCollection } from './settings/UserSetting'
import './settings/vlAppSettings'
import { TeamCollection } from './team/Team'
import { ComplianceCollection } from './user/ComplianceCollection'
import { NurseCollection } from './user/NurseCollection'
import {
  AdminCollection,
  ClientCoordinatorCollection,
  EnquiryAdminCollection,
  ManagerCollection,
  SuperAdminCollection,
} from './user/officeUsers'
import { UserCollection } from './user/User'

declare module '../common/events' {
  interface Requests {
    'app:recreateCollections': () => Vl
    'app:deleteCollections': () => Vl
  }
}

declare module '../common/vl' {
  /** The lists that all screens share; null while nobody is signed in. */
  interface Vl {
    userCollection: UserCollection | null
    clientCollection: ClientCollection | null
    medicationFormCollection: MedicationFormCollection | null
    medicationAdministrationCodesCollection: MedicationAdministrationCodesCollection | null
    nurseCollection: NurseCollection | null
    enquiryAdminCollection: EnquiryAdminCollection | null
    managerCollection: ManagerCollection | null
    adminCollection: AdminCollection | null
    superAdminCollection: SuperAdminCollection | null
    teamCollection: TeamCollection | null
    userSettingsCollection: UserSettingsCollection | null
    customVisitLocationCollection: CustomAddressCollection | null
    customCarerDayStartLocationCollection: CustomAddressCollection | null
    notificationCollection: NotificationCollection | null
    clientCoordinatorCollection: ClientCoordinatorCollection | null
    collectionsReady: boolean
  }
}

const lists = {
  userCollection: () => new UserCollection(),
  clientCollection: () =>
    vl.phoneApp ? new ClientWithAddressCollection() : new ClientWithAddressAndImportantCustomDataCollection(),
  medicationFormCollection: () => new MedicationFormCollection(),
  medicationAdministrationCodesCollection: () => new MedicationAdministrationCodesCollection(),
  nurseCollection: () => new NurseCollection(),
  enquiryAdminCollection: () => new EnquiryAdminCollection(),
  managerCollection: () => new ManagerCollection(),
  adminCollection: () => new AdminCollection(),
  superAdminCollection: () => new SuperAdminCollection(),
  teamCollection: () => new TeamCollection(),
  userSettingsCollection: () => new UserSettingsCollection(),
  compliancesCollection: () => new ComplianceCollection(),
  customVisitLocationCollection: () => new CustomAddressCollection(),
  customCarerDayStartLocationCollection: () =>
    new CustomAddressCollection({ mode: EAddressCustomLocationModeCarer }),
  serviceCollection: () => new ServiceCollection(),
  notificationCollection: () => new NotificationCollection(),
  holidayCollection: holidaysOfSignIn,
  clientCoordinatorCollection: () => new ClientCoordinatorCollection(),
  productCollection: () => new ProductCollection(),
} satisfies { [Name in keyof Vl]?: () => Vl[Name] }

/** Catalogues that stay after a sign-out. The next sign-in creates new ones. */
const staying = ['medicationFormCollection', 'medicationAdministrationCodesCollection', 'productCollection']

/** Starts with the holidays from the sign-in answer, which count until the list is fetched again. */
function holidaysOfSignIn() {
  const stored = localStorage.getItem('publicHolidays')
  const holidays = new PublicHolidaysCollection(stored ? (JSON.parse(stored) as HolidayRecord[]) : [])
  if (holidays.length) holidays.markFetched()
  return holidays
}

export function recreateCollections() {
  if (vl.userCollection) return vl
  const built = Object.entries(lists).map(([name, build]) => [name, build()] as const)
  runInAction(() => Object.assign(vl, Object.fromEntries(built), { collectionsReady: true }))
  return vl
}

export function deleteCollections() {
  const dropped = Object.keys(lists).filter((name) => !staying.includes(name))
  runInAction(() =>
    Object.assign(vl, Object.fromEntries(dropped.map((name) => [name, null])), { collectionsReady: false }),
  )
  return vl
}

reqres.setHandler('app:recreateCollections', recreateCollections)
reqres.setHandler('app:deleteCollections', deleteCollections)
