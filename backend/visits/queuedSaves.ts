import { now } from '../../src/common/clock'
import { joinTexts, linesOf } from '../../src/common/joinTexts'
import { isOfEarlierPlan } from '../../src/model/visit/constants'
import {
  cancellationReasons,
  type AdditionalNurseActivityRecord as Activity,
  type CancellationReason,
  type CancellationRecord,
} from '../../src/model/visit/VisitRecord'
import type { Person } from '../session'
import { type Body, idFrom, idsFrom, instantFrom, listFrom, recordFrom, text } from '../wire'
import { dayOf, startOfDay } from '../zone'
import {
  asValues,
  cancelled,
  type Change,
  changeOfWhole,
  tellsPresence,
  withDocumentation,
  withoutPresence,
  withWholePresence,
  withReport,
  type Writer,
} from './documentation'
import { activitiesOf, carersOf, startOf, type StoredVisit, type Visit, withCarers } from './Visit'
import type { Visits } from './Visits'
import { isBegun, isMovedSince, nobodyThere, withItsDay, withReporter } from './whoWasThere'

/**
 * Saves from the phone's queue. They may be hours old, arrive twice or come from before a new plan, and no carer learns of a
 * refusal. So nothing is refused: documentation is always taken, and the plan only changes to match who was there, and when.
 */

/** Limits for the marks of saves, which are stored with the visit and read at each poll. */
const [longestMark, mostMarks] = [100, 1000]

const isSame = (one: object, other: object) => JSON.stringify(one) === JSON.stringify(other)

function keepStray(visits: Visits, visitId: number, sent: Body, person: Person): undefined {
  visits.strays.insert({ visitId, senderId: person.id, receivedAt: now(), sent })
}

/** A cancellation reason that only another version of the app knows: refusing it would block the carer's notes for good. */
function withKnownReason(copy: Body): Body {
  const reason: CancellationReason | null = copy.cancellation?.cancellationReason || null
  if (reason === null || cancellationReasons.includes(reason)) return copy
  return { ...copy, cancellation: { ...copy.cancellation, cancellationReason: 'OTHER' } }
}

/** Carers share phones: the author is the carer whose copy it is, not the one who is signed in now. */
const authorOf = ({ around }: Visits, carerId: number | null, person: Person): Person =>
  person.role === 'ROLE_CARER' && carerId !== null && around.people.isCarer(carerId)
    ? { id: carerId, role: 'ROLE_CARER' }
    : person

/**
 * What is new in a copy: the changes of those saves that haven't arrived before. If the copy has a later revision than
 * the stored visit, the data file was restored from an older one, and the whole copy is new.
 */
function changeIn({ heard: earlier = [], revisionTimestamp }: Visit, copy: Body) {
  const saves = listFrom(copy.changes ?? []).map((save) =>
    recordFrom<{ mark: string; at?: unknown; before: Body }>(save),
  )
  const newSaves = saves.filter(({ mark }) => !earlier.includes(text(mark, longestMark)))
  const heard = [...earlier, ...newSaves.map(({ mark }) => text(mark, longestMark))].slice(-mostMarks)
  const formers = newSaves.map((save) => recordFrom<Body>(save.before))
  const cancelling = newSaves.findLast((_, place) => formers[place]!.cancellation !== undefined)
  const isWhole = copy.changes == null || (instantFrom(copy.revisionTimestamp) ?? 0) > revisionTimestamp
  const change = isWhole ? changeOfWhole(copy) : formers.length ? joinedChange(formers, copy) : undefined
  return { change, heard, cancelledAt: instantFrom(cancelling?.at) }
}

/** What several saves have changed together. The first one that changed a field holds the field's previous value. */
function joinedChange(formers: Body[], copy: Body): Change {
  // In reverse, so that the first one counts.
  const former: Body = Object.assign({}, ...formers.toReversed())
  const values = formers.flatMap(({ serviceValues }): (Body | null)[] => serviceValues ?? [])
  const valueOf = new Map(values.toReversed().map((value) => [String(value?.serviceElementId), value]))
  const sent: Body = Object.fromEntries(Object.keys(former).map((name) => [name, copy[name] ?? null]))
  sent.serviceValues = asValues(copy.serviceValues ?? null).filter(({ serviceElementId }) =>
    valueOf.has(String(serviceElementId)),
  )
  return { sent, former: { ...former, serviceValues: asValues([...valueOf.values()]) } }
}

/** Saves a visit's documentation. Returns nothing for an unknown visit, or for a deleted one that hasn't taken place. */
export function saveDocumentation(
  visits: Visits,
  id: number,
  body: Body,
  person: Person,
): StoredVisit | undefined {
  const copy = withKnownReason(body)
  const before = visits.table.get(id)
  if (!before) return keepStray(visits, id, copy, person)
  const save = saveFrom(visits, before, copy, person)
  if (!save) return before.deletedAt ? undefined : before
  const { next, isChanged, strays, news } = withSave(visits, before, save)
  for (const stray of strays) keepStray(visits, id, stray, person)
  const { heard, author } = save
  if (before.deletedAt && !isBegun(next)) {
    visits.plant({ ...next, heard })
    return undefined
  }
  if (!news.notify && !isChanged) return visits.table.update({ ...before, heard })
  const documentedAt = visits.nextRevision(before)
  const saved = { ...broughtBack(visits, next), heard, documentedAt }
  return visits.save(saved, before, author, { ...news, sender: person })
}

/** A carer's save of a whole visit. */
interface Save {
  /** The visit as the phone has it. */
  copy: Body
  /** What is new in it. */
  change: Change
  /** The marks of all saves that have arrived. */
  heard: string[]
  /** The carer whose copy it is. */
  carerId: number
  author: Person
  writer: Writer
}

/** Returns nothing if the save has arrived before. */
function saveFrom(visits: Visits, before: Visit, copy: Body, person: Person): Save | undefined {
  const { change, heard, cancelledAt } = changeIn(before, copy)
  if (!change) return undefined
  const carer = idFrom(copy.nurse_id)
  const author = authorOf(visits, carer, person)
  // A visit cancelled offline in the morning counts as cancelled then, not when the phone is online at noon.
  const writer = { ...visits.writer(author), now: Math.min(cancelledAt ?? now(), now()) }
  return { copy, change, heard, carerId: carer ?? person.id, author, writer }
}

/** Applies a save: first who was there, and when, then everything else that the carer has recorded. */
function withSave(visits: Visits, before: Visit, save: Save) {
  const { copy, carerId, writer } = save
  const { visit, change, lateCancellation, isUncounted } = withPresence(visits, before, save)
  const { next: documented, outdone } = withDocumentation(visit, change, writer, carerId)
  const next = isBegun(documented) && !isBegun(before) ? withKeptReports(visits, documented) : documented
  next.services = [...new Set([...next.services, ...idsFrom(copy.services)])]
  next.notes = joinTexts(next.notes, lateCancellation?.cancellationNotes)
  if (next.notes !== before.notes) next.writers = writersOf(next.notes, before, carerId)

  const strays: Body[] = isUncounted ? [copy] : []
  if (outdone.length) strays.push({ serviceValues: outdone })
  const isChanged = !isSame(next, before)
  // A copy without marks may arrive again and again.
  const uncounted = isUncounted && (isChanged || copy.changes != null) ? hoursOf(copy) : undefined
  const isOnOldDay = startOf(next) !== startOf(before)
  const notify = !!lateCancellation || !!uncounted || isOnOldDay || (isChanged && copy.notify === true)
  return { next, isChanged, strays, news: { notify, lateCancellation, uncounted } }
}

/** A visit for which it is settled who was there, and what else the save changes. */
interface Attended {
  visit: Visit
  change: Change
  lateCancellation?: CancellationRecord
  /** The carer was there, but it doesn't count: a colleague's work came first. */
  isUncounted?: boolean
}

function withPresence(visits: Visits, before: Visit, save: Save): Attended {
  const { copy, change, carerId } = save
  if (isLateCancellation(before, save)) return withoutCancellation(before, save)
  if (!tellsOfWork(visits, before, save)) return withOwnActivity(visits, before, change, carerId)
  const visit = withReporter(withItsDay(before, copy, visits.zone), carerId, copy)
  // An earlier report of this may not have been applied.
  const report = hasReported(visit, carerId) ? change : withWholePresence(change, copy)
  if (isReporter(visit, carerId)) return { visit: { ...visit, reportedBy: carerId }, change: report }
  const isUncounted = !carersOf(visit).includes(carerId)
  return { ...withOwnActivity(visits, visit, report, carerId), isUncounted }
}

/** Whether the visit's status and times are this carer's, even if the office has given it to a colleague since. */
const isWorkOf = (visit: Visit, carerId: number) => isBegun(visit) && visit.reportedBy === carerId

/** Whether this carer reports the visit's own status and times, not only those of an additional carer's activity. */
const isReporter = (visit: Visit, carerId: number) => visit.nurse_id === carerId || isWorkOf(visit, carerId)

const hasReported = (visit: Visit, carerId: number) =>
  isWorkOf(visit, carerId) ||
  activitiesOf(visit).some((activity) => activity.nurseId === carerId && isBegun(activity))

/** Whether a save says that its carer has begun the visit, or when. */
const tellsOfWork = ({ around }: Visits, before: Visit, { copy, change }: Save) =>
  isBegun({ status: copy.status ?? before.status }) &&
  tellsPresence(change) &&
  around.people.isCarer(idFrom(copy.nurse_id))

/** Whether a carer cancels a visit that the office has moved or given to colleagues since, or that a colleague has begun. */
const isLateCancellation = (before: Visit, { copy, change, carerId, author, writer }: Save) =>
  change.sent.status === 'CANCELLED' &&
  before.status !== 'CANCELLED' &&
  author.role === 'ROLE_CARER' &&
  (isMovedSince(before, copy, writer.now) ||
    (isBegun(before) && !isReporter(before, carerId)) ||
    (before.nurse_id !== null && !carersOf(before).includes(author.id)))

/** Leaves the visit planned, since the client may need it. The office is told of the cancellation and can decide. */
const withoutCancellation = (before: Visit, { change, carerId, writer }: Save): Attended => ({
  visit: isWorkOf(before, carerId) ? { ...before, ...nobodyThere, status: 'NOT_STARTED' } : before,
  change: withoutPresence(change),
  lateCancellation: cancelled(before, change.sent, writer),
})

/**
 * Only its reporter changes a visit's status and times. Another carer reports those of their own activity, and can cancel
 * the visit, or un-cancel it, only while nobody has started it.
 */
function withOwnActivity(visits: Visits, visit: Visit, change: Change, carerId: number): Attended {
  if (isReporter(visit, carerId)) return { visit, change }
  const { status, actualStartTime: startTime, actualEndTime: endTime } = change.sent
  const others = withoutPresence(change)
  if (status != null && !isBegun({ status })) {
    const sent = isBegun(visit) ? others.sent : { ...others.sent, status }
    return { visit, change: { ...others, sent } }
  }
  const additionalNurseActivities = visit.additionalNurseActivities.map((activity) => {
    if (activity.nurseId !== carerId) return activity
    const report = withReport(activity, { status, startTime, endTime })
    return isSame(report, activity)
      ? activity
      : { ...report, revisionUserId: carerId, revisionTimestamp: visits.nextRevision(visit) }
  })
  return { visit: { ...visit, additionalNurseActivities }, change: others }
}

const isByEarlierPlan = ({ zone }: Visits, visit: Visit, { startTime }: Activity) =>
  isOfEarlierPlan(startTime, startOf(visit), visit.actualStartTime, (time) => dayOf(time, zone))

/**
 * Counts the additional carers' reports that have waited for the main carer's: only that one tells on which day the visit
 * was made.
 */
function withKeptReports(visits: Visits, visit: Visit): Visit {
  let next = visit
  for (const activity of visit.additionalNurseActivities) {
    const report = withReport(activity, visit.saidOfParts?.[activity.id!] ?? {})
    const isKept = !isBegun(activity) && isBegun(report) && report.nurseId !== visit.nurse_id
    if (isKept && !isByEarlierPlan(visits, visit, report)) next = withHelpOf(next, report)
  }
  return next
}

/** Counts an additional carer's report. A carer whom the office has taken off the visit since comes back on it. */
function withHelpOf(visit: Visit, report: Activity): Visit {
  const additionalNurseActivities = visit.additionalNurseActivities.map((one) =>
    one.id === report.id ? { ...report, isDeleted: false } : one,
  )
  const carers = [visit.nurse_id, ...visit.additionalUsers, report.nurseId]
  return withCarers({ ...visit, additionalNurseActivities }, carers)
}

/** When the carer was there; undefined until the visit is done. */
function hoursOf({ status, actualStartTime, actualEndTime }: Body) {
  const [startTime, endTime] = [actualStartTime, actualEndTime].map(instantFrom)
  return status === 'OK' && startTime && endTime ? { startTime, endTime } : undefined
}

/** Credits the new lines of the notes to this carer. */
function writersOf(notes: string | null, before: Visit, carerId: number) {
  const [old, present] = [linesOf(before.notes), linesOf(notes)]
  const added = present.filter((line) => !old.includes(line)).map((line): [string, number] => [line, carerId])
  return [...(before.writers ?? []).filter(([line]) => present.includes(line)), ...added]
}

/** A deleted visit that did take place comes back, with a series of its own if its day in the old one is taken by now. */
function broughtBack(visits: Visits, { deletedAt, ...visit }: Visit): Visit {
  if (!deletedAt) return visit
  const { recurrenceId, origSlotStart } = visit.recurrenceInfo
  const day = dayOf(origSlotStart, visits.zone)
  if (!visits.ofSeries(recurrenceId, day).length) return visit
  const seriesStartTime = startOfDay(day, visits.zone)
  const alone = visits.newSeries(visit, { seriesStartTime })
  return { ...visit, recurrenceInfo: { ...visit.recurrenceInfo, recurrenceId: alone.id } }
}

/** Saves an additional carer's report. The visit's own status and times change only if this carer has become its main one. */
export function saveActivity(visits: Visits, visitId: number, body: Body, person: Person) {
  const before = visits.table.get(visitId)
  const id = idFrom(body.id)
  const carerId = idFrom(body.nurseId) ?? person.id
  const activity = before?.additionalNurseActivities.find((one) =>
    id === null ? one.nurseId === carerId : one.id === id,
  )
  if (!before || !activity) return keepStray(visits, visitId, body, person)
  const { status, startTime, endTime } = body
  const said: Body = { status, startTime, endTime }
  // Ignore what this carer has reported before: the office may have corrected it since.
  const earlier = before.saidOfParts?.[activity.id!]
  const newValues = Object.entries(said).filter(([name, value]) => value !== earlier?.[name])
  // Before the carer's part has begun, an earlier report may only have been kept aside.
  const report = withReport(activity, isBegun(activity) ? Object.fromEntries(newValues) : said)
  if (!newValues.length || isSame(report, activity))
    return activity.isDeleted || before.deletedAt ? undefined : activity

  const author = authorOf(visits, activity.nurseId, person)
  const saidOfParts = { ...before.saidOfParts, [activity.id!]: said }
  if (!isBegun(activity) && isByEarlierPlan(visits, before, report)) {
    // Otherwise only one carer would come where two are needed. The hours count once the main carer reports the same day.
    const uncounted = hoursOf({ status, actualStartTime: startTime, actualEndTime: endTime })
    visits.save({ ...before, saidOfParts }, before, author, {
      sender: person,
      notify: !!uncounted,
      uncounted,
    })
    return undefined
  }
  const changed = { ...report, revisionUserId: author.id, revisionTimestamp: visits.nextRevision(before) }
  const additionalNurseActivities = before.additionalNurseActivities.map((one) =>
    one === activity ? changed : one,
  )
  const reported = { ...before, saidOfParts, additionalNurseActivities }
  const next = withHelper(reported, activity, changed, visits.writer(author))
  if (before.deletedAt && !isBegun(changed)) {
    visits.plant(next)
    return undefined
  }
  const saved = visits.save(broughtBack(visits, next), before, author, { sender: person })
  return activitiesOf(saved).find((one) => one.id === activity.id)
}

/** Applies the report to the visit if the office has taken the additional carer off it, or made them its main carer. */
function withHelper(visit: Visit, activity: Activity, report: Activity, writer: Writer): Visit {
  const { nurseId, status, startTime, endTime } = report
  if (!report.isDeleted || nurseId === null) return visit
  if (visit.nurse_id === nurseId) {
    const sent = { status, actualStartTime: startTime, actualEndTime: endTime }
    const { next } = withDocumentation(visit, { sent, former: visit }, writer, nurseId)
    return { ...next, documentedAt: report.revisionTimestamp! }
  }
  // A carer whom the office took off after they had started stays off.
  if (isBegun(activity) || !isBegun(report)) return visit
  return withHelpOf(visit, report)
}
