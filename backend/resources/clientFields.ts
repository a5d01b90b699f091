import { now } from '../../src/common/clock'
import { TIME_DAY } from '../../src/common/constants'
import { genders } from '../../src/model/user/UserRecord'
import {
  accommodationTypes,
  allowanceStates,
  type ClientRecord,
  type ConditionRecord,
  type NamedEntryRecord,
} from '../../src/model/client/ClientRecord'
import type { Country, SettingsRecord } from '../../src/model/settings/SettingsRecord'
import {
  isFinnishPostalCode,
  isPersonalIdentityCode,
  tryValidateEmail,
  tryValidatePhonenumberAllowLocal,
} from '../../src/common/validators'
import { addressReaders } from '../address'
import { emptyClient, type StoredClient } from '../clients'
import {
  asCustomValues,
  asFlag,
  asGender,
  asId,
  asListOf,
  asNumber,
  asOneOf,
  asOptional,
  asPart,
  asText,
  kept,
  readFields,
  type Readers,
} from '../fields'
import { illegal } from '../refusal'
import { dayFrom, endOf, idFrom, idsFrom, midnightOf, noonOf } from '../wire'

const empty = emptyClient()

/**
 * Gives new entries of a list an id that no entry of the list has ever had. Otherwise a page that still shows a removed
 * entry would take the new one for it.
 */
function withIds<T extends { id: number | null }>(list: T[], stored: T[]) {
  let last = Math.max(now(), ...[...list, ...stored].map(({ id }) => id ?? 0))
  return list.map((entry) => ({ ...entry, id: entry.id ?? ++last }))
}

const asNamedEntries = (value: unknown, stored: NamedEntryRecord[]) =>
  withIds(
    asListOf((entry) =>
      readFields<NamedEntryRecord>(
        entry,
        { id: null, nameFI: '', nameEN: '', customEntry: true },
        {
          id: asId,
          nameFI: asText,
          nameEN: asText,
          customEntry: asFlag,
        },
      ),
    )(value),
    stored,
  )

/** Services agreed for a client or for one of their conditions, each listed once. */
const asServices =
  <Key extends string>(key: Key) =>
  (value: unknown) => {
    type Entry = { description: string } & Record<Key, { service: number }>
    const entries = new Map<number, Entry>()
    for (const entry of asListOf((one) => one as Partial<Entry> | null)(value)) {
      const service = idFrom(entry?.[key]?.service)
      if (service !== null)
        entries.set(service, { description: asText(entry!.description), [key]: { service } } as Entry)
    }
    return [...entries.values()]
  }

/** "yyyy-mm-dd" */
function asDate(value: unknown) {
  const day = dayFrom(value, 'UTC')
  return day === null ? null : new Date(day * TIME_DAY).toISOString().slice(0, 10)
}

const asConditions = (value: unknown, stored: ConditionRecord[]) =>
  withIds(
    asListOf((entry) =>
      readFields<ConditionRecord>(
        entry,
        { id: null, name: '', description: '', targets: '', noticed: null, closed: null, services: [] },
        {
          id: asId,
          name: asText,
          description: asText,
          targets: asText,
          noticed: asDate,
          closed: asDate,
          services: asServices('clientConditionService'),
        },
      ),
    )(value),
    stored,
  )

const asReference = (value: unknown) => {
  const id = idFrom((value as { id?: unknown } | null)?.id)
  return id === null ? null : { id }
}

const asAllowance = asOptional(asOneOf(...allowanceStates), 'UNKNOWN' as const)

const readers = (zone: string): Readers<StoredClient> => ({
  firstnames: asText,
  lastname: asText,
  gender: asGender,
  dateOfBirth: (value) => noonOf(dayFrom(value, zone), zone),
  healthCareId: asText,
  ssnumber: asText,
  customId: asText,
  email: asText,
  phone: asText,
  phone2: asText,
  religion: asText,
  ravaIndex: (value) => asNumber(value) ?? 0,
  mmse: (value) => asNumber(value) ?? 0,
  additionalInfo: asText,
  otherSieves: asText,
  clientAddress: asPart(empty.clientAddress, { ...addressReaders, id: kept, accessToHome: asText }),
  clientServiceInformation: asPart(empty.clientServiceInformation, {
    serviceStartDate: (value) => midnightOf(dayFrom(value, zone), zone),
    serviceEndDate: (value) => endOf(dayFrom(value, zone), zone),
    referral: asText,
    referralBy: asText,
    preferredCarerGender: asOptional(asOneOf(...genders, 'BOTH'), 'BOTH'),
    contributionByInformalCarers: asText,
    invoiceAddress: asText,
    serviceForm: asReference,
    defaultVisitType: asReference,
    defaultVisitTypeId: asId,
  }),
  clientHealthInformation: asPart(empty.clientHealthInformation, {
    weight: asNumber,
    resuscitationProhibition: asFlag,
    rehabilitationPlan: asText,
    medicineDrugStore: asText,
    medicineRepetitionContact: asText,
    targets: asText,
    healthcareRegion: asText,
  }),
  clientAccommodation: asPart(empty.clientAccommodation, {
    type: asOptional(asOneOf(...accommodationTypes), null),
    livingAlone: asFlag,
    notes: asText,
  }),
  clientPersonalInformation: asPart(empty.clientPersonalInformation, {
    hobbies: asText,
    contacts: asText,
    groups: asText,
    interests: asText,
    workHistory: asText,
  }),
  clientAllowance: asPart(empty.clientAllowance, {
    pensionerCareAllowance: asAllowance,
    pensionerHousingAllowance: asAllowance,
    generalHousingAllowance: asAllowance,
    travelExpense: asAllowance,
  }),
  services: asServices('clientService'),
  healthServices: asServices('clientService'),
  conditions: asConditions,
  injuries: asNamedEntries,
  allergies: asNamedEntries,
  sensitivities: asNamedEntries,
  equipments: asNamedEntries,
  helptools: asNamedEntries,
  nurses: idsFrom,
  unwantedNurses: idsFrom,
  custom1: asCustomValues,
  id: kept,
  hasImage: kept,
  medicineLabels: kept,
  diagnosis: kept,
  risks: kept,
  laboratoryData: kept,
  vl_lastFetchTime: kept,
})

/** The default visit type is in two fields; the one that was changed counts. */
function alignVisitType(information: ClientRecord['clientServiceInformation'], stored: typeof information) {
  const { defaultVisitType, defaultVisitTypeId } = information
  const changed =
    defaultVisitTypeId === stored.defaultVisitTypeId ? (defaultVisitType?.id ?? null) : defaultVisitTypeId
  return {
    ...information,
    defaultVisitTypeId: changed,
    defaultVisitType: changed === null ? null : { id: changed },
  }
}

/** The app's own checks: a value that fails them would block a later save on the device. */
function checkClient(client: Omit<StoredClient, 'id'>, country: Country) {
  if (!client.firstnames.trim() || !client.lastname.trim()) throw illegal('A client needs both names')
  if (!tryValidateEmail(client.email).isValid) throw illegal(`"${client.email}" is not an email address`)
  for (const phone of [client.phone, client.phone2])
    if (!tryValidatePhonenumberAllowLocal(phone).isValid) throw illegal(`"${phone}" is no phone number`)
  const { serviceStartDate, serviceEndDate } = client.clientServiceInformation
  if (serviceStartDate && serviceEndDate && serviceEndDate < serviceStartDate)
    throw illegal('The service ends before it starts')
  if (country !== 'FI') return
  const { addressPostalCode } = client.clientAddress
  if (client.healthCareId && !isPersonalIdentityCode(client.healthCareId))
    throw illegal('The identity code is wrong')
  if (addressPostalCode && !isFinnishPostalCode(addressPostalCode))
    throw illegal(`"${addressPostalCode}" is no post code`)
}

/** Reads a client's record from a request over the stored one. */
export function readClient<T extends Omit<StoredClient, 'id'>>(
  body: unknown,
  stored: T,
  { timezone, country }: Pick<SettingsRecord, 'timezone' | 'country'>,
): T {
  const read = readFields(body, stored as unknown as StoredClient, readers(timezone)) as unknown as T
  const information = alignVisitType(read.clientServiceInformation, stored.clientServiceInformation)
  const client = { ...read, clientServiceInformation: information }
  checkClient(client, country)
  return client
}
