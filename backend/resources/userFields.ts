import type { Country } from '../../src/model/settings/SettingsRecord'
import {
  travelMethods,
  type CarerCertificationRecord,
  type UserRecord,
} from '../../src/model/user/UserRecord'
import {
  isFinnishPostalCode,
  isPersonalIdentityCode,
  tryValidateEmail,
  tryValidatePhonenumber,
  tryValidatePhonenumberAllowLocal,
} from '../../src/common/validators'
import { addressFrom, emptyAddress, namedAddressFrom } from '../address'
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
import { emptyUser, type StoredCarer } from '../people'
import { illegal } from '../refusal'
import { dayFrom, idFrom, idsFrom, midnightOf, noonOf } from '../wire'

export const phoneNumbers = asPart(emptyUser().phonenumbers, {
  phoneMobile: (value) => asText(value).trim(),
  phoneHome: asText,
  phoneWork: asText,
})

export const email = (value: unknown) => asText(value).trim()

/** What a request may change in any user. Only the back end sets the picture mark and the uuid. */
export const userReaders: Readers<UserRecord> = {
  username: (value) => asText(value).trim(),
  firstnames: asText,
  lastname: asText,
  phonenumbers: phoneNumbers,
  email,
  enabled: asFlag,
  personalID: asText,
  allowedTeams: (value) => (value === null ? null : idsFrom(value)),
  icecontact: (value, stored) =>
    value === null
      ? null
      : readFields(value, stored ?? { ICEPhone: '', ICEContact: '', ICERelationship: '' }, {
          ICEPhone: asText,
          ICEContact: asText,
          ICERelationship: asText,
        }),
  custom1: asCustomValues,
  id: kept,
  passwordValidity: kept,
  uuid: kept,
  hasImage: kept,
  role: kept,
  password: kept,
}

export const emptyCarer = (): StoredCarer => ({
  ...emptyUser(),
  homeAddress: emptyAddress(),
  startAddress: null,
  serviceInformation: { monthlyWorkMinutes: null, initialToilMinutes: null, workStartDate: null },
  dateOfBirth: null,
  travelMethod: 'UNSPECIFIED',
  employeeId: '',
  gender: 'UNSPECIFIED',
  certifications: [],
  specialties: [],
})

const named: CarerCertificationRecord['certification'] = { id: null, name: '' }

export function carerReaders(zone: string, nextId: (kind: string) => number): Readers<StoredCarer> {
  const certification = (entry: unknown): CarerCertificationRecord => {
    const held = readFields<CarerCertificationRecord>(
      entry,
      { id: null, date: null, expires: null, notes: '', files: [], certification: named },
      {
        id: asId,
        date: (value) => midnightOf(dayFrom(value, zone), zone),
        expires: (value) => midnightOf(dayFrom(value, zone), zone),
        notes: asText,
        files: idsFrom,
        certification: asPart(named, { id: asId, name: asText }),
      },
    )
    if (held.certification.id === null) throw illegal('A certification is missing')
    return { ...held, id: held.id ?? nextId('carerCertification') }
  }
  return {
    ...userReaders,
    homeAddress: addressFrom,
    startAddress: (value, stored) =>
      value === null
        ? null
        : namedAddressFrom(value, stored ?? { ...emptyAddress(), nameFI: '', nameEN: '' }),
    serviceInformation: asPart(emptyCarer().serviceInformation, {
      monthlyWorkMinutes: asNumber,
      initialToilMinutes: asNumber,
      workStartDate: (value) => noonOf(dayFrom(value, zone), zone),
    }),
    dateOfBirth: (value) => noonOf(dayFrom(value, zone), zone),
    travelMethod: asOptional(asOneOf(...travelMethods), 'UNSPECIFIED'),
    employeeId: asText,
    sendEmail: kept,
    sendSMS: kept,
    gender: asGender,
    certifications: asListOf(certification),
    specialties: asListOf((entry) => {
      const { id, name } = (entry ?? {}) as { id?: unknown; name?: unknown }
      if (!name) throw illegal('A specialty needs a name')
      return { id: idFrom(id) ?? nextId('specialty'), name: asText(name) }
    }),
  }
}

/** The same checks as in the app: a value that fails them would block a later save on the device. */
export function checkUser(user: UserRecord | StoredCarer, country: Country) {
  const { phoneMobile, phoneHome, phoneWork } = user.phonenumbers
  if (!user.username) throw illegal('The username is missing')
  if (!user.firstnames.trim() || !user.lastname.trim()) throw illegal('Both names are needed')
  if (!tryValidatePhonenumber(phoneMobile).isValid)
    throw illegal(`"${phoneMobile}" is no international phone number`)
  for (const phone of [phoneHome, phoneWork])
    if (!tryValidatePhonenumberAllowLocal(phone).isValid) throw illegal(`"${phone}" is no phone number`)
  if (!tryValidateEmail(user.email).isValid) throw illegal(`"${user.email}" is not an email address`)
  if (country !== 'FI') return
  if (user.personalID && !isPersonalIdentityCode(user.personalID)) throw illegal('The identity code is wrong')
  const postalCode = 'homeAddress' in user ? user.homeAddress.addressPostalCode : ''
  if (postalCode && !isFinnishPostalCode(postalCode)) throw illegal(`"${postalCode}" is no post code`)
}
