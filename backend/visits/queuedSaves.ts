import { now } from '../../src/common/clock'
import type { Person } from '../session'
import { idFrom, instantFrom } from '../wire'
import { type Body, withDocumentation, withReport } from './documentation'
import type { StoredVisit } from './Visit'
import type { Visits } from './Visits'

/**
 * Saves from the phone's queue. They may be hours old, come twice, or from before a re-planning, and their sender
 * never learns of a refusal: documentation is taken, the plan stays, nothing is turned down.
 */

const isSame = (one: object, other: object) => JSON.stringify(one) === JSON.stringify(other)

function keepStray(visits: Visits, visitId: number, sent: Body, person: Person): undefined {
  visits.strays.insert({ visitId, senderId: person.id, receivedAt: now(), sent })
}

/** Takes the documentation of a visit; the answer is empty when the visit has been deleted meanwhile. */
export function saveDocumentation(
  visits: Visits,
  id: number,
  sent: Body,
  person: Person,
): StoredVisit | undefined {
  const visit = visits.table.get(id)
  if (!visit) return keepStray(visits, id, sent, person)
  // Whose copy it is, not who is signed in now: phones are shared.
  const owner = idFrom(sent.nurse_id) ?? person.id
  const seen = instantFrom(sent.revisionTimestamp)
  const outdated =
    !!visit.documented && visit.documented.by !== owner && seen !== null && visit.documented.at > seen
  if (outdated) keepStray(visits, id, sent, person)
  const mayUncancel = sent.notify === true
  const next = withDocumentation(visit, sent, visits.writer(person), { outdated, mayUncancel })
  if (visit.deletedAt) {
    visits.plant(next)
    return undefined
  }

  const isRepeat = isSame(next, visit)
  const notify = sent.notify === true && !(isRepeat && visit.officeTold)
  if (isRepeat && !notify) return visit
  if (!outdated) next.documented = { by: owner, at: visits.nextRevision(visit) }
  return visits.save({ ...next, officeTold: notify }, visit, person, notify)
}

/** Takes an additional carer's report. The visit's own status, times and values stay. */
export function saveActivity(visits: Visits, visitId: number, sent: Body, person: Person) {
  const visit = visits.table.get(visitId)
  const id = idFrom(sent.id)
  const carer = idFrom(sent.nurseId) ?? person.id
  const activities = visit?.additionalNurseActivities ?? []
  const activity = activities.find((one) => (id === null ? one.nurseId === carer : one.id === id))
  if (!visit || !activity) return keepStray(visits, visitId, sent, person)
  // The phone only sends back the minutes that it once read: the office may have set others by hand since.
  const report = withReport(activity, { ...sent, billedTime: undefined })
  if (isSame(report, activity)) return activity.isDeleted || visit.deletedAt ? undefined : activity
  const changed = { ...report, revisionUserId: person.id, revisionTimestamp: visits.nextRevision(visit) }
  const next = {
    ...visit,
    additionalNurseActivities: activities.map((one) => (one === activity ? changed : one)),
  }
  if (visit.deletedAt) {
    visits.plant(next)
    return undefined
  }
  visits.save(next, visit, person)
  return activity.isDeleted ? undefined : changed
}
