import type { SeriesScope } from '../../src/model/visit/VisitRecord'
import { OtherAnswer, unknown } from '../refusal'
import { dayOf, startOfDay } from '../zone'
import { saveFollowing } from './allFollowing'
import { type Edit, endedBefore, followingOf, isChangedAlone, visitsAfter } from './followingDays'
import { isSameRepetition, type Repetition, repetitionFrom } from './repetition'
import { Series } from './Series'
import type { StoredSeries } from './seriesPlan'
import { isTask, isUntouched, planOf, startOf, type StoredVisit, type Visit } from './Visit'
import type { Visits } from './Visits'
import type { Body } from '../wire'

/** The visit of a series on the day of a slot, stored or not. */
export function occurrenceOf(visits: Visits, recurrenceId: number, origSlotStart: number): Visit {
  const day = dayOf(origSlotStart, visits.zone)
  const visit = visits.ofSeries(recurrenceId, day)[0] ?? plannedVisit(visits, recurrenceId, day)
  if (!visit) throw unknown(2019, 'This visit is no longer in its series')
  return visit
}

function plannedVisit(visits: Visits, recurrenceId: number, day: number) {
  const record = visits.series.get(recurrenceId)
  const series = record && new Series(record, visits.zone)
  if (!series || series.isGone(day) || !series.hasVisitOn(day)) return undefined
  const visit = series.visitOn(day)
  return startOf(visit) > visits.serviceEnds(startOf(visit))(visit.client_id) ? undefined : visit
}

/** Saves a changed visit, alone or with all following ones. If it repeats and there is no `scope`, asks which. */
export function saveInSeries(
  visits: Visits,
  edit: Edit,
  sent: Body,
  scope: SeriesScope | undefined,
): StoredVisit {
  const { before, next, person } = edit
  const series = visits.seriesOf(before)
  const stored = series.recurrenceOn(series.dayOf(before))
  const repetition = repetitionFrom(sent.recurrenceInfo?.recurrence, stored)
  if (!series.record.frequency) return saveSingle(visits, series.record, edit, repetition)
  if (scope === 'ONLY_THIS') return visits.save(next, before, person)
  const following = followingOf(visits, series, edit, repetition)
  if (scope) return saveFollowing(visits, series, edit, following)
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
function affected(visits: Visits, series: Series, later: StoredVisit[], dropped: StoredVisit[]) {
  const modified = later.filter((visit) => isUntouched(visit) && isChangedAlone(series, visit))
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
  { before, next, person }: Edit,
  { frequency, seriesEndTime }: Repetition,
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
  const series = visits.seriesOf(visit)
  const day = series.dayOf(visit)
  const { frequency, gone } = series.record
  const later = frequency ? visitsAfter(visits, series, day).filter(isUntouched) : []
  if (frequency && !scope) throw new OtherAnswer(409, affected(visits, series, later, later))
  if (frequency && scope === 'ALL_RECURRING') {
    for (const one of later) visits.hide(one)
    if (visit.id && isUntouched(visit)) visits.hide(visit as StoredVisit)
    visits.changeSeries(endedBefore(series, day).record)
  } else {
    if (visit.id) visits.hide(visit as StoredVisit)
    visits.changeSeries({ ...series.record, gone: [...gone, visit.recurrenceInfo.origSlotStart] })
  }
}
