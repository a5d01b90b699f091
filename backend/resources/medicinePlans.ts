import {
  medicineSlots,
  type MedicineRecord,
  type MedicineSlot,
  type Weekday,
  type WeeklyRule,
} from '../../src/model/medicine/MedicineRecord'
import type { StoredMedicine } from '../clients'
import type { Store } from '../store'
import { weekdayOf } from '../zone'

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
] as const

/** By what a medicine is due: its doses, its dates and how often. */
type Plan = Pick<MedicineRecord, (typeof fields)[number]>

interface FormerPlan {
  id: number
  medicineId: number
  until: number
  /** Null while the medicine was not on the list. */
  plan: Plan | null
}

const planOf = (medicine: Plan) => Object.fromEntries(fields.map((name) => [name, medicine[name]])) as Plan

/** What held for each medicine before it was changed: a later dose must not turn an earlier day red. */
export class MedicinePlans {
  readonly #former
  readonly #now: () => number

  constructor(store: Store, now: () => number) {
    this.#former = store.table<FormerPlan>('medicine_plans', { medicine: ({ medicineId }) => medicineId })
    this.#now = now
  }

  /** To be told of each change; `before` is null for a new medicine, `after` for one that is deleted. */
  changed(medicineId: number, before: StoredMedicine | null, after: StoredMedicine | null) {
    const [plan, next] = [before && planOf(before), after && planOf(after)]
    if (JSON.stringify(plan) !== JSON.stringify(next))
      this.#former.insert({ medicineId, until: this.#now(), plan })
  }

  /** Tells which plans held at any time of a day. */
  of(medicine: StoredMedicine) {
    const former = this.#former.where('medicine = ?', medicine.id)
    const present = { until: Infinity, plan: medicine.deletedAt ? null : planOf(medicine) }
    return (start: number, end: number) =>
      [...former, present]
        .filter(({ until }, place) => until > start && (former[place - 1]?.until ?? -Infinity) < end)
        .map(({ plan }) => plan)
  }
}

const dayLength = 86_400_000

export const covers = ({ started, ended }: Pick<MedicineRecord, 'started' | 'ended'>, day: number) =>
  (started ?? -Infinity) <= day * dayLength && (ended ?? Infinity) >= day * dayLength

const weekdays: Weekday[] = ['monday', 'tuesday', 'wednesday', 'thursday', 'friday', 'saturday', 'sunday']

/** Whether a dose must be given on a day. Where only the carers can know, it is not. */
export function isDue(plan: Plan, slot: MedicineSlot, day: number) {
  if (plan.optional || plan.separateInstructions || !covers(plan, day)) return false
  if (plan.rate === 'Weekly') {
    const rules = [plan.weeklyRules ?? []].flat() as Partial<WeeklyRule>[]
    const weekday = weekdays[weekdayOf(day) - 1]!
    return rules.some(({ time, weeklyTimes }) => time === slot && Number(weeklyTimes?.[weekday]) > 0)
  }
  if (!plan[slot] || plan.rate === 'Other') return false
  if (plan.rate === 'Every other day') return recurs(plan.started, day, 2, 'DAY')
  if (plan.rate === 'Every x') return recurs(plan.started, day, Number(plan.interval), plan.intervalType)
  return true
}

function recurs(started: number | null, day: number, interval: number, type: Plan['intervalType']) {
  if (started === null || !(interval > 0)) return false
  if (type !== 'MONTH' && type !== 'YEAR')
    return (day - started / dayLength) % (type === 'WEEK' ? 7 * interval : interval) === 0
  const [first, date] = [new Date(started), new Date(day * dayLength)]
  const [year, month] = [date.getUTCFullYear(), date.getUTCMonth()]
  const months = (year - first.getUTCFullYear()) * 12 + month - first.getUTCMonth()
  const lastOfMonth = new Date(Date.UTC(year, month + 1, 0)).getUTCDate()
  const isItsDay = date.getUTCDate() === Math.min(first.getUTCDate(), lastOfMonth)
  return isItsDay && months % (type === 'YEAR' ? 12 * interval : interval) === 0
}
