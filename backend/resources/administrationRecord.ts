import { TIME_DAY, TIME_HOUR } from '../../src/common/constants'
import {
  isRefusal,
  type AdministeredMedicine,
  type AdministrationDetail,
  type AdministrationError,
  type AdministrationSlot,
  type GivenDay,
  type Prescription,
  type SlotEntry,
} from '../../src/model/medicine/AdministrationRecord'
import { getCount, getSlots } from '../../src/model/medicine/countOn'
import { isOfDayBefore } from '../../src/model/medicine/dayOfDose'
import { medicineSlots, type MedicineSlot } from '../../src/model/medicine/MedicineRecord'
import { getMark, marksIn } from '../../src/model/service/medicineMark'
import type { ServiceValueMedicineRecord } from '../../src/model/service/ServiceRecord'
import type { Backend } from '../backend'
import { medicationFormTable } from '../catalogueTables'
import type { StoredMedicine } from '../clients'
import { illegal } from '../refusal'
import { office } from '../roles'
import type { Visit } from '../visits/Visit'
import { idFrom, momentFrom } from '../wire'
import { dayOf, localTime, startOfDay } from '../zone'
import { MedicationRegister } from './medicationRegister'
import { covers, isDue, MedicinePlans, type Plan } from './medicinePlans'
import { emptyMedicine } from './medicines'
import { timezoneFrom } from './settings'

const slots: AdministrationSlot[] = [...medicineSlots, 'other']

/** One dose that a carer has marked, and the day to which it belongs. */
interface Mark extends Pick<ServiceValueMedicineRecord, 'medicineId' | 'name' | 'strength'> {
  slot: AdministrationSlot
  day: number
  detail: AdministrationDetail
}

/** What is known of a medicine on certain days. */
interface MedicineHistory {
  medicine: StoredMedicine
  /** Tells by which plans it was given. */
  heldBetween: ReturnType<MedicinePlans['of']>
  marks: Mark[]
  days: number[]
  zone: string
}

/** How far in time a mark can be from its visit. */
const reach = 2 * TIME_DAY
/** In days; the screen asks for a month. */
const longestRange = 100

function dayOfDose(timestamp: number, slot: AdministrationSlot, zone: string, visitStart = timestamp) {
  const { day, time } = localTime(timestamp, zone)
  return isOfDayBefore(slot, time, dayOf(visitStart, zone) < day) ? day - 1 : day
}

function prescriptionOf(plan: Plan): Prescription {
  return {
    ...(Object.fromEntries(medicineSlots.map((slot) => [slot, getCount(plan, slot)])) as Record<
      MedicineSlot,
      number
    >),
    dosageInstructions: plan.dosageInstructions ?? '',
    additionalInfo: plan.additionalInfo,
    optional: !!plan.optional,
    separateInstructions: !!plan.separateInstructions,
    rate: plan.rate,
    weeklyRules: plan.weeklyRules,
    interval: plan.interval,
    intervalType: plan.intervalType,
  }
}

/** What carers gave to a client, day by day, worked out from the medicine lists of the visits. */
export function administrationRecord({ route, store, clients, visits, organisation, now }: Backend) {
  const plans = new MedicinePlans(store, now)
  const register = new MedicationRegister(store, now)
  const forms = medicationFormTable(store)

  function marksOf(visit: Visit, elementTypes: Map<number | null, unknown>, zone: string): Mark[] {
    const start = visit.plannedStartTime ?? visit.recurrenceInfo.slotStartTime
    const lists = visit.serviceValues.filter(
      ({ serviceElementId }) => elementTypes.get(serviceElementId) === 'MEDICINELIST',
    )
    return lists
      .flatMap(({ value }) => marksIn(value) ?? [])
      .flatMap(({ medicineId, name, strength, type, administered, timestamp, notes, ...record }) => {
        const made = getMark({ ...record, administered, timestamp }, { isWhole: true })
        const time = Date.parse(timestamp ?? '')
        if (!made || Number.isNaN(time)) return []
        const reason = made === 'notGiven' ? record.medicineAdministrationErrorCodeId : null
        const slot = slots.find((one) => one === String(type).toLowerCase()) ?? 'other'
        const nurseId = record.nurseId ?? visit.nurse_id
        const detail = { nurseId, timestamp: timestamp!, medicineAdministrationErrorCodeId: reason, notes }
        return [{ medicineId, name, strength, slot, day: dayOfDose(time, slot, zone, start), detail }]
      })
  }

  /**
   * Whether a medicine was a mistake, deleted within an hour. If it was on the list for longer, a dose may have been
   * missed.
   */
  function wasMistake(medicine: StoredMedicine) {
    const entered = plans
      .of(medicine)(0, Infinity)
      .find(({ plan }) => plan)?.since
    return !!medicine.deletedAt && !!entered && medicine.deletedAt - entered < TIME_HOUR
  }

  /** What carers gave on each day, and what is wrong with it. */
  function givensOf({ medicine, heldBetween, marks, days, zone }: MedicineHistory) {
    const lastDay = medicine.deletedAt ? dayOf(medicine.deletedAt, zone) : Infinity
    // Phones have marked weekly medicines without a time of day.
    const [weeklySlot] = medicine.rate === 'Weekly' ? getSlots(medicine) : []
    const slotOf = (mark: Mark) => (mark.slot === 'other' && weeklySlot) || mark.slot

    return days.map((day): GivenDay => {
      const held = heldBetween(startOfDay(day, zone), startOfDay(day + 1, zone)).map(({ plan }) => plan)
      // A start that was moved to a later day, as for a new dose, doesn't remove earlier days. Without a start, the
      // medicine begins when it is entered.
      const active =
        day <= lastDay &&
        covers({ ...medicine, started: null }, day) &&
        [medicine.started === null ? null : medicine, ...held].some((plan) => plan && covers(plan, day))

      const entryOf = (slot: AdministrationSlot): SlotEntry => {
        const details = marks
          .filter((mark) => slotOf(mark) === slot && mark.day === day)
          .map(({ detail }) => detail)
          .toSorted((one, other) => Date.parse(one.timestamp) - Date.parse(other.timestamp))
        const count = details.filter((one) => !isRefusal(one)).length
        // On the day of a change, nobody knows which doses were due before it.
        const wasDue = active && slot !== 'other' && held.every((plan) => plan && isDue(plan, slot, day))
        const errors: AdministrationError[] = []
        if (count < details.length) errors.push('MEDICINE_NOT_ADMINISTERED')
        if (wasDue && day < dayOfDose(now(), slot, zone) && !details.length)
          errors.push('MEDICINE_SHOULD_HAVE_GIVEN')
        if (slot !== 'other' && count > 1) errors.push('MEDICINE_GIVEN_TOO_MANY_TIMES')
        return { count, active, errors, details }
      }
      const entries = Object.fromEntries(slots.map((slot) => [slot, entryOf(slot)]))
      return { date: new Date(startOfDay(day, zone)).toISOString(), ...entries } as GivenDay
    })
  }

  /** The plans that applied in these days, the latest last, each with its end. */
  function plansHeld({ heldBetween, marks, days, zone }: MedicineHistory) {
    const [first, end] = [startOfDay(days[0]!, zone), startOfDay(days.at(-1)! + 1, zone)]
    const times = marks
      .filter(({ detail }) => !isRefusal(detail))
      .map(({ detail }) => Date.parse(detail.timestamp))
    return heldBetween(first, end).flatMap(({ since, until, plan }) => {
      // A plan that was corrected on the same day never applied, unless a dose was given by it.
      const hasHeld =
        until === Infinity ||
        dayOf(since, zone) < dayOf(until, zone) ||
        times.some((time) => time >= since && time < until)
      return plan && hasHeld ? [{ until, plan }] : []
    })
  }

  function record(history: MedicineHistory) {
    const { medicine, zone } = history
    const { medicationId, medicationVersionId } = medicine
    const entry = register.version(medicationId, medicationVersionId) ?? register.entries.get(medicationId)
    const held = plansHeld(history)
    return {
      medication: { name: medicine.name ?? '', strength: medicine.strength },
      doseType: forms.get(entry?.form)?.form ?? '',
      ...prescriptionOf(held.at(-1)?.plan ?? medicine),
      former: held.slice(0, -1).map(({ until, plan }) => ({
        ...prescriptionOf(plan),
        until: new Date(startOfDay(dayOf(until, zone), zone)).toISOString(),
      })),
      givens: givensOf(history),
    } satisfies AdministeredMedicine
  }

  route('GET', 'api/v1/clients/:id/emars', office, ({ params, query }) => {
    const client = clients.known(idFrom(params.id)).id
    // Zone names are sent unencoded, and a "+" in a query is read as a space.
    const zone = query.timezone ? timezoneFrom(query.timezone.replaceAll(' ', '+')) : organisation.zone
    const [start, stop] = [momentFrom(query.timestampStart), momentFrom(query.timestampStop)]
    const first = dayOf(start, zone)
    const length = dayOf(stop, zone) - first + 1
    if (length < 1 || length > longestRange) throw illegal('The range cannot be shown')
    const days = Array.from({ length }, (_, place) => first + place)

    const elementTypes = visits.elementTypes()
    const marks = visits
      .where('client = ? and startsAt < ? and endsAt > ?', client, stop + reach, start - reach)
      .flatMap((visit) => marksOf(visit, elementTypes, zone))
      .filter(({ day }) => days.includes(day))
    const known = clients.medicines.where('clientId = ?', client)
    const unknown = marks
      .filter(({ medicineId }) => !known.some(({ id }) => id === Number(medicineId)))
      .map(({ medicineId, name, strength }) => ({
        ...emptyMedicine,
        id: Number(medicineId),
        client_id: client,
        name,
        strength: strength ?? '',
        deletedAt: 0,
      }))
    const medicines = new Map([...unknown, ...known].map((medicine) => [medicine.id, medicine]))
    return {
      medicines: [...medicines.values()].flatMap((medicine) => {
        const own = marks.filter(({ medicineId }) => Number(medicineId) === medicine.id)
        if (!own.length && wasMistake(medicine)) return []
        const line = record({ medicine, heldBetween: plans.of(medicine), marks: own, days, zone })
        return own.length || line.givens.some(({ other }) => other.active) ? [line] : []
      }),
    }
  })
}
