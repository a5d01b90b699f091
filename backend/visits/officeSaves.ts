import type { LogType } from '../../src/model/visit/VisitLogRecord'
import type { SeriesScope } from '../../src/model/visit/VisitRecord'
import { asNumber } from '../fields'
import { Refusal } from '../refusal'
import type { Person } from '../session'
import { type Body, idFrom, instantFrom } from '../wire'
import { checkNewOverlaps, checkOverlaps, checkPresence, checkVisit } from './checks'
import { newVisit, storeNew } from './newVisit'
import { withSentCarers, withWholeRecord } from './plan'
import { occurrenceOf, saveInSeries } from './seriesChanges'
import { isSameValue } from './seriesPlan'
import {
  activitiesOf,
  carersOf,
  isTask,
  isUntouched,
  type StoredVisit,
  type Visit,
  withCarers,
} from './Visit'
import type { Visits } from './Visits'
import { isBegun } from './whoWasThere'

/** Whether the main carer or an additional one has started, or is done already. */
const somebodyHasBegun = (visit: Visit) => [visit, ...activitiesOf(visit)].some(isBegun)

/** Refuses a save and sends the current visit along, as text like all data of refusals. */
export const overtaken = (visits: Visits, visit: Visit, code: keyof typeof overtakings) =>
  new Refusal(400, code, overtakings[code], [JSON.stringify(visits.record(visit))])

const overtakings = {
  2007: 'The visit has already been assigned',
  2008: 'The visit has already been started',
  2030: 'The visit has been changed by somebody else',
}

type Planned = Pick<Visit, 'plannedStartTime' | 'plannedEndTime'>
const plannedTimes = ({ plannedStartTime, plannedEndTime }: Planned) =>
  String([plannedStartTime, plannedEndTime])
const timesOf = (visit: Visit) => `${visit.recurrenceInfo.slotStartTime},${plannedTimes(visit)}`

/**
 * Whether a save only adds carers to free places: the carer there may need help, but nothing else of a visit under way
 * changes.
 */
function fillsFreePlace(before: Visit, next: Visit) {
  const [old, carers] = [carersOf(before), carersOf(next)]
  return (
    before.status !== 'OK' &&
    carers.length > old.length &&
    carers.length <= (before.requiredUsers ?? 1) &&
    old.every((id, place) => carers[place] === id) &&
    timesOf(next) === timesOf(before)
  )
}

/** What colleagues and carers have done with a visit since the sender read it. */
function doneSince(visits: Visits, visit: Visit, sent: Body) {
  const seen = instantFrom(sent.revisionTimestamp)
  if (visit.id === null || seen === null || seen >= visit.revisionTimestamp) return {}
  const logs = visits.logs.where('visitId = ?', visit.id)
  const timesSeen = logs.findLast(({ updatedAt }) => updatedAt <= seen)?.data
  const isLogged = (...types: LogType[]) =>
    logs.some(({ type, updatedAt }) => updatedAt > seen && types.includes(type))
  return {
    // Without a log entry that old, as in the demo organisation, any later entry may have moved the visit.
    isMoved: timesSeen
      ? plannedTimes({ ...visit, ...timesSeen }) !== plannedTimes(visit)
      : logs.length > 0 && visit.plannedStartTime !== null,
    isBegun:
      (isBegun(visit) && isLogged('VISIT_START', 'VISIT_RESTARTED', 'VISIT_END')) ||
      activitiesOf(visit).some((activity) => isBegun(activity) && (activity.revisionTimestamp ?? 0) > seen),
    isGiven: isLogged('VISIT_CREATE_AND_ASSIGN', 'VISIT_ASSIGN', 'VISIT_RELEASE'),
  }
}

/** Refuses to undo what colleagues and carers have done since the sender read the visit. */
function checkNothingNewer(visits: Visits, before: Visit, next: Visit, sent: Body) {
  const changesCarers = String(carersOf(next)) !== String(carersOf(before))
  const cancels = sent.status === 'CANCELLED' && before.status !== 'CANCELLED'
  const moves = next.plannedStartTime !== null && plannedTimes(next) !== plannedTimes(before)
  if (!changesCarers && !cancels && !moves) return
  const since = doneSince(visits, before, sent)
  if (moves && since.isMoved) throw overtaken(visits, before, 2030)
  if (since.isBegun && !fillsFreePlace(before, next)) throw overtaken(visits, before, 2008)
  if (changesCarers && since.isGiven) throw overtaken(visits, before, 2030)
}

/** Refuses to delete a visit that a carer has been given or has started since the sender read it. */
export const checkDeletion = (visits: Visits, visit: Visit, sent: Body) =>
  checkNothingNewer(visits, visit, withCarers(visit, []), { ...sent, status: 'CANCELLED' })

/** The visit that a request refers to, by id or as an occurrence of a series; none for a new one. */
export function visitMeant(visits: Visits, sent: Body): Visit | undefined {
  const id = idFrom(sent.id)
  if (id !== null) return visits.known(id)
  const { recurrenceId, origSlotStart }: Body = sent.recurrenceInfo ?? {}
  const [series, start] = [idFrom(recurrenceId), instantFrom(origSlotStart)]
  return series === null || start === null ? undefined : occurrenceOf(visits, series, start)
}

/** Whether the series has changed since the sender read the visit: the whole record would restore the old plan. */
function isOfOldPlan(visits: Visits, visit: Visit, sent: Body) {
  const series = visits.seriesOf(visit)
  const seen: Body = sent.recurrenceInfo?.recurrence ?? {}
  const { changedAt, ...plan } = series.recurrenceOn(series.dayOf(visit))
  if (!series.record.frequency || seen.changedAt === undefined || seen.changedAt === changedAt) return false
  return Object.entries(plan).some(([name, value]) => !isSameValue(seen[name], value))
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
  // The sender saw an untouched occurrence, but somebody has stored it since.
  if (before.id !== null && idFrom(sent.id) === null) throw overtaken(visits, before, 2030)
  if (isOfOldPlan(visits, before, sent)) throw overtaken(visits, before, 2030)
  const next = withWholeRecord(before, sent, visits.writer(person))
  checkVisit(visits, next, before)
  checkNothingNewer(visits, before, next, sent)
  if (somebodyHasBegun(before) && timesOf(next) !== timesOf(before)) throw overtaken(visits, before, 2008)
  checkForBoard(visits, next, before)
  return saveInSeries(visits, { before, next, person }, sent, scope)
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

/**
 * Sets a visit's carers and planned times, and nothing else. Values that aren't sent stay as they are: a colleague may
 * have set them.
 */
export function allocate(visits: Visits, sent: Body, person: Person) {
  const before = visits.known(idFrom(sent.id))
  const times = {
    plannedStartTime: instantFrom(sent.plannedStartTime) ?? before.plannedStartTime,
    plannedEndTime: instantFrom(sent.plannedEndTime) ?? before.plannedEndTime,
  }
  const next = withSentCarers({ ...before, ...times }, sent)
  checkVisit(visits, next, before)
  if (somebodyHasBegun(before) && !fillsFreePlace(before, next)) throw overtaken(visits, before, 2008)
  // The sender chose this carer for the slot and the duration that they saw.
  const { slotStartTime, duration } = before.recurrenceInfo
  const seen: Body = sent.recurrenceInfo ?? {}
  const isSameSlot =
    (instantFrom(seen.slotStartTime) ?? slotStartTime) === slotStartTime &&
    asNumber(seen.duration ?? duration) === duration
  if (!isSameSlot) throw overtaken(visits, before, 2030)
  // They chose a new time for the carers that they saw: those who were added since may be busy then.
  const isNewTime = plannedTimes(times) !== plannedTimes(before)
  if (isNewTime && doneSince(visits, before, sent).isGiven) throw overtaken(visits, before, 2030)
  checkNothingNewer(visits, before, next, sent)
  checkForBoard(visits, next, before)
  return visits.save(next, before, person)
}

/** Takes all carers off a visit that nobody has begun. */
export function release(visits: Visits, id: number | null, person: Person, sent: Body = {}) {
  const visit = visits.known(id)
  if (somebodyHasBegun(visit)) throw overtaken(visits, visit, 2008)
  if (isTask(visit)) throw new Refusal(400, 2004, 'A carer task needs its carer')
  const next = withCarers(visit, [])
  checkNothingNewer(visits, visit, next, sent)
  return visits.save(next, visit, person)
}

/** Takes the carers off a client's visits that begin after the end of the service and haven't been started. */
export function releaseAfter(visits: Visits, clientId: number, moment: number, person: Person) {
  return visits
    .where('client = ? and startsAt > ?', clientId, moment)
    .filter((visit) => isUntouched(visit) && visit.nurse_id !== null && !isTask(visit))
    .map((visit) => release(visits, visit.id, person))
}
