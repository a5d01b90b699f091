import type { AddressRecord } from '../address/AddressRecord'
import type { InterruptionRecord } from '../interruption/InterruptionRecord'
import type { MedicineRecord, MedicineSlot } from '../medicine/MedicineRecord'
import type { CustomValues, UserRecord } from '../user/UserRecord'

export type Gender = 'MALE' | 'FEMALE' | 'UNSPECIFIED'

export type AccommodationType =
  | 'SINGLE'
  | 'TWO_STOREY'
  | 'TERRACED'
  | 'TERRACED_TWO_STOREY'
  | 'APARTMENT'
  | 'FLAT'
  | 'SEMI_DETACHED'
  | 'BUNGALOW'
  | 'SHELTERED'
  | 'ASSISTED'
  | 'SENIOR'

export type AllowanceState = 'UNKNOWN' | 'NOT_APPLIED' | 'APPLIED' | 'GRANTED'

export type ContactType =
  | 'RELATIVE'
  | 'GUARDIAN'
  | 'CAREGIVER'
  | 'ADVOCATE'
  | 'DISTRICT_NURSE'
  | 'POWER_OF_ATTORNEY'
  | 'GP'
  | 'LIVING_WITH'
  | 'MULTIDISCIPLINARY_TEAM'
  | 'SOCIAL_WORKER'
  | 'HEALTH_CENTRE'
  | 'HOMECARE_CASE_MANAGER'
  | 'DISCHARGE_COORDINATOR'
  | 'OTHER'

/** A person around a client; with a user name and `enabled` one who can sign in. */
export interface ContactRecord extends UserRecord, Omit<AddressRecord, 'id'> {
  type: ContactType
  clientId: number
}

/** A note pinned to a client, for all who look after them. */
export interface CustomerNoteRecord {
  id: number | null
  clientId: number
  note: string
  createdAt: number
  createdBy: number | null
  createdFirstName: string
  createdLastName: string
  /** Null while the note is active. */
  dismissedBy: number | null
  dismissedAt: number | null
  dismissByFirstName: string | null
  dismissByLastName: string | null
  /** The writer, on the way to the back end. */
  nurseId?: number | null
}

export interface ClientServiceRecord {
  description: string
  clientService: { service: number }
}

export interface ConditionRecord {
  id: number | null
  name: string
  description: string
  targets: string
  /** "yyyy-mm-dd" */
  noticed: string | null
  closed: string | null
  services: { description: string; clientConditionService: { service: number } }[]
}

/** An injury, allergy, sensitivity, piece of equipment or aid. */
export interface NamedEntryRecord {
  id: number | null
  nameFI: string
  nameEN: string
  customEntry: boolean
}

export interface DiagnosisRecord {
  name: string
  description: string
  start: number | null
  end: number | null
}

export interface RiskRecord {
  name: string
  considerationInCare: string
  detailText: string
  detailText2: string
  level: number
  value: string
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
  /** Noon of the day. */
  dateOfBirth: number | null
  healthCareId: string
  ssnumber: string
  customId: string
  email: string
  phone: string
  phone2: string
  religion: string
  hasImage: boolean
  ravaIndex: number
  mmse: number
  additionalInfo: string
  otherSieves: string
  teamsForClient: number[]
  clientAddress: AddressRecord & { accessToHome: string }
  clientServiceInformation: {
    serviceStartDate: number | null
    /** The last moment of the last day. */
    serviceEndDate: number | null
    referral: string
    referralBy: string
    preferredCarerGender: Gender | 'BOTH'
    contributionByInformalCarers: string
    invoiceAddress: string
    serviceForm: { id: number; removed?: boolean } | null
    defaultVisitType: { id: number; removed?: boolean } | null
    defaultVisitTypeId: number | null
  }
  clientHealthInformation: {
    weight: number | null
    resuscitationProhibition: boolean
    rehabilitationPlan: string
    medicineDrugStore: string
    medicineRepetitionContact: string
    targets: string
    healthcareRegion: string
  }
  clientAccommodation: { type: AccommodationType | null; livingAlone: boolean; notes: string }
  clientPersonalInformation: {
    hobbies: string
    contacts: string
    groups: string
    interests: string
    workHistory: string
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
  /** One entry with the id -1 when they could not be loaded. */
  customerNotes: CustomerNoteRecord[]
  interruptions: InterruptionRecord[]
  medicines: MedicineRecord[]
  medicineLabels?: Partial<Record<MedicineSlot, string>>
  /** From the patient-record system, where there is one. */
  diagnosis?: DiagnosisRecord[]
  risks?: RiskRecord[]
  laboratoryData?: { results: LaboratoryResultRecord[] }
}
