import type { WorkSlotRecord } from '../src/model/work/WorkRecord'
import { isSameFrequency } from './frequency'
import {
  clockLength,
  type PlanChange,
  plannedDays,
  type Rhythm,
  slotOn,
  withChange,
} from './visits/seriesPlan'
import { dayOf, instantOf, localTime, startOfDay } from './zone'

/** Clock times in ms: a night shift ends at 07:00 even when the clocks change. */
interface Times {
  /** Since 00:00. */
  time: number
  length: number
}

/** A carer's working time. If it repeats, it is one record whose plan changes over time, like a series of visits. */
export type StoredSlot = WorkSlotRecord & {
  id: number
  slotStartTime: number
  slotEndTime: number
  /** Ordered by day. */
  changes?: PlanChange[]
  /** Single days that were changed. Without times, the carer is off. */
  ownDays?: { day: number; times: Times | null }[]
}
/** A working time of one day. */
export type Slot = Omit<StoredSlot, 'id' | 'changes' | 'ownDays'> & { id: number | null }

const timesOf = (
  { slotStartTime, slotEndTime }: Pick<StoredSlot, 'slotStartTime' | 'slotEndTime'>,
  zone: string,
) => ({
  time: localTime(slotStartTime, zone).time,
  length: clockLength(slotStartTime, slotEndTime, zone),
})

const isSameTimes = (one: Times, other: Times) => one.time === other.time && one.length === other.length

const spanOn = (times: Times, day: number, zone: string) => {
  const { slotStartTime, slotEndTime } = slotOn({ ...times, flexibleStart: 0 }, day, zone)
  // A working time that would begin in the skipped hour begins later, and ends as usual.
  const end = instantOf({ day, time: times.time + times.length }, zone)
  return { slotStartTime, slotEndTime: end > slotStartTime ? end : slotEndTime }
}

/** The plan of a repeating working time for a day, without changes to that day alone. */
export function plannedOn(slot: StoredSlot, day: number, zone: string): Slot {
  const { changes = [], ownDays, ...record } = slot
  const { frequency, seriesStartTime } = slot
  const plan: Times & Rhythm = Object.assign(
    { ...timesOf(slot, zone), frequency, seriesStartTime },
    ...changes.filter(({ from }) => from <= day).map((change) => change.plan),
  )
  return {
    ...record,
    frequency: plan.frequency,
    seriesStartTime: plan.seriesStartTime,
    id: null,
    rootId: slot.id,
    ...spanOn(plan, day, zone),
  }
}

/** The days of a repeating working time that begin in [start, end). */
export function occurrencesOf(slot: StoredSlot, start: number, end: number, zone: string): Slot[] {
  const days = plannedDays(slot, dayOf(start, zone), dayOf(end, zone) + 1, zone)
  return [...days]
    .flatMap((day) => {
      const own = slot.ownDays?.find((one) => one.day === day)
      if (own && !own.times) return []
      return { ...plannedOn(slot, day, zone), ...(own?.times && spanOn(own.times, day, zone)) }
    })
    .filter(({ slotStartTime }) => slotStartTime >= start && slotStartTime < end)
}

/** Changes a single day, or gives the carer that day off. */
export function withOwnDay(slot: StoredSlot, day: number, next: Slot | null, zone: string): StoredSlot {
  const others = slot.ownDays?.filter((own) => own.day !== day) ?? []
  const times = next && timesOf(next, zone)
  const isAsPlanned = times && isSameTimes(times, timesOf(plannedOn(slot, day, zone), zone))
  return { ...slot, ownDays: isAsPlanned ? others : [...others, { day, times }] }
}

/** Drops a day's own hours, so that it follows the plan that is set from that day on. A day off stays one. */
export const withoutOwnHours = (slot: StoredSlot, day: number): StoredSlot => ({
  ...slot,
  ownDays: slot.ownDays?.filter((own) => own.day !== day || !own.times),
})

/** Changes the plan from a day on. Earlier days stay as they were, because pay is checked against them. */
export function changedFrom(slot: StoredSlot, day: number, next: Slot, zone: string): StoredSlot {
  const before = plannedOn(slot, day, zone)
  const { frequency, seriesEndTime } = next
  const hasOwnRhythm =
    !isSameFrequency(frequency, before.frequency) || next.seriesStartTime !== before.seriesStartTime
  const times = timesOf(next, zone)
  const changed = withChange({ ...slot, seriesEndTime }, day, {
    ...(!isSameTimes(times, timesOf(before, zone)) && times),
    ...(hasOwnRhythm && { frequency, seriesStartTime: next.seriesStartTime }),
  })
  // If that day is before the first one, the working time now begins on it.
  return day < dayOf(slot.slotStartTime, zone)
    ? { ...changed, ...spanOn(timesOf(slot, zone), day, zone), seriesStartTime: startOfDay(day, zone) }
    : { ...changed, ownDays: [...freeUntil(slot, day, zone), ...(slot.ownDays ?? [])] }
}

/** If an ended working time is continued later, the days between stay free. */
function freeUntil(slot: StoredSlot, day: number, zone: string) {
  const end = slot.seriesEndTime ?? Infinity
  const resumed = startOfDay(day, zone)
  if (end >= resumed) return []
  const between = occurrencesOf({ ...slot, seriesEndTime: null }, end, resumed, zone)
  return between.map(({ slotStartTime }) => ({ day: dayOf(slotStartTime, zone), times: null }))
}

/** Ends a working time before a day; null if nothing is left. */
export const endedBefore = (slot: StoredSlot, day: number, zone: string): StoredSlot | null =>
  day > dayOf(slot.slotStartTime, zone)
    ? { ...slot, seriesEndTime: Math.min(slot.seriesEndTime ?? Infinity, startOfDay(day, zone)) }
    : null
