import type { NamedAddressRecord } from '../src/model/address/AddressRecord'
import type { ServiceRecord } from '../src/model/service/ServiceRecord'
import type {
  HolidayRecord,
  MedicationFormRecord,
  ReasonCodeRecord,
  VisitTypeRecord,
} from '../src/model/settings/SettingsRecord'
import type { TeamRecord } from '../src/model/team/TeamRecord'
import type { CertificationRecord } from '../src/model/user/UserRecord'
import type { Store } from './store'

/** Removed entries are only marked as such: old records still refer to them. */
export type Kept<T> = T & { id: number; removed?: boolean }

export const visitTypeTable = (store: Store) => store.table<Kept<VisitTypeRecord>>('visitTypes')
export const certificationTable = (store: Store) => store.table<Kept<CertificationRecord>>('certifications')
export const holidayTable = (store: Store) =>
  store.table<Kept<HolidayRecord>>('holidays', { country: (holiday) => holiday.country })
/** The years whose public holidays have been added. The organisation may have changed them since. */
export const holidayYearTable = (store: Store) =>
  store.table<{ id: number; country: string; year: number }>('holiday_years', {
    country: (filled) => filled.country,
  })
export const visitPlaceTable = (store: Store) => store.table<Kept<NamedAddressRecord>>('visitPlaces')
export const dayStartPlaceTable = (store: Store) => store.table<Kept<NamedAddressRecord>>('dayStartPlaces')
export const medicationFormTable = (store: Store) =>
  store.table<Kept<MedicationFormRecord>>('medicationForms')
export const reasonCodeTable = (store: Store) => store.table<Kept<ReasonCodeRecord>>('reasonCodes')
export const serviceTable = (store: Store) => store.table<Kept<ServiceRecord>>('services')
export const teamTable = (store: Store) =>
  store.table<Omit<TeamRecord, 'clientsForTeam' | 'usersInTeam'> & { id: number }>('teams')
