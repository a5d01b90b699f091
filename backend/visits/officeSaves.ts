import type { SeriesScope } from '../../src/model/visit/VisitRecord'
import { Refusal } from '../refusal'
import type { Person } from '../session'
import { idFrom, instantFrom } from '../wire'
import { checkNewOverlaps, checkOverlaps, checkPresence, checkVisit } from './checks'
import type { Body } from './documentation'
import { newVisit, storeNew } from './newVisit'
import { withSentCarers, withWholeRecord } from './plan'
import { occurrenceNamed, saveInSeries } from './seriesChanges'
import { isTask, isUntouched, type StoredVisit, type Visit, withCarers } from './Visit'
import type { Visits } from './Visits'

/** The visit that a body means, by its id or as an occurrence of a series; none for a new one. */
export function visitMeant(visits: Visits, sent: Body): Visit | undefined {
  const id = idFrom(sent.id)
  if (id !== null) return visits.known(id)
  const { recurrenceId, origSlotStart }: Body = sent.recurrenceInfo ?? {}
  const [series, start] = [idFrom(recurrenceId), instantFrom(origSlotStart)]
  return series === null || start === null ? undefined : occurrenceNamed(visits, series, start)
}

/** Saves a whole visit: a stored one, an occurrence of a series, or a new one. */
export function saveWhole(
  visits: Visits,
  sent: Body,
  scope: SeriesScope | undefined,
  person: Person,
): StoredVisit {
  const before = visitMeant(visits, sent)
  if (!before) return createVisit(visits, sent, person)
  // Boards are not told of changed series: from an occurrence of before, only the carers are taken.
  const isOvertaken =
    !before.id && before.recurrenceInfo.recurrenceId !== idFrom(sent.recurrenceInfo.recurrenceId)
  const next = isOvertaken
    ? withSentCarers(before, sent)
    : withWholeRecord(before, sent, visits.writer(person))
  checkVisit(visits, next, before)
  checkForBoard(visits, next, before)
  return saveInSeries(visits, before, next, isOvertaken ? {} : sent, scope, person)
}

export function createVisit(visits: Visits, sent: Body, person: Person) {
  const visit = newVisit(visits, sent, 'CLIENT_VISIT', visits.writer(person))
  checkVisit(visits, visit)
  checkPresence(visits, visit)
  checkOverlaps(visits, visit)
  return storeNew(visits, visit, sent, person)
}

export function createTask(visits: Visits, sent: Body, person: Person) {
  const task = newVisit(visits, { ...sent, client_id: null }, 'CARER_TASK', visits.writer(person))
  checkVisit(visits, task)
  if (person.role === 'ROLE_CARER') checkOverlaps(visits, task)
  return storeNew(visits, task, sent, person)
}

/** The planning board only marks overlaps, unless the organisation wants them refused. */
function checkForBoard(visits: Visits, visit: Visit, before: Visit) {
  if (visits.around.organisation.isOn('refuseOverlaps')) checkNewOverlaps(visits, visit, before)
}

/** Gives a visit its carers and planned times, and changes nothing else. */
export function allocate(visits: Visits, sent: Body, person: Person) {
  const visit = visits.known(idFrom(sent.id))
  const times = {
    plannedStartTime: instantFrom(sent.plannedStartTime) ?? visit.plannedStartTime,
    plannedEndTime: instantFrom(sent.plannedEndTime) ?? visit.plannedEndTime,
  }
  const next = withSentCarers({ ...visit, ...times }, sent)
  checkVisit(visits, next, visit)
  checkForBoard(visits, next, visit)
  return visits.save(next, visit, person)
}

/** Takes all carers off a visit that nobody has begun. */
export function release(visits: Visits, id: number | null, person: Person) {
  const visit = visits.known(id)
  const isBegun = [visit, ...visit.additionalNurseActivities.filter((activity) => !activity.isDeleted)].some(
    ({ status }) => status !== 'NOT_STARTED' && status !== 'CANCELLED',
  )
  if (isBegun) throw new Refusal(400, 2008, 'The visit has already been started')
  if (isTask(visit)) throw new Refusal(400, 2004, 'A carer task needs its carer')
  return visits.save(withCarers(visit, []), visit, person)
}

/** Takes the carers off a client's visits that have not started and lie after a moment: the end of the service. */
export function releaseAfter(visits: Visits, clientId: number, moment: number, person: Person) {
  return visits
    .where('client = ? and startsAt > ?', clientId, moment)
    .filter((visit) => isUntouched(visit) && visit.nurse_id !== null && !isTask(visit))
    .map((visit) => release(visits, visit.id, person))
}
