import { TIME_DAY, TIME_MINUTE } from '../../src/common/constants'
import { longestNightShift } from '../../src/common/sameNight'
import type { StayingValues } from '../../src/model/visit/VisitRecord'
import { isSameFrequency } from '../frequency'
import { dayOf, instantOf, localTime, startOfDay } from '../zone'
import { isSamePlan } from './plan'
import { isSameMinute, movedWeekday, type Repetition } from './repetition'
import {
  changedPlan,
  daysAfter,
  daysTouching,
  isPlannedOn,
  isSameValue,
  type PlanChange,
  plannedDays,
  planOn,
  recurrenceOn,
  slotOn,
  type StoredSeries,
  visitOn,
  withChange,
} from './seriesPlan'
import { isUntouched, type StoredVisit, type Visit } from './Visit'
import type { Visits } from './Visits'

/** Works out how "all following" changes a series, and to which of its days each visit belongs afterwards. Stores nothing. */

/** The visit's day in its series, even if the visit has been moved to another day. */
export const dayNamed = ({ recurrenceInfo }: Visit, zone: string) => dayOf(recurrenceInfo.origSlotStart, zone)

/** The stored visits of a series after a day. */
const visitsAfter = (visits: Visits, series: number, day: number) =>
  visits.where('series = ? and slotStart >= ?', series, startOfDay(day + 1, visits.zone))

/** The stored visits of the same series after this one. */
export const laterVisits = (visits: Visits, visit: Visit) =>
  visitsAfter(visits, visit.recurrenceInfo.recurrenceId, dayNamed(visit, visits.zone))

export const isGone = ({ gone }: StoredSeries, day: number, zone: string) =>
  gone.some((moment) => dayOf(moment, zone) === day)

export const isChangedAlone = (series: StoredSeries, visit: Visit, zone: string) =>
  !isSamePlan(visit, visitOn(series, dayNamed(visit, zone), zone))

/** Ends a series before a day's visit. What begins at the end is no longer planned. */
export function endedBefore(series: StoredSeries, day: number, zone: string): StoredSeries {
  const [plan, earlier] = [planOn(series, day, zone), planOn(series, day - 1, zone)]
  // The previous night's visit may be on the same day.
  const end =
    daysAfter(earlier) > daysAfter(plan)
      ? slotOn(plan, day, zone).slotStartTime
      : startOfDay(day + daysAfter(plan), zone) - 1
  return { ...series, seriesEndTime: Math.min(series.seriesEndTime ?? Infinity, end) }
}

export interface Following {
  series: StoredSeries
  /** The saved visit's day in the series from now on; null if it leaves the series. */
  day: number | null
  /** The same for each later visit; null for those that the new plan has no day for. */
  later: { visit: StoredVisit; day: number | null }[]
  staying?: StayingValues
}

/** A save moves its visit from one day to another; the later visits move as far. */
interface Move {
  from: number
  to: number
  /** The visits' new start time, if it changes. */
  time?: number
}

interface Change {
  old: StoredSeries
  series: StoredSeries
  /** Earlier changes that still apply. */
  kept: PlanChange[]
  /** The saved visit's day in the series. */
  own: number
  /** The first day to which the change applies: before `own` if the visit moves to an earlier day. */
  from: number
  move: Move
  /** What the save changes for all that follow. */
  plan: PlanChange['plan']
  zone: string
}

const hadVisit = ({ old, zone }: Change, day: number) => isPlannedOn(old, day, zone)
const hasVisit = ({ series, zone }: Change, day: number) => isPlannedOn(series, day, zone)

export function followingOf(
  visits: Visits,
  old: StoredSeries,
  before: Visit,
  next: Visit,
  repetition: Repetition,
): Following {
  const { zone } = visits
  const change = changeOf(visits, old, before, next, repetition)
  const { move, own, from, plan } = change
  // If the visit had been moved to an earlier day, the series may now end before the visit's own day in it.
  const { seriesEndTime: end } = change.series
  const after = end === null || end === old.seriesEndTime ? own : Math.min(own, dayOf(end, zone))
  const later = new Map(visitsAfter(visits, old.id, after).map((visit) => [dayNamed(visit, zone), visit]))
  later.delete(own)
  const day = repetition.frequency ? dayOfSaved(change, later.get(move.to)) : null
  const staying = new Set(
    [...later.keys()].filter((name) => hasVisit(change, name) || !hadVisit(change, name)),
  )
  const days = Array.from(later, ([name, visit]) => {
    if (staying.has(name)) return { visit, day: name === day ? null : name }
    const moved = name + move.to - move.from
    const isFree = moved !== day && !staying.has(moved) && isOpen(change, moved)
    // A visit that is over, cancelled or changed on its own keeps its day, whatever the new plan: nobody should come a
    // second time.
    const isOnlyPlanned = isUntouched(visit) && !isChangedAlone(old, visit, zone)
    return { visit, day: isFree ? moved : isOnlyPlanned ? null : name }
  })
  const series = { ...withMovedChanges(change), gone: goneAfter(change, day) }
  return {
    series,
    day,
    later: days,
    staying: stayingValues(series, from, plan, zone),
  }
}

function changeOf(
  visits: Visits,
  old: StoredSeries,
  before: Visit,
  next: Visit,
  repetition: Repetition,
): Change {
  const { zone } = visits
  const own = dayNamed(before, zone)
  if (!repetition.frequency) {
    const series = endedBefore(old, own, zone)
    return { old, series, kept: [], own, from: own, move: { from: own, to: own }, plan: {}, zone }
  }
  const stored = recurrenceOn(old, own, zone)
  const isNewRhythm =
    !isSameFrequency(repetition.frequency, stored.frequency) ||
    !isSameMinute(repetition.seriesStartTime, stored.seriesStartTime)
  const move = moveOf(old, before, next, isNewRhythm, zone)
  const isEarlier = move.to < Math.min(move.from, own)
  const from = isEarlier && isFreeBetween(visits, old, move.to, own) ? move.to : own
  const { time, ...values } = changedPlan(before, next, zone)
  const plan = {
    ...values,
    ...(move.time !== undefined && { time: move.time }),
    ...((isNewRhythm || move.from !== move.to) &&
      changedRhythm(stored, repetition, move, daysAfter(planOn(old, own, zone)), zone)),
  }
  const { changes = [] } = isNewRhythm ? withoutLaterRhythms(old, own) : old
  const kept = beginning(changes, (begin) => (begin <= own ? Math.min(begin, from) : begin))
  const changed = withChange({ ...old, changes: kept }, from, plan)
  const isNewEnd = !isSameMinute(repetition.seriesEndTime, old.seriesEndTime)
  const seriesEndTime = isNewEnd ? repetition.seriesEndTime : movedEnd(old, changed, zone)
  return { old, series: { ...changed, seriesEndTime }, kept, own, from, move, plan, zone }
}

const kinds: Partial<Record<keyof PlanChange['plan'], keyof StayingValues>> = {
  description: 'instructions',
  services: 'services',
  time: 'times',
  length: 'times',
  flexibleStart: 'times',
}

/** What later visits keep because of a later change, and from when, although this save changes it for earlier ones. */
function stayingValues(series: StoredSeries, from: number, plan: PlanChange['plan'], zone: string) {
  const staying: StayingValues = {}
  const startOn = (day: number) => slotOn(planOn(series, day, zone), day, zone).slotStartTime
  const { frequency, seriesStartTime, daysAfter: after, ...values } = plan
  const names = Object.keys(values) as (keyof typeof values)[]
  for (const { from: begin, plan: later } of series.changes ?? []) {
    const own = names.filter((name) => name in later && !isSameValue(later[name], values[name]))
    const [day] = begin > from && own.length ? plannedDays(series, begin, begin + 400, zone) : []
    if (day !== undefined) for (const name of own) staying[kinds[name] ?? 'details'] ??= startOn(day)
  }
  if (frequency) {
    const days = (one: StoredSeries) => [...plannedDays(one, from, from + 400, zone)]
    const moved = days(withoutLaterRhythms(series, from))
    const other = days(series).find((day, place) => day !== moved[place])
    if (other !== undefined) staying.days = startOn(other)
  }
  return staying
}

function moveOf(old: StoredSeries, before: Visit, next: Visit, isNewRhythm: boolean, zone: string): Move {
  const own = dayNamed(before, zone)
  const plan = planOn(old, own, zone)
  const was = localTime(before.recurrenceInfo.slotStartTime, zone)
  const is = localTime(next.recurrenceInfo.slotStartTime, zone)
  // After its series has moved, a visit may belong to a day on which none is planned any more.
  const from = isPlannedOn(old, own, zone) ? own : was.day - daysAfter(plan)
  const isMoved = was.day !== is.day || was.time !== is.time
  // A night visit that only moves across midnight still belongs to the same night.
  const sinceOwn = (is.day - from) * TIME_DAY + is.time
  const isSameNight = is.day !== from + daysAfter(plan) && Math.abs(sinceOwn - plan.time) < longestNightShift
  if (isMoved && isSameNight && !isNewRhythm) return { from, to: from, time: sinceOwn }
  const to = was.day === is.day ? from : is.day - daysAfter(plan)
  return { from, to, ...(was.time !== is.time && { time: is.time + daysAfter(plan) * TIME_DAY }) }
}

/** Whether a series has no visit in [from, to). */
function isFreeBetween(visits: Visits, series: StoredSeries, from: number, to: number) {
  const { zone } = visits
  for (const day of plannedDays(series, from, to, zone)) if (!isGone(series, day, zone)) return false
  return !visits.ofSeries(series.id, from, to).length
}

/** Counts the days on which the visits take place, as the user sees them. */
function changedRhythm(old: Repetition, next: Repetition, { from, to }: Move, after: number, zone: string) {
  const isSameRule = isSameFrequency(next.frequency, old.frequency)
  const keepsStart = isSameMinute(next.seriesStartTime, old.seriesStartTime)
  return {
    frequency: isSameRule ? movedWeekday(next.frequency, from + after, to + after) : next.frequency,
    seriesStartTime: keepsStart ? startOfDay(to + after, zone) : next.seriesStartTime,
    daysAfter: after,
  }
}

/** A new repetition applies to all later visits, even where an earlier "all following" had moved their days. */
const withoutLaterRhythms = ({ changes = [], ...series }: StoredSeries, day: number): StoredSeries => ({
  ...series,
  changes: changes.map(({ from, plan }) => {
    if (from <= day) return { from, plan }
    const { frequency, seriesStartTime, daysAfter: after, ...values } = plan
    return { from, plan: values }
  }),
})

/** When night visits move across midnight, the series still ends with the same night. */
function movedEnd(old: StoredSeries, next: StoredSeries, zone: string) {
  const { seriesEndTime: end } = old
  if (end === null) return null
  const startOn = (series: StoredSeries, name: number) =>
    slotOn(planOn(series, name, zone), name, zone).slotStartTime
  let [, last] = daysTouching(old, end, end + 1, zone)
  while (startOn(old, last) >= end) last--
  const days = daysAfter(planOn(next, last, zone)) - daysAfter(planOn(old, last, zone))
  if (!days) return end
  const { day, time } = localTime(end, zone)
  const moved = instantOf({ day: day + days, time }, zone)
  return Math.min(Math.max(moved, startOn(next, last) + TIME_MINUTE), startOn(next, last + 1))
}

/** A moved visit replaces the later one on whose day it lands, unless that one was started, cancelled or changed on its own. */
function dayOfSaved(change: Change, there: StoredVisit | undefined) {
  const { old, own, from, move, zone } = change
  if (from < own) return from
  if (move.from === move.to) return own
  // Moved back among earlier visits, it leaves the series, and a later visit takes its day.
  if (move.to < own) return hasVisit(change, own) ? null : own
  const mayReplace = !there || (isUntouched(there) && !isChangedAlone(old, there, zone))
  return move.to > own && hasVisit(change, move.to) && mayReplace ? move.to : own
}

/** Whether a visit that moves with its series can take this day. */
const isOpen = (change: Change, day: number) =>
  hasVisit(change, day) && day > change.from && !isGone(change.old, day, change.zone)

/** A change that began with a certain visit still begins with it after the visit has moved. */
function withMovedChanges(change: Change): StoredSeries {
  const { old, kept, series, own, from, move, plan, zone } = change
  const days = move.to - move.from
  if (!days) return series
  const beginOf = (begin: number) => {
    if (begin <= own) return begin
    const [first] = plannedDays({ ...old, seriesEndTime: null }, begin, begin + 400, zone)
    const isMoved =
      first !== undefined &&
      !hasVisit(change, first) &&
      hadVisit(change, first) &&
      hasVisit(change, first + days)
    return isMoved ? first + days : begin
  }
  return withChange({ ...series, changes: beginning(kept, beginOf) }, from, plan)
}

/** The same changes, each beginning on the day that `beginOf` gives. */
const beginning = (changes: PlanChange[], beginOf: (from: number) => number) =>
  changes.reduce((sum, { from, plan }) => withChange(sum, beginOf(from), plan), {
    changes: [] as PlanChange[],
  }).changes

/** Days that stay empty, even when the series moves: where a single visit was deleted, and where the saved one has left. */
function goneAfter(change: Change, savedDay: number | null) {
  const { old, own, move, zone } = change
  const gone = old.gone.map((moment) => {
    const day = dayOf(moment, zone)
    const moved = day + move.to - move.from
    const changesPlace = !hasVisit(change, day) && hasVisit(change, moved) && !hadVisit(change, moved)
    return day > own && changesPlace ? startOfDay(moved, zone) : moment
  })
  // A visit that no longer repeats still covers its day if the series is extended again.
  const hasLeft = hasVisit(change, own) ? savedDay !== null && savedDay > own : savedDay === null
  return hasLeft ? [...gone, startOfDay(own, zone)] : gone
}
