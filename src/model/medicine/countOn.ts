import { TIME_DAY } from '../../common/constants'
import { medicineSlots, type MedicineRecord, type MedicineSlot, type Weekday } from './MedicineRecord'

/** How a medicine repeats, and how much of it is taken each time. */
export type Repetition = Pick<
  MedicineRecord,
  MedicineSlot | 'started' | 'rate' | 'weeklyRules' | 'interval' | 'intervalType'
>

const weekdays: Weekday[] = ['sunday', 'monday', 'tuesday', 'wednesday', 'thursday', 'friday', 'saturday']

/** Some systems send a list of weekly rules. */
export const rulesOf = ({ rate, weeklyRules }: Pick<MedicineRecord, 'rate' | 'weeklyRules'>) =>
  rate === 'Weekly' ? [weeklyRules ?? []].flat() : []

/** Whether the medicine has doses by weekday, in which case its doses by time of day mean nothing. */
export const hasWeeklyDoses = (medicine: Repetition) =>
  rulesOf(medicine).some(({ weeklyTimes }) => weekdays.some((day) => Number(weeklyTimes?.[day])))

/** How much of a medicine is taken in a slot, on the days when it is taken. */
export const getCount = (medicine: Repetition, slot: MedicineSlot) =>
  hasWeeklyDoses(medicine)
    ? Math.max(...weekdays.map((_, day) => countOn(medicine, slot, day * TIME_DAY) ?? 0))
    : Number(medicine[slot])

/** The times of day at which a medicine is ever taken. */
export const getSlots = (medicine: Repetition) =>
  medicineSlots.filter(
    (slot) =>
      getCount(medicine, slot) ||
      (!hasWeeklyDoses(medicine) && rulesOf(medicine).some(({ time }) => time === slot)),
  )

/**
 * How much of a medicine is taken in a slot on a day, given as its midnight in UTC. 0 if the repetition skips that day, undefined
 * if the repetition doesn't specify the days.
 */
export function countOn(medicine: Repetition, slot: MedicineSlot, day: number): number | undefined {
  const { started, rate } = medicine
  const count = Number(medicine[slot])
  switch (rate) {
    case 'Weekly': {
      if (!hasWeeklyDoses(medicine)) return undefined
      const weekday = weekdays[new Date(day).getUTCDay()]!
      const counts = rulesOf(medicine).map(({ time, weeklyTimes }) =>
        time === slot ? Number(weeklyTimes?.[weekday]) || 0 : 0,
      )
      return Math.max(0, ...counts)
    }
    case 'Every other day':
      return recurs(started, day, 2, 'DAY') ? count : 0
    case 'Every x':
      return recurs(started, day, Number(medicine.interval), medicine.intervalType) ? count : 0
    case 'Other':
      return undefined
    default:
      return count
  }
}

function recurs(started: number | null, day: number, every: number, type: Repetition['intervalType']) {
  // Without a number it repeats every day, week, month or year.
  const interval = Math.max(every || 1, 1)
  if (interval === 1 && (type ?? 'DAY') === 'DAY') return true
  if (started === null) return false
  if (type !== 'MONTH' && type !== 'YEAR')
    return ((day - started) / TIME_DAY) % (type === 'WEEK' ? 7 * interval : interval) === 0
  const [first, date] = [new Date(started), new Date(day)]
  const [year, month] = [date.getUTCFullYear(), date.getUTCMonth()]
  const months = (year - first.getUTCFullYear()) * 12 + month - first.getUTCMonth()
  const lastOfMonth = new Date(Date.UTC(year, month + 1, 0)).getUTCDate()
  const isItsDay = date.getUTCDate() === Math.min(first.getUTCDate(), lastOfMonth)
  return isItsDay && months % (type === 'YEAR' ? 12 * interval : interval) === 0
}
