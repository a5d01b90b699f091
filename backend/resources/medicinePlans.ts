import { TIME_DAY } from '../../src/common/constants'
import { countOn } from '../../src/model/medicine/countOn'
import { isInUse } from '../../src/model/medicine/isInUse'
import {
  medicineSlots,
  type MedicineRecord,
  type MedicineSlot,
} from '../../src/model/medicine/MedicineRecord'
import type { StoredMedicine } from '../clients'
import type { Store } from '../store'

const fields = [
  ...medicineSlots,
  'started',
  'ended',
  'optional',
  'separateInstructions',
  'rate',
  'weeklyRules',
  'interval',
  'intervalType',
  'dosageInstructions',
  'additionalInfo',
] as const

/**
 * A prescription: the doses, dates and repetition that decide when a medicine is due, and the texts that carers read
 * with them.
 */
export type Plan = Pick<MedicineRecord, (typeof fields)[number]>

interface FormerPlan {
  id: number
  medicineId: number
  until: number
  /** Null while the medicine was not on the list. */
  plan: Plan | null
}

const planOf = (medicine: Plan) => Object.fromEntries(fields.map((name) => [name, medicine[name]])) as Plan

/** The former plans of each medicine, so that a later dose doesn't mark earlier days as missed. */
export class MedicinePlans {
  readonly #former
  readonly #now: () => number

  constructor(store: Store, now: () => number) {
    this.#former = store.table<FormerPlan>('medicine_plans', { medicine: ({ medicineId }) => medicineId })
    this.#now = now
  }

  /** Call this for each change. `before` is null for a new medicine, `after` for a deleted one. */
  changed(medicineId: number, before: StoredMedicine | null, after: StoredMedicine | null) {
    const [plan, next] = [before && planOf(before), after && planOf(after)]
    if (JSON.stringify(plan) !== JSON.stringify(next))
      this.#former.insert({ medicineId, until: this.#now(), plan })
  }

  /** Tells which plans applied within a range, and from when until when. Older ones lack the texts. */
  of(medicine: StoredMedicine) {
    const present = planOf(medicine)
    const former = this.#former
      .where('medicine = ?', medicine.id)
      .map(({ until, plan }) => ({ until, plan: plan && { ...present, ...plan } }))
    const plans = [...former, { until: Infinity, plan: medicine.deletedAt ? null : present }].map(
      (one, place) => ({ ...one, since: former[place - 1]?.until ?? 0 }),
    )
    return (start: number, end: number) => plans.filter(({ since, until }) => until > start && since < end)
  }
}

export const covers = (plan: Pick<Plan, 'started' | 'ended'>, day: number) => isInUse(plan, day * TIME_DAY)

/** Whether a dose must be given on a day; false if only the carers can know. */
export const isDue = (plan: Plan, slot: MedicineSlot, day: number) =>
  !plan.optional &&
  !plan.separateInstructions &&
  covers(plan, day) &&
  (countOn(plan, slot, day * TIME_DAY) ?? 0) > 0
