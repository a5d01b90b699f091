import { TIME_DAY, TIME_MINUTE } from '../../src/common/constants'
import { isInUse } from '../../src/model/medicine/isInUse'
import type { MedicineSlot } from '../../src/model/medicine/MedicineRecord'
import type {
  DoseSlot,
  ServiceElementRecord,
  ServiceValueMedicineRecord,
  ServiceValueRecord,
} from '../../src/model/service/ServiceRecord'
import type { StoredMedicine } from '../clients'
import { serviceTable } from '../catalogueTables'
import type { Visit } from '../visits/Visit'
import { localTime } from '../zone'
import { chance, type Demo, pick } from './Demo'
import { slotAt } from './medicines'

const round = (number: number, decimals = 0) => Number(number.toFixed(decimals))

/** What carers record on visits. Each client's values form a curve. */
export class Values {
  readonly #demo: Demo
  readonly #elements: Map<number, ServiceElementRecord[]>
  readonly #medicines = new Map<number, StoredMedicine[]>()

  constructor(demo: Demo) {
    this.#demo = demo
    const services = serviceTable(demo.backend.store).all()
    this.#elements = new Map(services.map((service) => [service.id, service.serviceElements ?? []]))
  }

  elementOf = (service: number, place = 0) => this.#elements.get(service)![place]!.id!

  /** All values of a visit, recorded at one moment. Photos and signatures are left out. */
  of(visit: Visit, timestamp: number): ServiceValueRecord[] {
    return visit.services.flatMap((service) =>
      this.#elements.get(service)!.flatMap((element, place) => {
        const value = this.#valueOf(visit, service, place, element)
        return value === undefined
          ? []
          : [{ id: null, visitId: null, serviceElementId: element.id, value, timestamp }]
      }),
    )
  }

  #valueOf(visit: Visit, service: number, place: number, element: ServiceElementRecord) {
    const client = visit.client_id!
    const day = this.#demo.dayOf(visit.recurrenceInfo.slotStartTime)
    const random = chance(client, day, service, place, visit.recurrenceInfo.origSlotStart)
    const options = String(element.minValue ?? '').split(',')
    const { say } = this.#demo
    switch (element.uiType) {
      case 'CHECKBOX':
        return random < 0.97 ? 1 : 0
      case 'NUMBER':
        return this.#measure(client, day, service, place, random)
      case 'LIST':
        if (service === 12) return [say('HC Home care', 'KH Kotihoito'), options[0]!, 'A1'][place]
        return options[Math.floor(random ** 2 * options.length)]!
      case 'MEDICINELIST':
        return this.medicinesGiven(visit)
      case 'STATUS':
        return 'OK'
      case 'EMAIL':
        return say(
          'Blood pressure is steady, nothing else to report.',
          'Verenpaine on tasainen, ei muuta raportoitavaa.',
        )
      case 'TEXTFIELD':
        return random < 0.8 ? undefined : say(...pick(remarks, client, day, service))
      default:
        return undefined
    }
  }

  /** The client's own level, with a slow wave over the weeks and some scatter. */
  #measure(client: number, day: number, service: number, place: number, random: number) {
    const level = chance(client, 40)
    const wave = Math.sin(day / 11 + client)
    const scatter = random - 0.5
    if (service === 2) {
      const upper = 132 + 18 * level + 7 * wave + 14 * scatter
      return round(place === 0 ? upper : upper * 0.56 + 4 + 6 * scatter)
    }
    if (service === 3) return round(7.4 + 2 * level + 1.1 * wave + 2.6 * scatter, 1)
    if (service === 9) return round(12 + 40 * random, 2)
    return round(56 + 24 * level - 0.012 * (day % 365) + 0.6 * wave + 0.4 * scatter, 1)
  }

  /** The medicines of the visit's time of day, all given except for a few that were refused. */
  medicinesGiven(visit: Visit, refused?: { medicine: number; reason: number; notes: string }) {
    const { day, time } = localTime(visit.recurrenceInfo.origSlotStart, this.#demo.zone)
    const slot = slotAt(time)
    const timestamp = new Date(visit.actualStartTime! + 6 * TIME_MINUTE).toISOString()
    const entries = this.#medicinesFor(visit.client_id!, slot, day).map(({ id, name, strength }) => {
      const isRefused = refused ? refused.medicine === id : chance(id, day, 9) < 0.01
      const entry: ServiceValueMedicineRecord = {
        medicineId: id,
        name: name ?? '',
        strength,
        timestamp,
        administered: !isRefused,
        medicineAdministrationErrorCodeId: isRefused ? (refused?.reason ?? 1) : null,
        notes: isRefused ? (refused?.notes ?? '') : '',
        type: slot.toUpperCase() as DoseSlot,
      }
      return entry
    })
    return entries.length ? JSON.stringify(entries) : ''
  }

  #medicinesFor(client: number, slot: MedicineSlot, day: number) {
    if (!this.#medicines.has(client))
      this.#medicines.set(client, this.#demo.backend.clients.medicinesOf(client))
    return this.#medicines
      .get(client)!
      .filter(
        (medicine) => medicine[slot] && !medicine.separateInstructions && isInUse(medicine, day * TIME_DAY),
      )
  }
}

export const remarks: [english: string, finnish: string][] = [
  ['Slept well, ate everything.', 'Nukkunut hyvin, söi kaiken.'],
  ['A little tired today.', 'Hieman väsynyt tänään.'],
  ['Talked about the grandchildren.', 'Juteltiin lapsenlapsista.'],
  ['Complained of a sore knee.', 'Valittaa kipeää polvea.'],
  ['Walked to the gate and back.', 'Käveltiin portille ja takaisin.'],
  ['Not drinking enough, left a jug on the table.', 'Juonut liian vähän, jätin kannun pöydälle.'],
]
