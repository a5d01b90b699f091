import type { AddressRecord } from '../address/AddressRecord'
import type { InterruptionRecord } from '../interruption/InterruptionRecord'
import type { MedicineRecord, MedicineSlot } from '../medicine/MedicineRecord'
import type { CustomValues, Gender, UserRecord } from '../user/UserRecord'

export const accommodationTypes = [
  'SINGLE',
  'TWO_STOREY',
  'TERRACED',
  'TERRACED_TWO_STOREY',
  'APARTMENT',
  'FLAT',
  'SEMI_DETACHED',
  'BUNGALOW',
  'SHELTERED',
  'ASSISTED',
  'SENIOR',
] as const
type AccommodationType = (typeof accommodationTypes)[number]

export const allowanceStates = ['UNKNOWN', 'NOT_APPLIED', 'APPLIED', 'GRANTED'] as const
type AllowanceState = (typeof allowanceStates)[number]

export const contactTypes = [
  'RELATIVE',
  'GUARDIAN',
  'CAREGIVER',
  'ADVOCATE',
  'DISTRICT_NURSE',
  'POWER_OF_ATTORNEY',
  'GP',
  'LIVING_WITH',
  'MULTIDISCIPLINARY_TEAM',
  'SOCIAL_WORKER',
  'HEALTH_CENTRE',
  'HOMECARE_CASE_MANAGER',
  'DISCHARGE_COORDINATOR',
  'OTHER',
] as const
type ContactType = (typeof contactTypes)[number]

/** A contact of a client. With a username and `enabled` they can sign in. */
export interface ContactRecord extends UserRecord, Omit<AddressRecord, 'id'> {
  type: ContactType
  clientId: number
}

/** A note pinned to a client, for everybody who looks after them. */
export interface CustomerNoteRecord {
  id: number | null
  clientId: number
  note: string
  /** ISO text in a note that is sent to the back end. */
  createdAt: number | string | null
  createdBy: number | null
  createdFirstName: string | null
  createdLastName: string | null
  /** Null while the note is active. */
  dismissedBy: number | null
  dismissedAt: number | null
  dismissByFirstName: string | null
  dismissByLastName: string | null
  /** The user who wrote or dismissed the note. Only sent to the back end. */
  nurseId?: number | null
}

export interface ClientServiceRecord {
  /** The instructions for this service to this client. */
  description: string | null
  clientService: { service: number | null }
}

export interface ConditionServiceRecord {
  description: string | null
  clientConditionService: { service: number | null }
}

export interface ConditionRecord {
  id: number | null
  name: string | null
  description: string | null
  targets: string | null
  /** "yyyy-mm-dd" */
  noticed: string | null
  closed: string | null
  services: ConditionServiceRecord[]
}

/** An injury, allergy, sensitivity, piece of equipment or aid. */
export interface NamedEntryRecord {
  id: number | null
  nameFI: string | null
  nameEN: string | null
  customEntry: boolean
}

export interface DiagnosisRecord {
  name: string
  description: string | null
  start: number | null
  end: number | null
}

export interface RiskRecord {
  name: string | null
  considerationInCare: string | null
  detailText: string | null
  detailText2: string | null
  level: number | null
  value: string | null
}

export interface LaboratoryResultRecord {
  resultDate: number
  code: string
  value: string
  unit: string
  referenceValue: string
}

export interface ServiceDescriptionRecord {
  id?: number
  clientId: number
  serviceId: number
  description: string
}

export interface ClientRecord {
  id: number | null
  firstnames: string
  lastname: string
  gender: Gender
  /** Noon on that day. */
  dateOfBirth: number | null
  healthCareId: string
  ssnumber: string
  customId: string | null
  email: string
  phone: string
  phone2: string
  religion: string | null
  hasImage: boolean
  ravaIndex: number
  mmse: number
  additionalInfo: string | null
  otherSieves: string | null
  teamsForClient: number[]
  clientAddress: AddressRecord & { accessToHome: string | null }
  clientServiceInformation: {
    serviceStartDate: number | null
    /** The last moment of the last day. */
    serviceEndDate: number | null
    referral: string
    referralBy: string | null
    preferredCarerGender: Gender | 'BOTH' | null
    contributionByInformalCarers: string | null
    invoiceAddress: string | null
    serviceForm: { id: number; removed?: boolean } | null
    defaultVisitType: { id: number; removed?: boolean } | null
    defaultVisitTypeId?: number | null
  }
  clientHealthInformation: {
    weight: number | null
    resuscitationProhibition: boolean
    rehabilitationPlan: string | null
    medicineDrugStore: string | null
    medicineRepetitionContact: string | null
    targets: string | null
    healthcareRegion: string
  }
  clientAccommodation: { type: AccommodationType | null; livingAlone: boolean; notes: string | null }
  clientPersonalInformation: {
    hobbies: string
    contacts: string | null
    groups: string | null
    interests: string | null
    workHistory: string | null
  }
  clientAllowance: {
    pensionerCareAllowance: AllowanceState
    pensionerHousingAllowance: AllowanceState
    generalHousingAllowance: AllowanceState
    travelExpense: AllowanceState
  }
  services: ClientServiceRecord[]
  healthServices: ClientServiceRecord[]
  conditions: ConditionRecord[]
  injuries: NamedEntryRecord[]
  allergies: NamedEntryRecord[]
  sensitivities: NamedEntryRecord[]
  equipments: NamedEntryRecord[]
  helptools: NamedEntryRecord[]
  contacts: ContactRecord[]
  /** Preferred carers, the most preferred first. */
  nurses: number[]
  unwantedNurses: number[]
  custom1: CustomValues
  /** Holds one entry with the id -1 if the notes could not be loaded. */
  customerNotes: CustomerNoteRecord[]
  interruptions: InterruptionRecord[]
  medicines: MedicineRecord[]
  medicineLabels?: Partial<Record<MedicineSlot, string>>
  /** From the patient-record system, if there is one. */
  diagnosis?: DiagnosisRecord[] | null
  risks?: RiskRecord[] | RiskRecord | null
  laboratoryData?: { results: LaboratoryResultRecord[] }
  /** Only on the phone: when it last fetched this client, or first stored it. */
  vl_lastFetchTime?: number
}
