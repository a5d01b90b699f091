import type { ClientRecord, CustomerNoteRecord } from '../src/model/client/ClientRecord'
import type { InterruptionRecord } from '../src/model/interruption/InterruptionRecord'
import type { MedicineRecord } from '../src/model/medicine/MedicineRecord'
import { emptyAddress } from './address'
import type { Organisation } from './organisation'
import type { People } from './people'
import { forbidden, unknown } from './refusal'
import { visitTypeTable } from './catalogueTables'
import { staff } from './roles'
import type { Person } from './session'
import type { Store, Table } from './store'
import type { TeamMembers } from './teamMembers'

/** A client as stored. Data from other records is added on reading. */
export type StoredClient = Omit<
  ClientRecord,
  'id' | 'teamsForClient' | 'contacts' | 'customerNotes' | 'interruptions' | 'medicines'
> & { id: number }

/** `senderId`: the signed-in person who sent it for the writer. */
export type StoredNote = CustomerNoteRecord & { id: number; senderId?: number }

/** A deleted medicine stays, for the record of what was given. */
export type StoredMedicine = MedicineRecord & { id: number; deletedAt?: number }

export const emptyClient = (): Omit<StoredClient, 'id'> => ({
  firstnames: '',
  lastname: '',
  gender: 'UNSPECIFIED',
  dateOfBirth: null,
  healthCareId: '',
  ssnumber: '',
  customId: '',
  email: '',
  phone: '',
  phone2: '',
  religion: '',
  hasImage: false,
  ravaIndex: 0,
  mmse: 0,
  additionalInfo: '',
  otherSieves: '',
  clientAddress: { ...emptyAddress(), accessToHome: '' },
  clientServiceInformation: {
    serviceStartDate: null,
    serviceEndDate: null,
    referral: '',
    referralBy: '',
    preferredCarerGender: 'BOTH',
    contributionByInformalCarers: '',
    invoiceAddress: '',
    serviceForm: null,
    defaultVisitType: null,
    defaultVisitTypeId: null,
  },
  clientHealthInformation: {
    weight: null,
    resuscitationProhibition: false,
    rehabilitationPlan: '',
    medicineDrugStore: '',
    medicineRepetitionContact: '',
    targets: '',
    healthcareRegion: '',
  },
  clientAccommodation: { type: null, livingAlone: false, notes: '' },
  clientPersonalInformation: { hobbies: '', contacts: '', groups: '', interests: '', workHistory: '' },
  clientAllowance: {
    pensionerCareAllowance: 'UNKNOWN',
    pensionerHousingAllowance: 'UNKNOWN',
    generalHousingAllowance: 'UNKNOWN',
    travelExpense: 'UNKNOWN',
  },
  services: [],
  healthServices: [],
  conditions: [],
  injuries: [],
  allergies: [],
  sensitivities: [],
  equipments: [],
  helptools: [],
  nurses: [],
  unwantedNurses: [],
  custom1: {},
})

/** The clients with their notes and medicines, for every resource. */
export class Clients {
  readonly table: Table<StoredClient>
  readonly notes: Table<StoredNote>
  readonly medicines: Table<StoredMedicine>
  readonly #visitTypes: ReturnType<typeof visitTypeTable>
  readonly #organisation: Organisation
  readonly #people: People
  readonly #teamMembers: TeamMembers
  /** Set by `Absences`. */
  absencesOf: (clientId: number) => InterruptionRecord[] = () => []

  constructor(store: Store, organisation: Organisation, people: People, teamMembers: TeamMembers) {
    this.#visitTypes = visitTypeTable(store)
    this.#organisation = organisation
    this.table = store.table<StoredClient>('clients', {
      serviceEnd: (client) => client.clientServiceInformation.serviceEndDate,
    })
    this.notes = store.table<StoredNote>('client_notes', { clientId: (note) => note.clientId })
    this.medicines = store.table<StoredMedicine>('medicines', { clientId: (medicine) => medicine.client_id })
    this.#people = people
    this.#teamMembers = teamMembers
  }

  /** The whole record, as it is sent. */
  get(id: number | null | undefined): (ClientRecord & { id: number }) | undefined {
    const client = this.table.get(id)
    return client && this.whole(client)
  }

  all() {
    return this.table.all().map(this.whole)
  }

  /** The stored record; refuses an unknown id. */
  known(id: number | null | undefined): StoredClient {
    const client = this.table.get(id)
    if (!client) throw unknown(2003, 'There is no such client')
    return client
  }

  /** Staff may read about all clients, contacts only about their own, everybody else about none. */
  isReadable = (person: Person, id: number | null | undefined) =>
    staff.includes(person.role) || this.#people.clientsOf(person.id).includes(id ?? 0)

  /** The stored record, if the person may read it; refuses otherwise. */
  readable(person: Person, id: number | null) {
    if (!this.isReadable(person, id)) throw forbidden()
    return this.known(id)
  }

  medicinesOf(clientId: number): StoredMedicine[] {
    return this.medicines.where('clientId = ?', clientId).filter((medicine) => !medicine.deletedAt)
  }

  whole = (client: StoredClient): ClientRecord & { id: number } => ({
    ...client,
    clientServiceInformation: this.#withRemovals(client.clientServiceInformation),
    teamsForClient: this.#teamMembers.teamsOf('client', client.id),
    contacts: this.#people.contactsOf(client.id),
    customerNotes: this.notes.where('clientId = ?', client.id).map(({ senderId, ...note }) => note),
    interruptions: this.absencesOf(client.id),
    medicines: this.medicinesOf(client.id),
  })

  /** Marks removed defaults: screens offer only those still in use. */
  #withRemovals(information: ClientRecord['clientServiceInformation']) {
    const { defaultVisitType: type, serviceForm: form } = information
    const isRemoved = (entry?: { removed?: boolean }) => !entry || entry.removed === true
    const forms = form ? this.#organisation.record.formsOfService : []
    return {
      ...information,
      defaultVisitType: type && { id: type.id, removed: isRemoved(this.#visitTypes.get(type.id)) },
      serviceForm: form && { id: form.id, removed: isRemoved(forms.find(({ id }) => id === form.id)) },
    }
  }
}
