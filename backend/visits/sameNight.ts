import { longestNightShift } from '../../src/common/sameNight'
import { isSameFrequency } from '../series'
import { dayOf, instantOf, localTime, startOfDay } from '../zone'
import { dayNamed, type Following, isGone } from './followingDays'
import { isSameMinute, movedWeekday, type Repetition } from './repetition'
import {
  changedPlan,
  isPlannedOn,
  type PlanChange,
  plannedDays,
  planOn,
  type StoredSeries,
  visitOn,
  withChange,
} from './seriesPlan'
import type { StoredVisit, Visit } from './Visit'

/**
 * "All following" for nights that only get to the other side of midnight: 00:15 in place of 23:30. Each visit stays with its
 * night, with its carers and what was changed for it alone; so all of them get another day.
 */

const dayLength = 86_400_000

/** By how many days the nights of a series move with a visit; 0 when it moves to another night, or stays on its side. */
export function nightMove(
  series: StoredSeries,
  before: Visit,
  next: Visit,
  repetition: Repetition,
  zone: string,
) {
  const [old, { slotStartTime }] = [before.recurrenceInfo, next.recurrenceInfo]
  const name = dayNamed(before, zone)
  // Moved with its series, a visit may keep the name of a day that has none any more.
  const from = isPlannedOn(series, name, zone) ? name : dayOf(old.slotStartTime, zone)
  const { day, time } = localTime(slotStartTime, zone)
  const plan = planOn(series, name, zone)
  const isSameNight =
    slotStartTime !== old.slotStartTime &&
    Math.abs(day - from) === 1 &&
    Math.abs((day - from) * dayLength + time - plan.time) < longestNightShift &&
    isSameFrequency(repetition.frequency, plan.frequency) &&
    isSameMinute(repetition.seriesStartTime, plan.seriesStartTime)
  return isSameNight ? day - from : 0
}

interface Nights {
  /** The saved visit's. */
  from: number
  /** The first one with a time of its own: from there on all stay. */
  until: number
  days: number
  zone: string
}

export function followingNights(
  old: StoredSeries,
  before: Visit,
  next: Visit,
  days: number,
  { seriesEndTime }: Repetition,
  stored: StoredVisit[],
  zone: string,
): Following {
  const from = dayNamed(before, zone)
  const isNewEnd = !isSameMinute(seriesEndTime, old.seriesEndTime)
  const until = ownTimeAfter(isNewEnd ? { ...old, seriesEndTime } : old, from, zone)
  const nights = { from, until, days, zone }
  const plan = changedPlan(before, next, zone)
  const moved = withMovedNights(old, plan, nights)
  const series = { ...moved, seriesEndTime: isNewEnd ? seriesEndTime : movedEnd(old, moved, nights) }

  const dayAfter = (day: number) => (day > from && day < until ? day + days : day)
  const has = (day: number) => isPlannedOn(series, day, zone)
  // It comes to the day of the first one that stays, and stands for itself.
  const last = days > 0 && until < Infinity ? until - 1 : null
  const later = stored
    .map((visit) => ({ visit, name: dayNamed(visit, zone) }))
    .filter(({ name }) => name !== last)
    .map(({ visit, name }) => {
      const isOver = isNewEnd && isPlannedOn(old, name, zone) && !has(dayAfter(name))
      return { visit, day: isOver ? null : dayAfter(name) }
    })
  const gone = old.gone.flatMap((moment) => {
    const day = dayOf(moment, zone)
    if (day === last) return []
    return dayAfter(day) === day ? moment : startOfDay(dayAfter(day), zone)
  })
  const emptied = days > 0 ? from : until - 1
  if (emptied < Infinity && has(emptied)) gone.push(startOfDay(emptied, zone))
  const isApart = days > 0 ? from === last : has(from) || later.some(({ day }) => day === from)
  return {
    series: { ...series, gone },
    day: isApart ? null : from + Math.max(days, 0),
    later,
    apart: last !== null && last > from ? lastNight(old, plan, stored, { ...nights, until: last }) : null,
    isSameNight: true,
    isImpossible: !hasAllNights(old, moved, nights),
  }
}

function ownTimeAfter(series: StoredSeries, from: number, zone: string) {
  const change = series.changes?.find(({ from: day, plan }) => day > from && plan.time !== undefined)
  if (change)
    for (const day of plannedDays(series, change.from, Infinity, zone))
      if (!isGone(series, day, zone)) return change.from
  return Infinity
}

/** The series with a changed plan for the nights that move; what was changed from one of them on moves along. */
function withMovedNights(old: StoredSeries, plan: PlanChange['plan'], { from, until, days, zone }: Nights) {
  const rhythmOn = (day: number) => {
    const { frequency, seriesStartTime } = planOn(old, day, zone)
    return { frequency, seriesStartTime }
  }
  const { changes = [] } = old
  /** Counted from one of its days, though it may have ended or changed before that. */
  const movedRhythm = (day: number) => {
    const lasting = { ...old, changes: changes.filter((change) => change.from <= day), seriesEndTime: null }
    const [first] = plannedDays(lasting, day, Infinity, zone)
    const { frequency } = rhythmOn(day)
    return {
      frequency: movedWeekday(frequency, first!, first! + days, true),
      seriesStartTime: startOfDay(first! + days, zone),
    }
  }
  const earlier = changes.filter((change) => change.from <= from)
  let series = withChange({ ...old, changes: earlier }, from, { ...plan, ...movedRhythm(from) })
  for (const { from: day, plan: change } of changes.slice(earlier.length)) {
    if (day < until) {
      const rhythm = change.frequency === undefined ? {} : movedRhythm(day)
      series = withChange(series, day + days, { ...change, ...rhythm })
    } else {
      series = withChange(series, day, day === until ? { ...rhythmOn(day), ...change } : change)
    }
  }
  return series
}

/** The last night stays the last one. */
function movedEnd(old: StoredSeries, next: StoredSeries, { until, days, zone }: Nights) {
  if (old.seriesEndTime === null || until < Infinity) return old.seriesEndTime
  const { day, time } = localTime(old.seriesEndTime, zone)
  const isIn = planOn(old, day, zone).time < time
  if (isIn === planOn(next, day + days, zone).time < time) return instantOf({ day: day + days, time }, zone)
  return startOfDay(day + days + (isIn ? 1 : 0), zone) - 1
}

/** The Monday after a Sunday belongs to another week: no repetition of every other week has such nights. */
function hasAllNights(old: StoredSeries, next: StoredSeries, { from, until, days, zone }: Nights) {
  const end = Math.min(until - Math.max(days, 0), from + 366)
  const daysOf = (series: StoredSeries, moved: number) =>
    end > from
      ? Array.from(
          plannedDays({ ...series, seriesEndTime: null }, from + 1 + moved, end + moved, zone),
          (day) => day - moved,
        )
      : []
  return String(daysOf(old, 0)) === String(daysOf(next, days))
}

/** The visit of the last night that moves, stored or not, and its new plan. */
function lastNight(old: StoredSeries, plan: PlanChange['plan'], stored: StoredVisit[], nights: Nights) {
  const { until: day, zone } = nights
  const known = stored.find((visit) => dayNamed(visit, zone) === day)
  if (!known && (isGone(old, day, zone) || !isPlannedOn(old, day, zone))) return null
  const changes = old.changes?.filter((change) => change.from <= day)
  const series = withMovedNights({ ...old, changes }, plan, { ...nights, until: Infinity })
  return { visit: known ?? visitOn(old, day, zone), plan: planOn(series, day + 1, zone), day: day + 1 }
}
