import { now } from '../../common/clock'
import { sameId } from '../../common/sameId'
import { trackError } from '../../platform/crashReports'
import { Model } from '../Model'
import { isMarkOf, marksIn, marksText, type CarerId } from './medicineMark'
import type { DoseSlot, ServiceValueMedicineRecord, ServiceValueRecord } from './ServiceRecord'
import { ServiceValueMedicineCollection } from './ServiceValueMedicineCollection'

type GivenMedicine = Pick<
  ServiceValueMedicineRecord,
  'medicineId' | 'timestamp' | 'type' | 'strength' | 'name' | 'administered' | 'dose'
>

/** What was recorded for one element of a service on one visit. */
export class ServiceValue extends Model<ServiceValueRecord> {
  protected override defaults(): ServiceValueRecord {
    return { id: null, visitId: null, serviceElementId: null, value: '', timestamp: null }
  }

  /** Older records carry the whole element instead of its id. */
  protected override setUp() {
    const values = this.attributes as ServiceValueRecord & { serviceElement?: { id: number } }
    if (!values.serviceElement) return
    values.serviceElementId = values.serviceElement.id
    delete values.serviceElement
  }

  protected override urlRoot() {
    return 'servicevalues'
  }

  getValue() {
    return this.get('value')
  }

  getText() {
    return String(this.getValue() ?? '')
  }

  /** The whole number at the beginning of the value. Null if there is none. */
  getIntValue() {
    return this.#read(Number.parseInt)
  }

  getFloatValue() {
    return this.#read(Number.parseFloat)
  }

  getBoolValue() {
    return (this.getIntValue() ?? 0) > 0
  }

  #read(parse: (text: string) => number): number | null {
    const value = this.getValue()
    const number = value ? parse(String(value)) : NaN
    return Number.isNaN(number) ? null : number
  }

  /** A signature's picture. Any other text would be an address that somebody else has chosen, so nothing loads it. */
  getSignature() {
    const text = this.getText()
    return text.startsWith('data:image/') ? text : ''
  }

  /** The medicines marked so far, read from the value's text on every call. */
  getGivenMedicines() {
    return new ServiceValueMedicineCollection(this.#medicineRecords())
  }

  #medicineRecords(): ServiceValueMedicineRecord[] {
    const value = this.getValue()
    const marks = marksIn(value)
    if (value && !marks)
      trackError(new TypeError('The medicines of a visit are no list'), { serviceValueId: this.id })
    return marks ?? []
  }

  /** The entry of a medicine in a dose slot, or false. @public */
  isGivenMedicine(medicineId: number, type: DoseSlot | null) {
    return find(this.getGivenMedicines(), { medicineId, type }) ?? false
  }

  /** Marks a medicine as given. If it is already marked, only the time changes. Other carers' marks stay as they are. */
  setGivenMedicine(medicine: GivenMedicine, carerId?: CarerId) {
    const given = this.getGivenMedicines()
    const known = find(given, medicine, carerId)
    if (known) known.set('timestamp', medicine.timestamp)
    else given.add(medicine)
    this.#write(given)
  }

  /** Marks a medicine as not given, with the reason and the carer's notes. */
  setNotGivenMedicine(medicine: ServiceValueMedicineRecord, carerId?: CarerId) {
    const given = this.getGivenMedicines()
    const { timestamp, medicineAdministrationErrorCodeId, notes } = medicine
    const known = find(given, medicine, carerId)
    if (known) known.set({ timestamp, medicineAdministrationErrorCodeId, notes, administered: false })
    else given.add(medicine)
    this.#write(given)
  }

  /** Removes the mark. The time of the value itself stays. */
  removeGivenMedicine(medicineId: number, type: DoseSlot | null, carerId?: CarerId) {
    const given = this.getGivenMedicines()
    const known = find(given, { medicineId, type }, carerId)
    if (known) given.remove(known)
    this.set('value', marksText(given.toJSON()))
  }

  #write(given: ServiceValueMedicineCollection) {
    this.set({ value: marksText(given.toJSON()), timestamp: now() })
  }
}

const find = (
  given: ServiceValueMedicineCollection,
  { medicineId, type }: Pick<ServiceValueMedicineRecord, 'medicineId' | 'type'>,
  carerId?: CarerId,
) =>
  given.find(
    (entry) =>
      sameId(entry.get('medicineId'), medicineId) &&
      (entry.get('type') ?? null) === type &&
      isMarkOf(entry.attributes, carerId),
  )
