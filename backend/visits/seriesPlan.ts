import { TIME_DAY, TIME_HOUR, TIME_MINUTE } from '../../src/common/constants'
import type { RecurrenceRecord } from '../../src/model/visit/VisitRecord'
import { daysOf, type Frequency, mostOccurrences, readFrequency } from '../frequency'
import { illegal } from '../refusal'
import { dayOf, instantOf, localTime, offsetOf } from '../zone'
import { planOf, type Visit } from './Visit'

/**
 * A series is one record whose plan changes over time: the first plan, and the changes that "all following" made from
 * certain days on. Visits are identified by their days, so a new time doesn't turn them into other visits, even across
 * midnight: 23:30 becomes 24:15 of the same day, and each night keeps its carers and its own changes.
 */

/** What the visits of a series have in common. */
export type Plan = Pick<
  RecurrenceRecord,
  | 'requiredUsers'
  | 'preferredCarerId'
  | 'description'
  | 'services'
  | 'requiredCompliances'
  | 'visitTypeId'
  | 'serviceFormId'
  | 'taskType'
> & {
  /**
   * Counted from 00:00 of the visit's day in the series; it may be negative or more than 24 hours. All three are clock
   * times in ms: a night visit ends at 06:00 even when the clocks change.
   */
  time: number
  length: number
  /** How much later the visit may begin. */
  flexibleStart: number
}

/** On which days there is a visit; intervals count from `seriesStartTime`. */
export type Rhythm = Pick<RecurrenceRecord, 'frequency' | 'seriesStartTime'> & {
  /** How many days after their days in the series the visits took place when this rhythm was chosen. */
  daysAfter?: number
}

/** How many days after its day in the series a visit takes place. */
export const daysAfter = ({ time }: Pick<Plan, 'time'>) => Math.floor(time / TIME_DAY)

/** The values that change from a day on; all others stay as they are. */
export interface PlanChange {
  from: number
  plan: Partial<Plan & Rhythm>
}

/** A series; a visit that does not repeat has one of its own. */
export type StoredSeries = RecurrenceRecord & {
  id: number
  slotStartTime: number
  slotEndTime: number
  /** Ordered by day. */
  changes?: PlanChange[]
  /** One moment on each day whose visit was deleted on its own: nothing is planned there. */
  gone: number[]
}

/** What determines the days of a series. Working times repeat by the same rules. */
type Repeating = Rhythm & Pick<StoredSeries, 'slotStartTime' | 'seriesEndTime' | 'changes'>

/** How far the clock advances. Within the repeated hour it goes back, so there the elapsed time counts. */
export function clockLength(start: number, end: number, zone: string) {
  const length = end + offsetOf(end, zone) - start - offsetOf(start, zone)
  return length > 0 ? length : end - start
}

type Planned = ReturnType<typeof planOf> & { slotStartTime: number; slotEndTime: number }

export function planOfRecord(planned: Planned, zone: string): Plan {
  const { slotStartTime, slotEndTime, duration } = planned
  const length = clockLength(slotStartTime, slotStartTime + duration * TIME_MINUTE, zone)
  return {
    time: localTime(slotStartTime, zone).time,
    length,
    flexibleStart: clockLength(slotStartTime, slotEndTime, zone) - length,
    requiredUsers: planned.requiredUsers,
    preferredCarerId: planned.preferredCarerId ?? null,
    description: planned.description,
    services: planned.services,
    requiredCompliances: planned.requiredCompliances,
    visitTypeId: planned.visitTypeId,
    serviceFormId: planned.serviceFormId,
    taskType: planned.taskType,
  }
}

export function planOfVisit(visit: Visit, zone: string): Plan {
  const { origSlotStart, slotStartTime } = visit.recurrenceInfo
  const plan = planOfRecord(planOf(visit) as Planned, zone)
  return { ...plan, time: plan.time + (dayOf(slotStartTime, zone) - dayOf(origSlotStart, zone)) * TIME_DAY }
}

/** The slot of a plan on a day, with the duration of the visit in minutes. */
export function slotOn(
  { time, length, flexibleStart }: Pick<Plan, 'time' | 'length' | 'flexibleStart'>,
  day: number,
  zone: string,
) {
  const slotStartTime = instantOf({ day, time }, zone)
  const after = (passed: number) => {
    const end = slotStartTime + passed
    if (clockLength(slotStartTime, end, zone) === passed) return end
    const byTheClock = instantOf({ day, time: time + passed }, zone)
    return byTheClock > slotStartTime ? byTheClock : end
  }
  return {
    slotStartTime,
    slotEndTime: after(length + flexibleStart),
    duration: (after(length) - slotStartTime) / TIME_MINUTE,
  }
}

export const valuesOf = (plan: Plan) => ({
  requiredUsers: plan.requiredUsers,
  requiredCompliances: plan.requiredCompliances,
  description: plan.description,
  visitTypeId: plan.visitTypeId,
  serviceFormId: plan.serviceFormId,
  services: plan.services,
  taskType: plan.taskType,
})

/** Applies a plan for a day to a visit. */
export function withPlan(visit: Visit, plan: Plan, day: number, zone: string): Visit {
  const { preferredCarerId = null } = plan
  const recurrenceInfo = { ...visit.recurrenceInfo, ...slotOn(plan, day, zone), preferredCarerId }
  return { ...visit, ...valuesOf(plan), recurrenceInfo }
}

/** Weekdays and daily visits that are counted from a later day leave no gap before it. */
function countedFrom({ unit, interval, weekdays }: Frequency, start: number, from: number) {
  const leavesNone = weekdays || (unit === 'days' && interval === 1)
  return leavesNone && start > from ? start - Math.ceil((start - from) / interval) * interval : start
}

/** The days of the series in [from, to) for which it plans a visit, whatever has happened to that visit since. */
export function* plannedDays(series: Repeating, from: number, to: number, zone: string) {
  const { changes = [], slotStartTime, seriesEndTime } = series
  const timeOn = (day: number) =>
    changes.findLast(({ from: since, plan }) => since <= day && plan.time !== undefined)?.plan.time ??
    localTime(slotStartTime, zone).time
  const isOver = (day: number) =>
    seriesEndTime !== null && instantOf({ day, time: timeOn(day) }, zone) >= seriesEndTime
  const rhythms = [{ from: dayOf(slotStartTime, zone), plan: series }, ...changes].filter(
    ({ plan }) => plan.frequency,
  )
  let count = 0
  for (const [place, { from: begin, plan }] of rhythms.entries()) {
    const first = Math.max(from, begin)
    const end = Math.min(to, rhythms[place + 1]?.from ?? Infinity)
    if (first >= end) continue
    const frequency = readFrequency(plan.frequency)!
    const { daysAfter: chosenFor = 0 } = plan
    const start = countedFrom(
      frequency,
      dayOf(plan.seriesStartTime ?? slotStartTime, zone),
      begin + chosenFor,
    )
    for (const counted of daysOf(frequency, start, first + chosenFor)) {
      const day = counted - chosenFor
      if (day >= end) break
      if (isOver(day)) return
      if (++count > mostOccurrences) throw illegal('The range is too long')
      yield day
    }
  }
}

/** No visit of the series lasts longer than this, even in the night with an extra hour. */
export function longestVisit({ slotStartTime, slotEndTime, changes = [] }: StoredSeries) {
  const most = (name: 'length' | 'flexibleStart') =>
    Math.max(0, ...changes.map(({ plan }) => plan[name] ?? 0))
  return slotEndTime - slotStartTime + most('length') + most('flexibleStart') + TIME_HOUR
}

const comparable = (value: unknown) =>
  JSON.stringify(Array.isArray(value) ? value.toSorted((one, other) => one - other) : value || null)

export const isSameValue = (one: unknown, other: unknown) => comparable(one) === comparable(other)

/** Changes the plan of a series from a day on; later changes of the same values stay. */
export function withChange<T extends Pick<StoredSeries, 'changes'>>(
  series: T,
  from: number,
  plan: PlanChange['plan'],
): T {
  if (!Object.keys(plan).length) return series
  const { changes = [] } = series
  const same = changes.find((change) => change.from === from)
  const others = changes.filter((change) => change !== same)
  const change = { from, plan: { ...same?.plan, ...plan } }
  return { ...series, changes: [...others, change].toSorted((one, other) => one.from - other.from) }
}

/** What differs in the second. */
export const differences = <T extends object>(old: T, now: T) =>
  Object.fromEntries(
    Object.entries(now).filter(([name, value]) => !isSameValue(old[name as keyof T], value)),
  ) as Partial<T>

/** What a save changes in a visit's plan. A visit that is moved into the night of a clock change keeps its length. */
export function changedPlan(before: Visit, next: Visit, zone: string): Partial<Plan> {
  const [old, now] = [planOfVisit(before, zone), planOfVisit(next, zone)]
  const flexibleStart = ({ recurrenceInfo: { slotStartTime, slotEndTime, duration } }: Visit) =>
    slotEndTime - slotStartTime - duration * TIME_MINUTE
  const isSameLength = before.recurrenceInfo.duration === next.recurrenceInfo.duration
  const isSameWindow =
    flexibleStart(before) === flexibleStart(next) ||
    (isSameLength && old.length + old.flexibleStart === now.length + now.flexibleStart)
  if (isSameLength) now.length = old.length
  if (isSameWindow) now.flexibleStart = old.flexibleStart
  return differences(old, now)
}

/** A visit's plan after its series has changed; whatever was changed for this visit alone stays. */
export const joinPlans = (present: Plan, planned: Plan, next: Plan): Plan => ({
  ...next,
  ...differences(planned, present),
})
