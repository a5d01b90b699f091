import type { RecurrenceRecord, SeriesScope } from '../../src/model/visit/VisitRecord'
import type { Person } from '../session'
import { OtherAnswer, unknown } from '../refusal'
import { isSameFrequency, occurrenceOn, occurrences, readFrequency } from '../series'
import { instantFrom } from '../wire'
import { dayOf, startOfDay, weekdayOf } from '../zone'
import type { Body } from './documentation'
import { isSamePlan } from './plan'
import {
  isTask,
  isUntouched,
  occurrenceOf,
  planOf,
  type StoredSeries,
  type StoredVisit,
  type Visit,
} from './Visit'
import type { Visits } from './Visits'

const minute = 60_000

type Repetition = Pick<StoredSeries, 'frequency' | 'seriesStartTime' | 'seriesEndTime'>

/** The repetition that a saved visit asks for; what it doesn't say stays. */
function repetitionFrom(sent: Partial<RecurrenceRecord> | undefined, stored: Repetition): Repetition {
  const { frequency = stored.frequency, seriesStartTime, seriesEndTime = stored.seriesEndTime } = sent ?? {}
  readFrequency(frequency)
  return {
    frequency: frequency || null,
    seriesStartTime: instantFrom(seriesStartTime) ?? stored.seriesStartTime,
    seriesEndTime: instantFrom(seriesEndTime),
  }
}

/** Opening the series tab already drops the seconds. */
const isSameMinute = (one: number | null, other: number | null) =>
  one === other || (one !== null && other !== null && Math.floor(one / minute) === Math.floor(other / minute))

const isSameRepetition = (one: Repetition, other: Repetition) =>
  isSameFrequency(one.frequency, other.frequency) &&
  isSameMinute(one.seriesStartTime, other.seriesStartTime) &&
  isSameMinute(one.seriesEndTime, other.seriesEndTime)

/** The visit of an occurrence, stored or not; where another series has taken over, the one of that day. */
export function occurrenceNamed(visits: Visits, recurrenceId: number, origSlotStart: number): Visit {
  const [stored] = visits.where('series = ? and slotStart = ?', recurrenceId, origSlotStart)
  if (stored) return stored
  const series = visits.series.get(recurrenceId)
  if (series?.continuedBy && origSlotStart >= series.seriesEndTime!) {
    const day = dayOf(origSlotStart, visits.zone)
    for (let next = visits.series.get(series.continuedBy); next; next = visits.series.get(next.continuedBy)) {
      const start = occurrenceOn(next, day, visits.zone)
      if (start !== undefined) return occurrenceNamed(visits, next.id, start)
    }
  }
  const isThere =
    series?.frequency &&
    !series.gone.includes(origSlotStart) &&
    occurrences(series, origSlotStart, origSlotStart + 1, visits.zone).length
  if (!isThere) throw unknown(2019, 'This visit is no longer in its series')
  return occurrenceOf(series, origSlotStart)
}

const following = (visits: Visits, { recurrenceInfo }: Visit) =>
  visits.where('series = ? and slotStart > ?', recurrenceInfo.recurrenceId, recurrenceInfo.origSlotStart)

/** Saves a changed visit for itself or with all that follow it; asks when a series doesn't know which. */
export function saveInSeries(
  visits: Visits,
  before: Visit,
  next: Visit,
  sent: Body,
  scope: SeriesScope | undefined,
  person: Person,
): StoredVisit {
  const series = visits.series.get(before.recurrenceInfo.recurrenceId)!
  const repetition = repetitionFrom(sent.recurrenceInfo?.recurrence, series)
  if (!series.frequency) return saveSingle(visits, series, before, next, repetition, person)
  if (!scope) {
    throw new OtherAnswer(409, {
      modifiedVisits: visits.records(following(visits, before).filter((visit) => visit.changedAlone)),
      hasCriticalChanges: !isSameRepetition(repetition, series),
    })
  }
  if (scope === 'ALL_RECURRING') return saveFollowing(visits, series, before, next, repetition, person)
  const changedAlone = before.changedAlone || !isSamePlan(before, next)
  return visits.save({ ...next, ...(changedAlone && { changedAlone }) }, before, person)
}

/** A visit with a series of its own, which may begin to repeat with this save. */
function saveSingle(
  visits: Visits,
  series: StoredSeries,
  before: Visit,
  next: Visit,
  { frequency, seriesEndTime }: Repetition,
  person: Person,
) {
  const { slotStartTime } = next.recurrenceInfo
  const seriesStartTime = startOfDay(dayOf(slotStartTime, visits.zone), visits.zone)
  visits.series.update({
    ...series,
    ...planOf(next),
    frequency: isTask(next) ? null : frequency,
    seriesStartTime,
    seriesEndTime,
  } as StoredSeries)
  const recurrenceInfo = { ...next.recurrenceInfo, origSlotStart: slotStartTime }
  return visits.save({ ...next, recurrenceInfo }, before, person)
}

/** Ends a series before an occurrence. */
function endSeries(visits: Visits, series: StoredSeries, slotStart: number, continuedBy?: number) {
  const seriesEndTime = Math.min(series.seriesEndTime ?? Infinity, slotStart)
  const gone = [...series.gone, slotStart]
  visits.series.update({ ...series, seriesEndTime, gone, ...(continuedBy && { continuedBy }) })
}

/** "All following": a new series goes on from this visit, and the later visits that are stored go over to it. */
function saveFollowing(
  visits: Visits,
  series: StoredSeries,
  before: Visit,
  next: Visit,
  repetition: Repetition,
  person: Person,
) {
  const { zone } = visits
  const { origSlotStart } = before.recurrenceInfo
  const { slotStartTime } = next.recurrenceInfo
  const [oldDay, newDay] = [dayOf(origSlotStart, zone), dayOf(slotStartTime, zone)]
  const later = following(visits, before)
  const isSameRule = isSameFrequency(repetition.frequency, series.frequency)
  const keepsStart = isSameMinute(repetition.seriesStartTime, series.seriesStartTime)
  if (keepsStart && (newDay !== oldDay || !isSameRule)) repetition.seriesStartTime = startOfDay(newDay, zone)
  if (isSameRule) {
    repetition.frequency = movedWeekday(repetition.frequency, weekdayOf(oldDay), weekdayOf(newDay))
  }
  const continued = visits.newSeries(next, repetition)
  const onDayOf = (slotStart: number) => {
    const start = occurrenceOn(continued, dayOf(slotStart, zone), zone)
    return start === slotStartTime ? undefined : start
  }
  const gone = series.gone.filter((start) => start > origSlotStart).map(onDayOf)
  const { continuedBy } = series
  visits.series.update({ ...continued, continuedBy, gone: gone.filter((start) => start !== undefined) })
  endSeries(visits, series, origSlotStart, continued.id)

  for (const visit of later) {
    const start = onDayOf(visit.recurrenceInfo.origSlotStart)
    const stays = visit.changedAlone || !isUntouched(visit)
    if (start !== undefined) {
      const changed = stays
        ? inSeries(visit, continued.id, start)
        : replanned(visit, occurrenceOf(continued, start))
      visits.save(changed, visit, person)
    } else if (stays) {
      const own = visits.newSeries(visit, { ...repetition, frequency: null, seriesEndTime: null })
      visits.save(inSeries(visit, own.id, visit.recurrenceInfo.slotStartTime), visit, person)
    } else {
      visits.hide(visit)
    }
  }
  const { changedAlone, ...visit } = inSeries(next, continued.id, slotStartTime)
  return visits.save(visit, before, person)
}

const inSeries = (visit: Visit, recurrenceId: number, origSlotStart: number): Visit => ({
  ...visit,
  recurrenceInfo: { ...visit.recurrenceInfo, recurrenceId, origSlotStart },
})

/** When an occurrence moves to another weekday, the others of its weekday go along. */
function movedWeekday(frequency: string | null, from: number, to: number) {
  const { weekdays, interval } = readFrequency(frequency)!
  if (!weekdays || from === to) return frequency
  const moved = [...new Set(weekdays.map((day) => (day === from ? to : day)))].toSorted(
    (one, other) => one - other,
  )
  return `weekdays: ${moved.join(',')}${interval > 7 ? `;weeks: ${interval / 7}` : ''}`
}

/** A later visit with the new values of its series; its carers stay, at the same place of the new slot. */
function replanned(visit: StoredVisit, plan: Visit): Visit {
  const { slotStartTime, slotEndTime, duration } = plan.recurrenceInfo
  const next: Visit = {
    ...visit,
    requiredUsers: plan.requiredUsers,
    requiredCompliances: plan.requiredCompliances,
    description: plan.description,
    visitTypeId: plan.visitTypeId,
    serviceFormId: plan.serviceFormId,
    services: plan.services,
    taskType: plan.taskType,
    recurrenceInfo: plan.recurrenceInfo,
  }
  const old = visit.recurrenceInfo
  const isSameTime = old.slotStartTime === slotStartTime && old.duration === duration
  if (visit.plannedStartTime === null || isSameTime) return next
  const latest = Math.max(slotStartTime, slotEndTime - duration * minute)
  const moved = slotStartTime + Math.max(0, visit.plannedStartTime - old.slotStartTime)
  next.plannedStartTime = Math.min(moved, latest)
  next.plannedEndTime = next.plannedStartTime + duration * minute
  return next
}

/** Deletes a visit, alone or with all that follow it; asks when a series doesn't know which. */
export function deleteInSeries(visits: Visits, visit: Visit, scope: SeriesScope | undefined) {
  const { recurrenceId, origSlotStart } = visit.recurrenceInfo
  const series = visits.series.get(recurrenceId)!
  const later = series.frequency ? following(visits, visit).filter(isUntouched) : []
  if (series.frequency && !scope) {
    const others = later.filter((one) => !one.changedAlone && one.nurse_id !== null)
    throw new OtherAnswer(409, {
      modifiedVisits: visits.records(later.filter((one) => one.changedAlone)),
      allocatedVisits: visits.records(others),
    })
  }
  if (series.frequency && scope === 'ALL_RECURRING') {
    for (const one of later) visits.hide(one)
    if (visit.id && isUntouched(visit)) visits.hide(visit as StoredVisit)
    endSeries(visits, series, origSlotStart)
  } else {
    if (visit.id) visits.hide(visit as StoredVisit)
    visits.series.update({ ...series, gone: [...series.gone, origSlotStart] })
  }
}
