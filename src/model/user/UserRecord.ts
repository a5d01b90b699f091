import type { AddressRecord, NamedAddressRecord } from '../address/AddressRecord'
import type { InterruptionRecord } from '../interruption/InterruptionRecord'

export const genders = ['MALE', 'FEMALE', 'UNSPECIFIED'] as const
export type Gender = (typeof genders)[number]

export interface PhoneNumbers {
  phoneMobile: string
  phoneHome: string | null
  phoneWork: string | null
}

/** The value of one of the organisation's custom fields. Its labels are in the settings. */
export interface CustomValue {
  key: string
  c1: string | null
  c2: string | null
  c3: string | null
  t1: string | null
}

export type CustomValues = Record<string, CustomValue>

interface EmergencyContact {
  ICEPhone: string
  ICEContact: string | null
  ICERelationship: string | null
}

export type AccountRole =
  | 'superAdmin'
  | 'admin'
  | 'manager'
  | 'clientcoordinator'
  | 'enquiryAdmin'
  | 'systemAdmin'
  | 'carer'
  | 'contact'

export interface UserRecord {
  id: number | null
  username: string
  firstnames: string
  lastname: string
  phonenumbers: PhoneNumbers
  email: string | null
  /** False: the user is archived and can't sign in. */
  enabled: boolean
  personalID: string | null
  /** Null: not limited to teams. */
  allowedTeams: number[] | null
  passwordValidity: number | null
  /** Never changes. The change log identifies authors by it. */
  uuid: string | null
  hasImage: boolean
  icecontact: EmergencyContact | null
  custom1: CustomValues
  /** Only in the list of all accounts. */
  role?: AccountRole
  /** Only sent to the back end. */
  password?: string | null
}

export interface CertificationRecord {
  id: number | null
  name: string | null
  isDeleted: boolean
}

/** A certification that a carer holds. */
export interface CarerCertificationRecord {
  id: number | null
  date: number | null
  expires: number | null
  notes: string | null
  files: number[]
  certification: { id: number | null; name: string | null }
}

export interface SpecialityRecord {
  id: number
  name: string
}

export const travelMethods = ['UNSPECIFIED', 'CAR', 'BICYCLE', 'WALKING'] as const
export type TravelMethod = (typeof travelMethods)[number]

export interface CarerRecord extends UserRecord {
  homeAddress: AddressRecord
  startAddress: NamedAddressRecord | null
  serviceInformation: {
    monthlyWorkMinutes: number | null
    initialToilMinutes: number | null
    workStartDate: number | null
  }
  dateOfBirth: number | null
  teamsForNurse: number[]
  travelMethod: TravelMethod
  employeeId: string | null
  gender: Gender
  certifications: CarerCertificationRecord[]
  specialties: SpecialityRecord[]
  interruptions: InterruptionRecord[]
  /** Only sent to the back end: how to send the new PIN to the carer. */
  sendEmail?: boolean
  sendSMS?: boolean
}
