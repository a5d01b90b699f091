import { now } from '../../src/common/clock'
import type { LogType } from '../../src/model/visit/VisitLogRecord'
import type { AdditionalNurseActivityRecord as Activity } from '../../src/model/visit/VisitRecord'
import type { Person } from '../session'
import { idFrom, instantFrom } from '../wire'
import { dayOf, startOfDay } from '../zone'
import { withCorrectedPart, withCorrections } from './corrections'
import {
  asNotes,
  type Body,
  cancelled,
  withDocumentation,
  withoutPresence,
  withReport,
  type Writer,
} from './documentation'
import { digestOf, newValues, withJoinedProse } from './heldValues'
import { joinedText, type TextPart } from './joinedText'
import { carersOf, type StoredVisit, type Visit, withCarers } from './Visit'
import type { Visits } from './Visits'
import { isBegun, nobodyThere, withItsDay, withReporter } from './whoWasThere'

/**
 * Saves from the phone's queue. They may be hours old, come twice, or from before a re-planning, and their sender
 * never learns of a refusal: documentation is taken, the plan stays but for who was there, nothing is turned down.
 */

const isSame = (one: object, other: object) => JSON.stringify(one) === JSON.stringify(other)

function keepStray(visits: Visits, visitId: number, sent: Body, person: Person): undefined {
  visits.strays.insert({ visitId, senderId: person.id, receivedAt: now(), sent })
}

/** Phones are shared: a carer's copy is that carer's word, whoever is signed in there by now. */
const authorOf = ({ around }: Visits, carerId: number | null, person: Person): Person =>
  person.role === 'ROLE_CARER' && carerId !== null && around.people.isCarer(carerId)
    ? { id: carerId, role: 'ROLE_CARER' }
    : person

const beginnings: readonly LogType[] = ['VISIT_START', 'VISIT_END', 'VISIT_RESTARTED']

/** Whether a copy was made when somebody had begun the visit. */
const hasRead = (visits: Visits, id: number, seen: number | null) =>
  visits.logs
    .where('visitId = ?', id)
    .some(({ type, updatedAt }) => beginnings.includes(type) && updatedAt <= (seen ?? 0))

/** Whether somebody cancels a visit that the office has given to others since. */
const isOthersToCancel = (visit: Visit, sent: Body, { id, role }: Person) =>
  sent.status === 'CANCELLED' &&
  visit.status !== 'CANCELLED' &&
  role === 'ROLE_CARER' &&
  visit.nurse_id !== null &&
  !carersOf(visit).includes(id)

/** The visit stays as it is planned: the client may need it. The office hears of the cancellation, and can decide. */
function withoutCancellation(visit: Visit, sent: Body, owner: number): { visit: Visit; sent: Body } {
  // It ran in this carer's name alone.
  const isOwnStart = visit.status === 'STARTED' && visit.documented?.by === owner
  const notes = [sent.notes, sent.cancellation?.cancellationNotes].filter(Boolean).join('\n')
  return {
    visit: isOwnStart ? { ...visit, ...nobodyThere, status: 'NOT_STARTED' } : visit,
    sent: { ...withoutPresence(sent), notes: notes || null },
  }
}

/** Takes the documentation of a visit; the answer is empty when the visit has been deleted, and hasn't taken place. */
export function saveDocumentation(
  visits: Visits,
  id: number,
  body: Body,
  person: Person,
): StoredVisit | undefined {
  const stored = visits.table.get(id)
  if (!stored) return keepStray(visits, id, body, person)
  const carer = idFrom(body.nurse_id)
  const author = authorOf(visits, carer, person)
  const owner = carer ?? person.id
  // The same save again: its answer was lost. What others have changed since stays.
  const digest = digestOf(body)
  if (stored.heard?.[owner] === digest) return stored.deletedAt ? undefined : stored
  const writer = visits.writer(author)
  const corrected = withCorrections(stored, body, writer.elementType)
  const wasThere =
    isBegun({ status: corrected.status ?? stored.status }) && visits.around.people.isCarer(carer)
  const isLate = isOthersToCancel(stored, corrected, author)
  const lateCancellation = isLate ? cancelled(stored, corrected, writer) : undefined
  const onItsDay = wasThere ? withItsDay(stored, corrected, visits.zone) : stored
  const { visit, sent } = wasThere
    ? withOwnPart(visits, withReporter(onItsDay, owner, corrected), corrected, owner)
    : lateCancellation
      ? withoutCancellation(stored, corrected, owner)
      : { visit: stored, sent: corrected }
  const seen = instantFrom(sent.revisionTimestamp)
  const outdated =
    !!visit.documented && visit.documented.by !== owner && seen !== null && visit.documented.at > seen
  // Nor has the record a place for the hours of one who isn't on the visit any more.
  if (outdated || (wasThere && !carersOf(visit).includes(owner))) keepStray(visits, id, body, person)
  const isMainCarers = visit.nurse_id === owner
  const rules = { owner, outdated, isMainCarers, takesBack: takenBack(visit, sent, owner) }
  const { values, outdone, held } = newValues(visit, sent.serviceValues, owner, writer)
  for (const value of outdone) keepStray(visits, id, value, person)
  const next = withDocumentation(visit, { ...sent, serviceValues: values }, writer, rules)
  const join = (before: TextPart[], text: unknown) =>
    joinedText(before, asNotes(text) ?? '', owner, hasRead(visits, id, seen))
  Object.assign(next, withJoinedProse(visit, next, values, owner, writer, join))
  // The phone knows the visit's newest revision, and not what the other one has written with it.
  const isAnothers = !!visit.documented && visit.documented.by !== owner
  const notedBy = visit.notedBy ?? visit.documented?.by ?? owner
  if (sent.notes !== undefined && (visit.noteParts || isAnothers || (visit.notes && notedBy !== owner))) {
    const before = visit.noteParts ?? (visit.notes ? [{ by: notedBy, text: visit.notes }] : [])
    const { parts, text } = join(before, sent.notes)
    Object.assign(next, { notes: text, noteParts: parts })
  } else if (next.notes) next.notedBy = owner
  const known = { heard: { ...stored.heard, [owner]: digest }, held }
  if (stored.deletedAt && !isBegun(next)) {
    visits.plant({ ...next, ...known })
    return undefined
  }

  const isRepeat = isSame(next, stored)
  const notify = isLate || onItsDay !== stored || (sent.notify === true && !(isRepeat && stored.officeTold))
  if (isRepeat && !notify) return visits.table.update({ ...stored, ...known })
  const by = outdated && isBegun(visit) ? visit.documented!.by : owner
  next.documented = { by, at: visits.nextRevision(stored) }
  return visits.save({ ...broughtBack(visits, next), ...known, officeTold: notify }, stored, author, {
    notify,
    lateCancellation,
  })
}

/** Who is at work as the main carer, and helps another one by now, says so of the own part. The rest of the copy is the visit's. */
function withOwnPart(visits: Visits, visit: Visit, sent: Body, owner: number) {
  const part = visit.additionalNurseActivities.find(
    ({ nurseId, isDeleted }) => nurseId === owner && !isDeleted,
  )
  if (!part) return { visit, sent }
  const { status, actualStartTime, actualEndTime } = sent
  const report = withReport(part, { status, startTime: actualStartTime, endTime: actualEndTime })
  const changed = { ...report, revisionUserId: owner, revisionTimestamp: visits.nextRevision(visit) }
  const additionalNurseActivities = visit.additionalNurseActivities.map((one) =>
    one === part && !isSame(report, part) ? changed : one,
  )
  return { visit: { ...visit, additionalNurseActivities }, sent: withoutPresence(sent) }
}

/** The office is told when a cancellation is taken back; from a copy of before the start it says nothing of the start. */
function takenBack(visit: Visit, sent: Body, owner: number) {
  if (sent.notify !== true) return []
  const knowsStart = visit.nurse_id === owner && instantFrom(sent.actualStartTime) !== null
  return knowsStart ? (['CANCELLED', 'STARTED'] as const) : (['CANCELLED'] as const)
}

/** A deleted visit that has taken place all the same is one again. Its day in the series may have another by now. */
function broughtBack(visits: Visits, { deletedAt, ...visit }: Visit): Visit {
  if (!deletedAt) return visit
  const { recurrenceId, origSlotStart } = visit.recurrenceInfo
  const day = dayOf(origSlotStart, visits.zone)
  const [start, end] = [startOfDay(day, visits.zone), startOfDay(day + 1, visits.zone)]
  if (!visits.where('series = ? and slotStart >= ? and slotStart < ?', recurrenceId, start, end).length)
    return visit
  const alone = visits.newSeries(visit, { frequency: null, seriesStartTime: start, seriesEndTime: null })
  return { ...visit, recurrenceInfo: { ...visit.recurrenceInfo, recurrenceId: alone.id } }
}

/** Takes an additional carer's report. The visit's own status and times stay, unless this is its main carer by now. */
export function saveActivity(visits: Visits, visitId: number, body: Body, person: Person) {
  const visit = visits.table.get(visitId)
  const id = idFrom(body.id)
  const carer = idFrom(body.nurseId) ?? person.id
  const activities = visit?.additionalNurseActivities ?? []
  const activity = activities.find((one) => (id === null ? one.nurseId === carer : one.id === id))
  if (!visit || !activity) return keepStray(visits, visitId, body, person)
  // The phone only sends back the minutes that it once read: the office may have set others by hand since.
  const sent = withCorrectedPart(visit, { ...body, id: activity.id, billedTime: undefined })
  const report = withReport(activity, sent)
  if (isSame(report, activity)) return activity.isDeleted || visit.deletedAt ? undefined : activity
  const author = authorOf(visits, activity.nurseId, person)
  const changed = { ...report, revisionUserId: author.id, revisionTimestamp: visits.nextRevision(visit) }
  const reported = {
    ...visit,
    additionalNurseActivities: activities.map((one) => (one === activity ? changed : one)),
  }
  const next = withHelper(reported, activity, changed, visits.writer(author))
  if (visit.deletedAt && !isBegun(changed)) {
    visits.plant(next)
    return undefined
  }
  const saved = visits.save(broughtBack(visits, next), visit, author)
  return saved.additionalNurseActivities.find((one) => one.id === activity.id && !one.isDeleted)
}

/** What the report means for the visit when the office has taken the helping carer off, or made the main one of it. */
function withHelper(visit: Visit, before: Activity, report: Activity, writer: Writer): Visit {
  const { nurseId, status, startTime, endTime } = report
  if (!report.isDeleted || nurseId === null) return visit
  if (visit.nurse_id === nurseId) {
    const sent = { status, actualStartTime: startTime, actualEndTime: endTime }
    const rules = { owner: nurseId, outdated: false, takesBack: [] }
    const documented = { by: nurseId, at: report.revisionTimestamp! }
    return { ...withDocumentation(visit, sent, writer, rules), documented }
  }
  // Whom the office has seen at work and taken off all the same stays off.
  if (isBegun(before) || !isBegun(report)) return visit
  const additionalNurseActivities = visit.additionalNurseActivities.map((one) =>
    one === report ? { ...one, isDeleted: false } : one,
  )
  return withCarers({ ...visit, additionalNurseActivities }, [
    visit.nurse_id,
    ...visit.additionalUsers,
    nurseId,
  ])
}
