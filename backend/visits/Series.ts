import { TIME_DAY } from '../../src/common/constants'
import { dayOf, instantOf, startOfDay } from '../zone'
import { movedWeekday } from './repetition'
import {
  daysAfter,
  longestVisit,
  type Plan,
  plannedDays,
  planOfRecord,
  type Rhythm,
  slotOn,
  type StoredSeries,
  valuesOf,
} from './seriesPlan'
import { emptyVisit, type Visit } from './Visit'

type WholePlan = Plan & Rhythm

/**
 * A series by the organisation's clock. Every visit belongs to one day of its series, wherever it has been moved since;
 * `day` is always such a day here.
 */
export class Series {
  /** The first plan, then the whole plan from each change on. */
  readonly #plans: { from: number; plan: WholePlan }[]
  readonly #gone: ReadonlySet<number>

  constructor(
    readonly record: StoredSeries,
    readonly zone: string,
  ) {
    const { frequency, seriesStartTime, changes = [], gone } = record
    let plan: WholePlan = { ...planOfRecord(record, zone), frequency, seriesStartTime }
    this.#plans = [{ from: -Infinity, plan }]
    for (const change of changes)
      this.#plans.push({ from: change.from, plan: (plan = { ...plan, ...change.plan }) })
    this.#gone = new Set(gone.map((moment) => dayOf(moment, zone)))
  }

  /** The same series with other values. */
  with = (changes: Partial<StoredSeries>) => new Series({ ...this.record, ...changes }, this.zone)

  dayOf = ({ recurrenceInfo }: Visit) => dayOf(recurrenceInfo.origSlotStart, this.zone)

  /** Whether a visit is planned for a day, whatever has happened to that visit since. */
  hasVisitOn = (day: number) => !this.days(day, day + 1).next().done

  /** The days in [from, to) for which a visit is planned. */
  days = (from: number, to: number) => plannedDays(this.record, from, to, this.zone)

  /** Whether the visit of a day was deleted on its own. */
  isGone = (day: number) => this.#gone.has(day)

  planOn = (day: number) => this.#plans.findLast(({ from }) => from <= day)!.plan

  slotOn = (day: number) => slotOn(this.planOn(day), day, this.zone)

  startOn = (day: number) => this.slotOn(day).slotStartTime

  /** How many days later the visit of a day takes place. */
  daysAfter = (day: number) => daysAfter(this.planOn(day))

  /** The moment by which a visit names its day. */
  origSlotStartOn(day: number) {
    const { time } = this.planOn(day)
    return instantOf({ day, time: time - daysAfter({ time }) * TIME_DAY }, this.zone)
  }

  /** The visit that is planned for a day, as long as nobody has touched it. */
  visitOn(day: number): Visit {
    const plan = this.planOn(day)
    const recurrenceInfo = {
      recurrenceId: this.record.id,
      origSlotStart: this.origSlotStartOn(day),
      ...this.slotOn(day),
      preferredCarerId: plan.preferredCarerId ?? null,
    }
    return { ...emptyVisit(recurrenceInfo), ...valuesOf(plan), client_id: this.record.clientId }
  }

  /** The series as the visit of a day shows it: with the plan for that day, and the end of the whole series. */
  recurrenceOn(day: number) {
    const { id, clientId, seriesEndTime, changedAt } = this.record
    const plan = this.planOn(day)
    const { time, length, flexibleStart, daysAfter: chosenFor, ...values } = plan
    return {
      id,
      clientId,
      seriesEndTime,
      changedAt,
      ...values,
      ...rhythmShown(plan, this.zone),
      ...this.slotOn(day),
    }
  }

  /** The days whose visits may touch a range: from the first up to, but not including, the second. */
  daysTouching(start: number, end: number) {
    const { changes = [] } = this.record
    const moved = [0, ...changes.map(({ plan: { time = 0 } }) => daysAfter({ time }))]
    const first = dayOf(start - longestVisit(this.record), this.zone) - Math.max(...moved)
    return [first, dayOf(end - 1, this.zone) + 1 - Math.min(...moved)] as const
  }
}

/** The repetition by the days on which the visits take place. */
function rhythmShown(plan: WholePlan, zone: string): Rhythm {
  const { frequency, seriesStartTime } = plan
  const days = daysAfter(plan) - (plan.daysAfter ?? 0)
  if (!days || !frequency) return { frequency, seriesStartTime }
  const start = seriesStartTime && startOfDay(dayOf(seriesStartTime, zone) + days, zone)
  return { frequency: movedWeekday(frequency, 0, days, true), seriesStartTime: start }
}
