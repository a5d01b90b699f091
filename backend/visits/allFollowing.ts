import { TIME_DAY, TIME_MINUTE } from '../../src/common/constants'
import type { Person } from '../session'
import { dayOf, instantOf, localTime, startOfDay } from '../zone'
import { dayNamed, type Following } from './followingDays'
import {
  daysAfter,
  joinPlans,
  namedBy,
  type Plan,
  planOfVisit,
  planOn,
  type StoredSeries,
  visitOn,
  withPlan,
} from './seriesPlan'
import { isUntouched, latestStart, type Visit } from './Visit'
import type { Visits } from './Visits'

/** Saves a visit with "all following": only what the save has changed passes on to the later visits of the series. */
export function saveFollowing(
  visits: Visits,
  old: StoredSeries,
  before: Visit,
  next: Visit,
  { series, day, later }: Following,
  person: Person,
) {
  const { zone } = visits
  visits.changeSeries(series)
  for (const { visit, day: dayAfter } of later) {
    if (dayAfter === null) {
      visits.hide(visit)
      continue
    }
    const changed = isUntouched(visit)
      ? named(replanned(visit, old, series, dayAfter, zone), series, dayAfter, zone)
      : dayAfter === dayNamed(visit, zone)
        ? visit
        : named(visit, series, dayAfter, zone)
    if (JSON.stringify(changed) !== JSON.stringify(visit)) visits.save(changed, visit, person)
  }
  return day === null
    ? saveApart(visits, next, before, person)
    : visits.save(named(next, series, day, zone), before, person)
}

/** A visit that no longer repeats gets a series of its own. */
function saveApart(visits: Visits, visit: Visit, before: Visit, person: Person) {
  const { slotStartTime } = visit.recurrenceInfo
  const seriesStartTime = startOfDay(dayOf(slotStartTime, visits.zone), visits.zone)
  const { id } = visits.newSeries(visit, { frequency: null, seriesStartTime, seriesEndTime: null })
  const recurrenceInfo = { ...visit.recurrenceInfo, recurrenceId: id, origSlotStart: slotStartTime }
  return visits.save({ ...visit, recurrenceInfo }, before, person)
}

function named(visit: Visit, series: StoredSeries, day: number, zone: string): Visit {
  const origSlotStart = namedBy(planOn(series, day, zone), day, zone)
  return { ...visit, recurrenceInfo: { ...visit.recurrenceInfo, origSlotStart } }
}

/** A later visit with the changes of its series; whatever was changed for that visit alone stays. */
function replanned(visit: Visit, old: StoredSeries, series: StoredSeries, day: number, zone: string) {
  const name = dayNamed(visit, zone)
  const [own, before] = [visit, visitOn(old, name, zone)].map((one) => planOfVisit(one, zone)) as [Plan, Plan]
  const planned = planOn(series, day, zone)
  const plan = joinPlans(own, before, planned)
  const isOnItsDay = daysAfter(own) === daysAfter(before)
  // A visit moved to another day on its own only takes the new clock time.
  const isSameTime = (own.time - before.time) % TIME_DAY === 0
  if (!isOnItsDay && isSameTime) plan.time = own.time + planned.time - before.time
  const days = isOnItsDay ? day - name : 0
  return withCarerTimes(withPlan(visit, plan, name + days, zone), visit, days, zone)
}

/**
 * Keeps the carers' time at the same point of the new slot. A time outside the old slot was set for this visit alone: it
 * keeps its clock time.
 */
function withCarerTimes(
  next: Visit,
  { plannedStartTime, recurrenceInfo: old }: Visit,
  days: number,
  zone: string,
): Visit {
  const { slotStartTime, duration } = next.recurrenceInfo
  const isSameTime = old.slotStartTime === slotStartTime && old.duration === duration
  if (plannedStartTime === null || isSameTime) return next
  const isApart = plannedStartTime < old.slotStartTime || plannedStartTime > latestStart(old)
  const moved = slotStartTime + plannedStartTime - old.slotStartTime
  const { day, time } = localTime(plannedStartTime, zone)
  const start = isApart
    ? instantOf({ day: day + days, time }, zone)
    : Math.min(moved, latestStart(next.recurrenceInfo))
  return { ...next, plannedStartTime: start, plannedEndTime: start + duration * TIME_MINUTE }
}
