import { TIME_DAY, TIME_MINUTE } from '../../src/common/constants'
import { longestNightShift } from '../../src/common/sameNight'
import type { StayingValues } from '../../src/model/visit/VisitRecord'
import { isSameFrequency } from '../frequency'
import type { Person } from '../session'
import { dayOf, instantOf, localTime, startOfDay } from '../zone'
import { isSamePlan } from './plan'
import { isSameMinute, movedWeekday, type Repetition } from './repetition'
import type { Series } from './Series'
import { changedPlan, isSameValue, type PlanChange, type StoredSeries, withChange } from './seriesPlan'
import { isUntouched, type StoredVisit, type Visit } from './Visit'
import type { Visits } from './Visits'

/**
 * Works out how "all following" changes a series, and to which of its days each visit belongs afterwards. Stores nothing.
 * A `day` is always a day of the series, even if its visit has been moved to another date.
 */

/** A visit before and after somebody in the office has changed it. */
export interface Edit {
  before: Visit
  next: Visit
  person: Person
}

/** The stored visits of a series after a day. */
export const visitsAfter = (visits: Visits, { record, zone }: Series, day: number) =>
  visits.where('series = ? and slotStart >= ?', record.id, startOfDay(day + 1, zone))

export const isChangedAlone = (series: Series, visit: Visit) =>
  !isSamePlan(visit, series.visitOn(series.dayOf(visit)))

/** Ends a series before a day's visit. What begins at the end is no longer planned. */
export function endedBefore(series: Series, day: number) {
  const date = day + series.daysAfter(day)
  // The previous night's visit may be on the same date.
  const isSecond = day - 1 + series.daysAfter(day - 1) >= date
  const end = isSecond ? series.startOn(day) : startOfDay(date, series.zone) - 1
  return series.with({ seriesEndTime: Math.min(series.record.seriesEndTime ?? Infinity, end) })
}

export interface Following {
  series: Series
  /** The saved visit's day from now on; null if it leaves the series. */
  day: number | null
  /** The same for each later visit; null for those that the new plan has no day for. */
  later: { visit: StoredVisit; day: number | null }[]
  staying?: StayingValues
}

/** A save moves its visit from one day to another; the later visits move as far. */
interface Move {
  /** `savedDay`, or where the visit takes place if its series has moved and plans nothing for `savedDay` any more. */
  from: number
  to: number
  /** The visits' new start time, if it changes. */
  time?: number
}

interface SeriesChange {
  old: Series
  series: Series
  /** Earlier changes that still apply. */
  kept: PlanChange[]
  /** The saved visit's day so far. */
  savedDay: number
  /** The first day to which the change applies: before `savedDay` if the visit moves to an earlier day. */
  firstDay: number
  move: Move
  /** What the save changes for all that follow. */
  plan: PlanChange['plan']
}

export function followingOf(visits: Visits, old: Series, edit: Edit, repetition: Repetition): Following {
  const change = changeOf(visits, old, edit, repetition)
  const later = laterVisits(visits, change)
  const day = repetition.frequency ? dayOfSaved(change, later.get(change.move.to)) : null
  const series = withMovedChanges(change).with({ gone: goneAfter(change, day) })
  const staying = stayingValues(series, change.firstDay, change.plan)
  return { series, day, later: withNewDays(later, change, day), staying }
}

/** The stored visits after the saved one, by their days so far. */
function laterVisits(visits: Visits, { old, series, savedDay }: SeriesChange) {
  // If the visit had been moved to an earlier day, the series may now end before the visit's own day in it.
  const { seriesEndTime: end } = series.record
  const isNewEnd = end !== null && end !== old.record.seriesEndTime
  const after = isNewEnd ? Math.min(savedDay, dayOf(end, old.zone)) : savedDay
  const later = new Map(visitsAfter(visits, old, after).map((visit) => [old.dayOf(visit), visit]))
  later.delete(savedDay)
  return later
}

/** Visits whose days are still in the series stay there. The others move as far as the saved one, if there is room. */
function withNewDays(later: Map<number, StoredVisit>, change: SeriesChange, newDay: number | null) {
  const { old, series, move } = change
  const unmoved = new Set([...later.keys()].filter((day) => series.hasVisitOn(day) || !old.hasVisitOn(day)))
  return Array.from(later, ([day, visit]) => {
    if (unmoved.has(day)) return { visit, day: day === newDay ? null : day }
    const moved = day + move.to - move.from
    const isFree = moved !== newDay && !unmoved.has(moved) && isOpen(change, moved)
    // A visit that is over, cancelled or changed on its own keeps its day, whatever the new plan: nobody should come a
    // second time.
    const isOnlyPlanned = isUntouched(visit) && !isChangedAlone(old, visit)
    return { visit, day: isFree ? moved : isOnlyPlanned ? null : day }
  })
}

function changeOf(visits: Visits, old: Series, edit: Edit, repetition: Repetition): SeriesChange {
  const { before, next } = edit
  const savedDay = old.dayOf(before)
  if (!repetition.frequency) {
    const move = { from: savedDay, to: savedDay }
    const series = endedBefore(old, savedDay)
    return { old, series, kept: [], savedDay, firstDay: savedDay, move, plan: {} }
  }
  const stored = old.recurrenceOn(savedDay)
  const isNewRhythm =
    !isSameFrequency(repetition.frequency, stored.frequency) ||
    !isSameMinute(repetition.seriesStartTime, stored.seriesStartTime)
  const move = moveOf(old, edit, isNewRhythm)
  const isEarlier = move.to < Math.min(move.from, savedDay)
  const firstDay = isEarlier && isFreeBetween(visits, old, move.to, savedDay) ? move.to : savedDay
  const { time, ...values } = changedPlan(before, next, old.zone)
  const plan = {
    ...values,
    ...(move.time !== undefined && { time: move.time }),
    ...((isNewRhythm || move.from !== move.to) &&
      changedRhythm(stored, repetition, move, old.daysAfter(savedDay), old.zone)),
  }
  const { changes = [] } = isNewRhythm ? withoutLaterRhythms(old.record, savedDay) : old.record
  const kept = beginning(changes, (begin) => (begin <= savedDay ? Math.min(begin, firstDay) : begin))
  const changed = old.with(withChange({ changes: kept }, firstDay, plan))
  const isNewEnd = !isSameMinute(repetition.seriesEndTime, old.record.seriesEndTime)
  const seriesEndTime = isNewEnd ? repetition.seriesEndTime : movedEnd(old, changed)
  return { old, series: changed.with({ seriesEndTime }), kept, savedDay, firstDay, move, plan }
}

const kinds: Partial<Record<keyof PlanChange['plan'], keyof StayingValues>> = {
  description: 'instructions',
  services: 'services',
  time: 'times',
  length: 'times',
  flexibleStart: 'times',
}

/** The days of a series from a day on, for a little more than a year: yearly visits have at least one there. */
const daysOfYear = (series: Series, from: number) => series.days(from, from + 400)

/** What later visits keep because of a later change, and from when, although this save changes it for earlier ones. */
function stayingValues(series: Series, firstDay: number, plan: PlanChange['plan']) {
  const staying: StayingValues = {}
  const { frequency, seriesStartTime, daysAfter, ...values } = plan
  const names = Object.keys(values) as (keyof typeof values)[]
  for (const { from: begin, plan: later } of series.record.changes ?? []) {
    const kept = names.filter((name) => name in later && !isSameValue(later[name], values[name]))
    const [day] = begin > firstDay && kept.length ? daysOfYear(series, begin) : []
    if (day !== undefined) for (const name of kept) staying[kinds[name] ?? 'details'] ??= series.startOn(day)
  }
  if (frequency) {
    const throughout = series.with(withoutLaterRhythms(series.record, firstDay))
    const changed = [...daysOfYear(throughout, firstDay)]
    const other = [...daysOfYear(series, firstDay)].find((day, place) => day !== changed[place])
    if (other !== undefined) staying.days = series.startOn(other)
  }
  return staying
}

function moveOf(old: Series, { before, next }: Edit, isNewRhythm: boolean): Move {
  const savedDay = old.dayOf(before)
  const after = old.daysAfter(savedDay)
  const was = localTime(before.recurrenceInfo.slotStartTime, old.zone)
  const is = localTime(next.recurrenceInfo.slotStartTime, old.zone)
  // After its series has moved, a visit may belong to a day on which none is planned any more.
  const from = old.hasVisitOn(savedDay) ? savedDay : was.day - after
  const isMoved = was.day !== is.day || was.time !== is.time
  // A night visit that only moves across midnight still belongs to the same night.
  const time = (is.day - from) * TIME_DAY + is.time
  const isSameNight =
    is.day !== from + after && Math.abs(time - old.planOn(savedDay).time) < longestNightShift
  if (isMoved && isSameNight && !isNewRhythm) return { from, to: from, time }
  const to = was.day === is.day ? from : is.day - after
  return { from, to, ...(was.time !== is.time && { time: is.time + after * TIME_DAY }) }
}

/** Whether a series has no visit in [from, to). */
function isFreeBetween(visits: Visits, series: Series, from: number, to: number) {
  for (const day of series.days(from, to)) if (!series.isGone(day)) return false
  return !visits.ofSeries(series.record.id, from, to).length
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
const withoutLaterRhythms = ({ changes = [] }: StoredSeries, day: number) => ({
  changes: changes.map(({ from, plan }) => {
    if (from <= day) return { from, plan }
    const { frequency, seriesStartTime, daysAfter, ...values } = plan
    return { from, plan: values }
  }),
})

/** When night visits move across midnight, the series still ends with the same night. */
function movedEnd(old: Series, next: Series) {
  const { seriesEndTime: end } = old.record
  if (end === null) return null
  let [, last] = old.daysTouching(end, end + 1)
  while (old.startOn(last) >= end) last--
  const days = next.daysAfter(last) - old.daysAfter(last)
  if (!days) return end
  const { day, time } = localTime(end, old.zone)
  const moved = instantOf({ day: day + days, time }, old.zone)
  return Math.min(Math.max(moved, next.startOn(last) + TIME_MINUTE), next.startOn(last + 1))
}

/** A moved visit replaces the later one on whose day it lands, unless that one was started, cancelled or changed on its own. */
function dayOfSaved({ old, series, savedDay, firstDay, move }: SeriesChange, there: StoredVisit | undefined) {
  if (firstDay < savedDay) return firstDay
  if (move.from === move.to) return savedDay
  // Moved back among earlier visits, it leaves the series, and a later visit takes its day.
  if (move.to < savedDay) return series.hasVisitOn(savedDay) ? null : savedDay
  const mayReplace = !there || (isUntouched(there) && !isChangedAlone(old, there))
  return move.to > savedDay && series.hasVisitOn(move.to) && mayReplace ? move.to : savedDay
}

/** Whether a visit that moves with its series can take this day. */
const isOpen = ({ old, series, firstDay }: SeriesChange, day: number) =>
  series.hasVisitOn(day) && day > firstDay && !old.isGone(day)

/** A change that began with a certain visit still begins with it after the visit has moved. */
function withMovedChanges({ old, series, kept, savedDay, firstDay, move, plan }: SeriesChange): Series {
  const days = move.to - move.from
  if (!days) return series
  const beginOf = (begin: number) => {
    if (begin <= savedDay) return begin
    const [first] = daysOfYear(old.with({ seriesEndTime: null }), begin)
    const isMoved =
      first !== undefined &&
      !series.hasVisitOn(first) &&
      old.hasVisitOn(first) &&
      series.hasVisitOn(first + days)
    return isMoved ? first + days : begin
  }
  return series.with(withChange({ changes: beginning(kept, beginOf) }, firstDay, plan))
}

/** The same changes, each beginning on the day that `beginOf` gives. */
const beginning = (changes: PlanChange[], beginOf: (from: number) => number) =>
  changes.reduce((sum, { from, plan }) => withChange(sum, beginOf(from), plan), {
    changes: [] as PlanChange[],
  }).changes

/** Days that stay empty, even when the series moves: where a single visit was deleted, and where the saved one has left. */
function goneAfter({ old, series, savedDay, move }: SeriesChange, newDay: number | null) {
  const gone = old.record.gone.map((moment) => {
    const day = dayOf(moment, old.zone)
    const moved = day + move.to - move.from
    const changesPlace = !series.hasVisitOn(day) && series.hasVisitOn(moved) && !old.hasVisitOn(moved)
    return day > savedDay && changesPlace ? startOfDay(moved, old.zone) : moment
  })
  // A visit that no longer repeats still covers its day if the series is extended again.
  const hasLeft = series.hasVisitOn(savedDay) ? newDay !== null && newDay > savedDay : newDay === null
  return hasLeft ? [...gone, startOfDay(savedDay, old.zone)] : gone
}
