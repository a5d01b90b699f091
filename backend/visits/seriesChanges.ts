import type { SeriesScope } from '../../src/model/visit/VisitRecord'
import type { Person } from '../session'
import { OtherAnswer, unknown } from '../refusal'
import { dayOf, startOfDay } from '../zone'
import { saveFollowing } from './allFollowing'
import { dayNamed, endedBefore, followingOf, isChangedAlone, isGone, laterVisits } from './followingDays'
import { isSameRepetition, type Repetition, repetitionFrom } from './repetition'
import { isPlannedOn, recurrenceOn, type StoredSeries, visitOn } from './seriesPlan'
import { isTask, isUntouched, planOf, startOf, type StoredVisit, type Visit } from './Visit'
import type { Visits } from './Visits'
import type { Body } from '../wire'

/** The visit of a series on the day of a slot, stored or not. */
export function occurrenceNamed(visits: Visits, recurrenceId: number, origSlotStart: number): Visit {
  const day = dayOf(origSlotStart, visits.zone)
  const visit = visits.ofSeries(recurrenceId, day)[0] ?? plannedNamed(visits, recurrenceId, day)
  if (!visit) throw unknown(2019, 'This visit is no longer in its series')
  return visit
}

function plannedNamed(visits: Visits, recurrenceId: number, day: number) {
  const { zone } = visits
  const series = visits.series.get(recurrenceId)
  if (!series || isGone(series, day, zone) || !isPlannedOn(series, day, zone)) return undefined
  const visit = visitOn(series, day, zone)
  return startOf(visit) > visits.serviceEnds(startOf(visit))(visit.client_id) ? undefined : visit
}

/** Saves a changed visit, alone or with all following ones. If it repeats and there is no `scope`, asks which. */
export function saveInSeries(
  visits: Visits,
  before: Visit,
  next: Visit,
  sent: Body,
  scope: SeriesScope | undefined,
  person: Person,
): StoredVisit {
  const series = visits.series.get(before.recurrenceInfo.recurrenceId)!
  const stored = recurrenceOn(series, dayNamed(before, visits.zone), visits.zone)
  const repetition = repetitionFrom(sent.recurrenceInfo?.recurrence, stored)
  if (!series.frequency) return saveSingle(visits, series, before, next, repetition, person)
  if (scope === 'ONLY_THIS') return visits.save(next, before, person)
  const following = followingOf(visits, series, before, next, repetition)
  if (scope) return saveFollowing(visits, series, before, next, following, person)
  const later = following.later.map(({ visit }) => visit)
  const dropped = following.later.filter(({ day }) => day === null).map(({ visit }) => visit)
  const hasCriticalChanges = !isSameRepetition(repetition, stored)
  const { staying: stayingValues = {} } = following
  throw new OtherAnswer(409, {
    ...affected(visits, series, later, dropped),
    hasCriticalChanges,
    stayingValues,
  })
}

/** Later visits that nobody has started: those that were changed one by one, and others that would be taken from their carers. */
function affected(visits: Visits, series: StoredSeries, later: StoredVisit[], dropped: StoredVisit[]) {
  const modified = later.filter((visit) => isUntouched(visit) && isChangedAlone(series, visit, visits.zone))
  const allocated = dropped.filter(
    (visit) => isUntouched(visit) && visit.nurse_id !== null && !modified.includes(visit),
  )
  const recordsByStart = (list: StoredVisit[]) =>
    visits.records(list.toSorted((one, other) => startOf(one) - startOf(other)))
  return { modifiedVisits: recordsByStart(modified), allocatedVisits: recordsByStart(allocated) }
}

/** Saves a visit that doesn't repeat yet; this save may make it repeat. */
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
  visits.changeSeries({
    ...series,
    ...planOf(next),
    frequency: isTask(next) ? null : frequency,
    seriesStartTime,
    seriesEndTime,
  } as StoredSeries)
  const recurrenceInfo = { ...next.recurrenceInfo, origSlotStart: slotStartTime }
  return visits.save({ ...next, recurrenceInfo }, before, person)
}

/** Deletes a visit, alone or with all following ones. If it repeats and there is no `scope`, asks which. */
export function deleteInSeries(visits: Visits, visit: Visit, scope: SeriesScope | undefined) {
  const { recurrenceId, origSlotStart } = visit.recurrenceInfo
  const series = visits.series.get(recurrenceId)!
  const later = series.frequency ? laterVisits(visits, visit).filter(isUntouched) : []
  if (series.frequency && !scope) throw new OtherAnswer(409, affected(visits, series, later, later))
  if (series.frequency && scope === 'ALL_RECURRING') {
    for (const one of later) visits.hide(one)
    if (visit.id && isUntouched(visit)) visits.hide(visit as StoredVisit)
    visits.changeSeries(endedBefore(series, dayNamed(visit, visits.zone), visits.zone))
  } else {
    if (visit.id) visits.hide(visit as StoredVisit)
    visits.changeSeries({ ...series, gone: [...series.gone, origSlotStart] })
  }
}
