import { isSameFrequency } from '../series'
import { dayOf, startOfDay } from '../zone'
import { isSamePlan } from './plan'
import { isSameMinute, movedWeekday, type Repetition } from './repetition'
import {
  changedPlan,
  isPlannedOn,
  type Plan,
  planOn,
  type Rhythm,
  type StoredSeries,
  visitOn,
  withChange,
} from './seriesPlan'
import { isUntouched, type StoredVisit, type Visit } from './Visit'
import type { Visits } from './Visits'

/** What "all following" makes of a series, and for which day each of its visits stands then. Nothing is stored here. */

/** The day by which a series knows a visit, wherever that has been moved since. */
export const dayNamed = ({ recurrenceInfo }: Visit, zone: string) => dayOf(recurrenceInfo.origSlotStart, zone)

/** The stored visits of the days after a visit's own. */
export const laterVisits = (visits: Visits, visit: Visit) =>
  visits.where(
    'series = ? and slotStart >= ?',
    visit.recurrenceInfo.recurrenceId,
    startOfDay(dayNamed(visit, visits.zone) + 1, visits.zone),
  )

export const isGone = ({ gone }: StoredSeries, day: number, zone: string) =>
  gone.some((moment) => dayOf(moment, zone) === day)

export const isChangedAlone = (series: StoredSeries, visit: Visit, zone: string) =>
  !isSamePlan(visit, visitOn(series, dayNamed(visit, zone), zone))

/** What begins at the end of a series is no longer planned. */
export const endedBefore = (series: StoredSeries, day: number, zone: string): StoredSeries => ({
  ...series,
  seriesEndTime: Math.min(series.seriesEndTime ?? Infinity, startOfDay(day, zone) - 1),
})

interface Change {
  old: StoredSeries
  series: StoredSeries
  /** The day of the saved visit, from which the change holds. */
  from: number
  /** From which day to which the save moves its visit; the others move as far. */
  move: Move
  zone: string
}
interface Move {
  from: number
  to: number
}

const hadVisit = ({ old, zone }: Change, day: number) => isPlannedOn(old, day, zone)
const hasVisit = ({ series, zone }: Change, day: number) => isPlannedOn(series, day, zone)

export interface Following {
  series: StoredSeries
  /** The day for which the saved visit stands from now on; null when it no longer repeats. */
  day: number | null
  /** The same of each later one; null when the new plan has none for it. */
  later: { visit: StoredVisit; day: number | null }[]
  /** All visits only get to the other side of midnight. */
  isSameNight?: boolean
  /** No repetition has the days on which they would be then. */
  isImpossible?: boolean
  /** One that stands for itself from now on, where it would come to the day of another. */
  apart?: { visit: Visit; plan: Plan; day: number } | null
}

export function followingOf(
  visits: Visits,
  old: StoredSeries,
  before: Visit,
  next: Visit,
  repetition: Repetition,
): Following {
  const { zone } = visits
  const from = dayNamed(before, zone)
  const move = moveOf(old, before, next, zone)
  const series = repetition.frequency
    ? withChange({ ...old, seriesEndTime: endAfter(old, repetition) }, from, {
        ...changedPlan(before, next, zone),
        ...changedRhythm(planOn(old, from, zone), repetition, move, zone),
      })
    : endedBefore(old, from, zone)
  const change = { old, series, from, move, zone }

  const later = new Map(laterVisits(visits, before).map((visit) => [dayNamed(visit, zone), visit]))
  const day = dayOfSaved(change, later.get(move.to))
  const staying = new Set(
    [...later.keys()].filter((name) => hasVisit(change, name) || !hadVisit(change, name)),
  )
  const days = Array.from(later, ([name, visit]) => {
    if (staying.has(name)) return { visit, day: name === day ? null : name }
    const moved = name + move.to - move.from
    const isFree = moved !== day && !staying.has(moved) && isOpen(change, moved)
    // A cancelled one stands for the new day too: nobody is to come that week.
    return { visit, day: isFree ? moved : null }
  })
  return {
    series: { ...series, gone: goneAfter(change, day) },
    day: repetition.frequency ? day : null,
    later: days,
  }
}

function moveOf(old: StoredSeries, before: Visit, next: Visit, zone: string): Move {
  const name = dayNamed(before, zone)
  const day = dayOf(before.recurrenceInfo.slotStartTime, zone)
  const to = dayOf(next.recurrenceInfo.slotStartTime, zone)
  // Moved with its series, a visit may keep the name of a day that has none any more.
  const from = isPlannedOn(old, name, zone) ? name : day
  return { from, to: day === to ? from : to }
}

const endAfter = ({ seriesEndTime }: StoredSeries, repetition: Repetition) =>
  isSameMinute(repetition.seriesEndTime, seriesEndTime) ? seriesEndTime : repetition.seriesEndTime

function changedRhythm(old: Rhythm, next: Repetition, { from, to }: Move, zone: string): Partial<Rhythm> {
  const isSameRule = isSameFrequency(next.frequency, old.frequency)
  const keepsStart = isSameMinute(next.seriesStartTime, old.seriesStartTime)
  if (isSameRule && keepsStart && from === to) return {}
  return {
    frequency: isSameRule ? movedWeekday(next.frequency, from, to) : next.frequency,
    seriesStartTime: keepsStart ? startOfDay(to, zone) : next.seriesStartTime,
  }
}

/** A moved visit takes the place of the one on whose day it lands, unless that one is a matter of its own. */
function dayOfSaved(change: Change, there: StoredVisit | undefined) {
  const { old, from, move, zone } = change
  const mayReplace = !there || (isUntouched(there) && !isChangedAlone(old, there, zone))
  const isMoved = move.from !== move.to && move.to > from
  return isMoved && hasVisit(change, move.to) && mayReplace ? move.to : from
}

/** Whether a visit that moves along with its series finds a place on a day. */
const isOpen = (change: Change, day: number) =>
  hasVisit(change, day) && day > change.from && !isGone(change.old, day, change.zone)

/** Where a visit was deleted alone, none comes back when it would move along; nor where the saved one has left. */
function goneAfter(change: Change, savedDay: number) {
  const { old, from, move, zone } = change
  const gone = old.gone.map((moment) => {
    const day = dayOf(moment, zone)
    const moved = day + move.to - move.from
    const changesPlace = !hasVisit(change, day) && hasVisit(change, moved) && !hadVisit(change, moved)
    return day > from && changesPlace ? startOfDay(moved, zone) : moment
  })
  return savedDay !== from && hasVisit(change, from) ? [...gone, startOfDay(from, zone)] : gone
}
