import { now } from '../../src/common/clock'
import { TIME_HOUR } from '../../src/common/constants'
import { activityDefaults, noLocation } from '../../src/model/visit/visitDefaults'
import type {
  AdditionalNurseActivityRecord as Activity,
  presenceFields,
  VisitStatus,
} from '../../src/model/visit/VisitRecord'
import { asNumber } from '../fields'
import { type Body, idsFrom, instantFrom } from '../wire'
import { dayOf } from '../zone'
import { activitiesOf, carersOf, startOf, type Visit, withCarers } from './Visit'

/** Work belongs to the carers who report that they were there, whatever the office has planned since. */

export const isBegun = ({ status }: { status: VisitStatus }) =>
  status !== 'NOT_STARTED' && status !== 'CANCELLED'

const newActivity = (nurseId: number) => ({ ...activityDefaults(), nurseId })

/** One activity for each additional carer, and the deleted ones of those who were taken off. */
export function allActivities({ additionalUsers, additionalNurseActivities }: Visit) {
  const missing = additionalUsers.filter((id) => !additionalNurseActivities.some((one) => one.nurseId === id))
  return [...additionalNurseActivities, ...missing.map(newActivity)].map((activity) => ({
    ...activity,
    isDeleted: !additionalUsers.includes(activity.nurseId!),
  }))
}

/** The carers who made a visit. Additional carers who never came don't know the client from it. */
export const whoCame = (visit: Visit) => {
  const cameToHelp = activitiesOf(visit).filter(isBegun)
  return carersOf(visit).filter(
    (id) => id === visit.nurse_id || cameToHelp.some(({ nurseId }) => nurseId === id),
  )
}

/**
 * The visit after a carer reports, from a main carer's copy, that it has begun. The first carer to report becomes its
 * main carer. If a colleague has already begun it, the carers stay, unless that colleague came to help this carer and has
 * become the main one since: then both were there.
 */
export function withReporter(visit: Visit, carerId: number, sent: Body): Visit {
  const { nurse_id: main, additionalUsers, documentedAt } = visit
  if (main === carerId) return visit
  const isHelper = main !== null && idsFrom(sent.additionalUsers).includes(main)
  if (isBegun(visit) && !isHelper) return visit
  const staysOn = isBegun(visit) || additionalUsers.includes(carerId)
  const carers = [carerId, ...(staysOn ? [main] : []), ...additionalUsers]
  return { ...withOwnReports(withCarers(visit, carers), visit), documentedAt }
}

/**
 * Whether the office has moved a visit since a copy of it was read, by an hour or more, to a time that was still ahead
 * then: a client who isn't at home now may expect the carer later.
 */
export function isMovedSince(visit: Visit, { plannedStartTime }: Body, then: number) {
  const [start, next] = [instantFrom(plannedStartTime), startOf(visit)]
  // Without a carer, a visit has no planned times, so its slot counts.
  return start !== null && !isBegun(visit) && Math.abs(next - start) >= TIME_HOUR && next > then
}

/**
 * Keeps a visit on its old day if it was made before the phone heard that the office had moved it to another one. On the
 * new day it would count as done: nobody would come, and nobody could move it back.
 */
export function withItsDay(visit: Visit, sent: Body, zone: string): Visit {
  const [start, end] = [sent.plannedStartTime, sent.plannedEndTime].map(instantFrom)
  const came = instantFrom(sent.actualStartTime)
  if (start == null || end == null || came === null || isBegun(visit)) return visit
  if (dayOf(start, zone) === dayOf(startOf(visit), zone)) return visit
  // This morning's visit, made in the evening, is closer to tomorrow morning; last night's may be made after midnight.
  const isOfOldDay = dayOf(came, zone) === dayOf(start, zone)
  if (!isOfOldDay && Math.abs(came - startOf(visit)) < Math.abs(came - start)) return visit
  const { recurrenceInfo } = visit
  const slot: Body = sent.recurrenceInfo ?? {}
  return {
    ...visit,
    plannedStartTime: start,
    plannedEndTime: end,
    recurrenceInfo: {
      ...recurrenceInfo,
      slotStartTime: instantFrom(slot.slotStartTime) ?? recurrenceInfo.slotStartTime,
      slotEndTime: instantFrom(slot.slotEndTime) ?? recurrenceInfo.slotEndTime,
      duration: asNumber(slot.duration ?? null) || recurrenceInfo.duration,
    },
  }
}

/** If a visit was started and then cancelled, the next carer doesn't inherit that start. */
export const nobodyThere = {
  actualStartTime: null,
  actualEndTime: null,
  userStartTime: null,
  userEndTime: null,
  measuredStartTime: null,
  measuredEndTime: null,
  duration: null,
  resumedAt: undefined,
  visitLocation: noLocation(),
} satisfies Record<Exclude<(typeof presenceFields)[number], 'status'>, unknown>

const revisionAfter = ({ revisionTimestamp }: Visit) => Math.max(now(), revisionTimestamp + 1)

/** What the main carer has reported as an additional one becomes the visit's own status and times. */
function withMainReport<V extends Visit>(visit: V, activity: Activity, before: Visit | undefined): V {
  const { nurseId, status, startTime, endTime, billedTime } = activity
  return {
    ...visit,
    status,
    actualStartTime: startTime,
    actualEndTime: endTime,
    userStartTime: null,
    userEndTime: null,
    reportedBy: nurseId,
    // Only the phone knows an additional carer's pauses.
    duration: null,
    resumedAt: endTime === null ? (startTime ?? undefined) : undefined,
    // Minutes set by hand belong to a carer, unless this save sets those of the new main one.
    billableTime: visit.billableTime === before?.billableTime ? billedTime : visit.billableTime,
    ...(isBegun(activity) && { documentedAt: revisionAfter(visit) }),
    additionalNurseActivities: visit.additionalNurseActivities.map((one) =>
      one === activity ? { ...one, isDeleted: true } : one,
    ),
  }
}

/** The visit's own status and times so far become those of a carer who is an additional one now. */
function withFormerReport<V extends Visit>(visit: V, before: Visit, carerId: number): V {
  const { additionalNurseActivities: activities } = visit
  const report = {
    ...(activities.find(({ nurseId }) => nurseId === carerId) ?? newActivity(carerId)),
    status: before.status,
    startTime: before.actualStartTime,
    endTime: before.actualEndTime,
    billedTime: before.billableTime ?? null,
    revisionUserId: carerId,
    revisionTimestamp: revisionAfter(visit),
    isDeleted: false,
  }
  const others = activities.filter(({ nurseId }) => nurseId !== carerId)
  return { ...visit, additionalNurseActivities: [...others, report] }
}

/** A carer who changes between main and additional carer of a visit keeps their own reports. */
export function withOwnReports<V extends Visit>(visit: V, before: Visit | undefined): V {
  const { nurse_id: main, additionalUsers } = visit
  const activityOf = (carerId: number) => activitiesOf(visit).find(({ nurseId }) => nurseId === carerId)
  const reporter = before && isBegun(before) ? (before.reportedBy ?? before.nurse_id) : null
  const stepsBack = reporter !== null && additionalUsers.includes(reporter) && !activityOf(reporter)
  const activity = main === null ? undefined : activityOf(main)
  const stepsUp = !!activity && isBegun(activity)
  if (main !== null && (stepsBack || stepsUp)) {
    const next = withMainReport(visit, activity ?? newActivity(main), before)
    return stepsBack ? withFormerReport(next, before!, reporter) : next
  }
  const isAnothers = before && before.nurse_id !== main && !isBegun(visit)
  return isAnothers ? { ...visit, ...nobodyThere } : visit
}
