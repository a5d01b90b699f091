import { TIME_DAY, TIME_MINUTE } from '../../src/common/constants'
import { longestNightShift } from '../../src/common/sameNight'
import type { StayingValues } from '../../src/model/visit/VisitRecord'
import { isSameFrequency } from '../series'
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

/** What "all following" makes of a series, and for which day each of its visits stands then. Nothing is stored here. */

/** The day by which a series knows a visit, wherever that has been moved since. */
export const dayNamed = ({ recurrenceInfo }: Visit, zone: string) => dayOf(recurrenceInfo.origSlotStart, zone)

/** The stored visits of a series after a day. */
const visitsAfter = (visits: Visits, series: number, day: number) =>
  visits.where('series = ? and slotStart >= ?', series, startOfDay(day + 1, visits.zone))

/** Those of the days after a visit's own. */
export const laterVisits = (visits: Visits, visit: Visit) =>
  visitsAfter(visits, visit.recurrenceInfo.recurrenceId, dayNamed(visit, visits.zone))

export const isGone = ({ gone }: StoredSeries, day: number, zone: string) =>
  gone.some((moment) => dayOf(moment, zone) === day)

export const isChangedAlone = (series: StoredSeries, visit: Visit, zone: string) =>
  !isSamePlan(visit, visitOn(series, dayNamed(visit, zone), zone))

/** What begins at the end of a series is no longer planned. */
export function endedBefore(series: StoredSeries, day: number, zone: string): StoredSeries {
  const [plan, earlier] = [planOn(series, day, zone), planOn(series, day - 1, zone)]
  // The night before may have moved to the same day.
  const end =
    daysAfter(earlier) > daysAfter(plan)
      ? slotOn(plan, day, zone).slotStartTime
      : startOfDay(day + daysAfter(plan), zone) - 1
  return { ...series, seriesEndTime: Math.min(series.seriesEndTime ?? Infinity, end) }
}

export interface Following {
  series: StoredSeries
  /** The day for which the saved visit stands from now on; null when it no longer repeats. */
  day: number | null
  /** The same of each later one; null for those that go, since the new plan has none for them. */
  later: { visit: StoredVisit; day: number | null }[]
  staying?: StayingValues
}

/** From which day to which a save moves its visit; the others move as far. */
interface Move {
  from: number
  to: number
  /** Where the visits begin then, when that changes. */
  time?: number
}

interface Change {
  old: StoredSeries
  series: StoredSeries
  /** What had been changed before, as far as it still counts. */
  kept: PlanChange[]
  /** The day of the saved visit. */
  own: number
  /** From which day on the change holds: an earlier one, when the visit moves there. */
  from: number
  move: Move
  /** What the save has changed for all. */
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
  // A visit that was moved to an earlier day can end its series before its own day.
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
    // What is over, cancelled or changed alone stands for its day, whatever is planned later: nobody is to come a second time.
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

/** What later visits keep, though a save changes the same of those before. */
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
  // Moved with its series, a visit may keep the name of a day that has none any more.
  const from = isPlannedOn(old, own, zone) ? own : was.day - daysAfter(plan)
  const isMoved = was.day !== is.day || was.time !== is.time
  // A night that only gets to the other side of midnight stays that night.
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
  const [start, end] = [startOfDay(from, zone), startOfDay(to, zone)]
  return !visits.where('series = ? and slotStart >= ? and slotStart < ?', series.id, start, end).length
}

/** Days are told as the user sees them: those on which the visits stand. */
function changedRhythm(old: Repetition, next: Repetition, { from, to }: Move, after: number, zone: string) {
  const isSameRule = isSameFrequency(next.frequency, old.frequency)
  const keepsStart = isSameMinute(next.seriesStartTime, old.seriesStartTime)
  return {
    frequency: isSameRule ? movedWeekday(next.frequency, from + after, to + after) : next.frequency,
    seriesStartTime: keepsStart ? startOfDay(to + after, zone) : next.seriesStartTime,
    daysAfter: after,
  }
}

/** A new repetition holds for all later visits: a day that was moved with all that follow doesn't stand against it. */
const withoutLaterRhythms = ({ changes = [], ...series }: StoredSeries, day: number): StoredSeries => ({
  ...series,
  changes: changes.map(({ from, plan }) => {
    if (from <= day) return { from, plan }
    const { frequency, seriesStartTime, daysAfter: after, ...values } = plan
    return { from, plan: values }
  }),
})

/** When the nights get to the other side of midnight, the last one stays the last one. */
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

/** A moved visit takes the place of the later one on whose day it lands, unless that one is a matter of its own. */
function dayOfSaved(change: Change, there: StoredVisit | undefined) {
  const { old, own, from, move, zone } = change
  if (from < own) return from
  if (move.from === move.to) return own
  // Beside an earlier one it stands for itself, and leaves its day to the next.
  if (move.to < own) return hasVisit(change, own) ? null : own
  const mayReplace = !there || (isUntouched(there) && !isChangedAlone(old, there, zone))
  return move.to > own && hasVisit(change, move.to) && mayReplace ? move.to : own
}

/** Whether a visit that moves along with its series finds a place on a day. */
const isOpen = (change: Change, day: number) =>
  hasVisit(change, day) && day > change.from && !isGone(change.old, day, change.zone)

/** What was changed from a visit on still begins with it when it moves along. */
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

/** The same changes, some of them from another day on. */
const beginning = (changes: PlanChange[], beginOf: (from: number) => number) =>
  changes.reduce((sum, { from, plan }) => withChange(sum, beginOf(from), plan), {
    changes: [] as PlanChange[],
  }).changes

/** Where a visit was deleted alone, none comes back when it would move along; nor where the saved one has left. */
function goneAfter(change: Change, savedDay: number | null) {
  const { old, own, move, zone } = change
  const gone = old.gone.map((moment) => {
    const day = dayOf(moment, zone)
    const moved = day + move.to - move.from
    const changesPlace = !hasVisit(change, day) && hasVisit(change, moved) && !hadVisit(change, moved)
    return day > own && changesPlace ? startOfDay(moved, zone) : moment
  })
  // One that no longer repeats still is the visit of its day when the series gets a later end again.
  const hasLeft = hasVisit(change, own) ? savedDay !== null && savedDay > own : savedDay === null
  return hasLeft ? [...gone, startOfDay(own, zone)] : gone
}
