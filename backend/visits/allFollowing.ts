import { TIME_DAY, TIME_MINUTE } from '../../src/common/constants'
import { instantOf, localTime } from '../zone'
import type { Edit, Following } from './followingDays'
import type { Series } from './Series'
import { daysAfter, joinPlans, planOfVisit, withPlan } from './seriesPlan'
import { isUntouched, latestStart, type Visit } from './Visit'
import type { Visits } from './Visits'

/** Saves a visit with "all following": only what the save has changed passes on to the later visits of the series. */
export function saveFollowing(visits: Visits, old: Series, edit: Edit, { series, day, later }: Following) {
  const { before, next, person } = edit
  visits.changeSeries(series.record)
  for (const { visit, day: newDay } of later) {
    if (newDay === null) {
      visits.hide(visit)
      continue
    }
    const changed = isUntouched(visit)
      ? onDay(replanned(visit, old, series, newDay), series, newDay)
      : newDay === old.dayOf(visit)
        ? visit
        : onDay(visit, series, newDay)
    if (JSON.stringify(changed) !== JSON.stringify(visit)) visits.save(changed, visit, person)
  }
  return day === null ? saveApart(visits, edit) : visits.save(onDay(next, series, day), before, person)
}

/** A visit that no longer repeats gets a series of its own. */
function saveApart(visits: Visits, { before, next, person }: Edit) {
  const { id: recurrenceId } = visits.newSeries(next)
  const { slotStartTime: origSlotStart } = next.recurrenceInfo
  const recurrenceInfo = { ...next.recurrenceInfo, recurrenceId, origSlotStart }
  return visits.save({ ...next, recurrenceInfo }, before, person)
}

/** The visit, belonging to this day of the series. */
const onDay = (visit: Visit, series: Series, day: number): Visit => ({
  ...visit,
  recurrenceInfo: { ...visit.recurrenceInfo, origSlotStart: series.origSlotStartOn(day) },
})

/** A later visit with the changes of its series; whatever was changed for that visit alone stays. */
function replanned(visit: Visit, old: Series, series: Series, newDay: number) {
  const { zone } = old
  const day = old.dayOf(visit)
  const [present, planned] = [planOfVisit(visit, zone), planOfVisit(old.visitOn(day), zone)]
  const next = series.planOn(newDay)
  const plan = joinPlans(present, planned, next)
  const isOnItsDay = daysAfter(present) === daysAfter(planned)
  // A visit moved to another day on its own only takes the new clock time.
  const isSameTime = (present.time - planned.time) % TIME_DAY === 0
  if (!isOnItsDay && isSameTime) plan.time = present.time + next.time - planned.time
  const days = isOnItsDay ? newDay - day : 0
  return withCarerTimes(withPlan(visit, plan, day + days, zone), visit, days, zone)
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
