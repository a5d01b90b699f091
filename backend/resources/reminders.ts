import { TIME_DAY, TIME_MINUTE } from '../../src/common/constants'
import type { NotificationType } from '../../src/model/notification/NotificationRecord'
import type { CarerRecord } from '../../src/model/user/UserRecord'
import type { VisitRecord } from '../../src/model/visit/VisitRecord'
import type { Backend } from '../backend'
import type { StoredNotification } from '../notifications'
import type { VisitChange } from '../visits/Visits'

/**
 * A carer's certifications that expire soon, unless another entry of the same certification is valid for longer. Those of
 * archived carers don't matter.
 */
function getExpiring({ organisation, now }: Backend, { enabled, certifications }: CarerRecord) {
  if (!enabled) return []
  const limit = now() + organisation.number('notifyCertificationExpiryWindow', 30) * TIME_DAY
  const isRenewed = (id: number | null) =>
    certifications.some(
      ({ certification, expires }) => certification.id === id && (expires ?? Infinity) > limit,
    )
  return certifications.filter(({ certification, expires }) => expires && !isRenewed(certification.id))
}

/** Ends the reminders of certifications that have been renewed, or whose carer has left. */
export function endOldReminders(backend: Backend, carer: CarerRecord) {
  const expiring = getExpiring(backend, carer).map(({ certification }) => String(certification.id))
  const { notifications } = backend
  for (const { id, note } of notifications.table.where(
    "type = 'CERTIFICATION_EXPIRING' and nurse = ?",
    carer.id,
  ))
    if (!expiring.includes(note!)) notifications.end('id = ?', id)
}

/** Notifications that nobody sends: about visits as they are saved, and about upcoming dates. */
export function reminders(backend: Backend) {
  const { visits, notifications, clients, people, organisation, everyMinute, now } = backend
  const raise = (type: NotificationType, visit: VisitRecord, more: Partial<StoredNotification> = {}) =>
    notifications.raise(type, {
      relatesToClient: visit.client_id ?? null,
      relatesToNurse: visit.nurse_id,
      relatesToVisit: {
        id: visit.id!,
        // A visit that the office has released has no planned times.
        plannedStartTime: visit.plannedStartTime ?? visit.recurrenceInfo.slotStartTime,
        plannedEndTime: visit.plannedEndTime ?? visit.recurrenceInfo.slotEndTime,
        status: visit.status,
      },
      ...more,
    })

  /** The carer who tells the office may not be the visit's main carer any more. */
  function tell({ visit, person, lateCancellation, uncounted }: VisitChange) {
    raise('VISIT_NOTE', visit, {
      ...(people.isCarer(person.id) && { relatesToNurse: person.id }),
      ...(lateCancellation && {
        note: lateCancellation.cancellationReason ?? 'OTHER',
        noteDesc: lateCancellation.cancellationNotes,
      }),
      ...(uncounted && { note: 'HOURS_NOT_COUNTED', noteDesc: JSON.stringify(uncounted) }),
    })
  }

  /** Checks where the carer was at the start and at the end, if this save reports them. */
  function checkPlace({ visit, before }: VisitChange) {
    const { startLocationLat, endLocationLat } = visit.visitLocation
    const hasStarted = visit.actualStartTime !== null && !before?.actualStartTime
    const hasEnded = visit.status === 'OK' && before?.status !== 'OK'
    const wrong = visits.wrongPlaces(visit)
    const [start, end] = [hasStarted && wrong.start, hasEnded && wrong.end]
    if (start && end) raise('VISIT_WRONG_LOCATION', visit)
    else if (start) raise('VISIT_CHECK_IN_LOCATION_WRONG', visit)
    else if (end) raise('VISIT_CHECK_OUT_LOCATION_WRONG', visit)
    if ((hasStarted && !startLocationLat) || (hasEnded && !endLocationLat))
      raise('VISIT_MISSING_LOCATION', visit)
  }

  /** An additional carer's hours count after all once the main carer reports the same day. */
  function endCounted({ visit }: VisitChange) {
    for (const { startTime, endTime } of visit.additionalNurseActivities)
      notifications.end(
        "note = 'HOURS_NOT_COUNTED' and visit = ? and json_extract(json, '$.noteDesc') = ?",
        visit.id!,
        JSON.stringify({ startTime, endTime }),
      )
  }

  /** A carer may cancel the wrong visit and take it back. What others have told the office about the visit stays. */
  function endCancelled({ visit, before, person }: VisitChange) {
    if (before?.status !== 'CANCELLED' || visit.status === 'CANCELLED') return
    const isCancelled = "note is null and json_extract(json, '$.relatesToVisit.status') = 'CANCELLED'"
    const condition = `type = 'VISIT_NOTE' and visit = ? and nurse = ? and ${isCancelled}`
    notifications.end(condition, visit.id!, person.id)
  }

  visits.onSaved((change) => {
    endCounted(change)
    endCancelled(change)
    if (change.notify) tell(change)
    if (change.visit.client_id && organisation.isOn('visitDistanceVerificationEnabled')) checkPlace(change)
  })

  everyMinute(() => {
    const late = now() - organisation.number('lateWindowAlarm', 15) * TIME_MINUTE
    for (const visit of visits.where('plannedStart > ? and plannedStart <= ?', late - TIME_DAY / 2, late)) {
      const isLate = visit.status === 'NOT_STARTED' && visit.client_id
      // A visit that was moved, or given to a colleague, can be late again.
      const isTold = notifications.table
        .where("type = 'VISIT_LATE' and visit = ? and nurse is ?", visit.id, visit.nurse_id)
        .some(({ relatesToVisit }) => relatesToVisit?.plannedStartTime === visit.plannedStartTime)
      if (isLate && !isTold) raise('VISIT_LATE', visits.record(visit))
    }
  })

  everyMinute(() => {
    const window = organisation.number('notifyCertificationExpiryWindow', 30) * TIME_DAY
    for (const carer of people.carers()) {
      for (const { certification, expires } of getExpiring(backend, carer)) {
        const note = String(certification.id)
        const condition = "type = 'CERTIFICATION_EXPIRING' and nurse = ? and note = ? and raisedAt > ?"
        const reminder = [condition, carer.id, note, expires! - window - TIME_DAY] as const
        // The reminder of a carer who was archived comes back with the carer, even if the certification has expired since.
        const isDue = expires! >= now() || notifications.table.where(...reminder).length
        if (isDue && !notifications.isTold(...reminder))
          notifications.raise('CERTIFICATION_EXPIRING', { relatesToNurse: carer.id, note })
      }
    }
  })

  everyMinute(() => {
    const window = organisation.number('notifyServiceEndWindow', 30) * TIME_DAY
    const told = notifications.table.where("type = 'SERVICE_ENDING' and status <> 'OK'")
    for (const { id, relatesToClient } of told) {
      const end = clients.table.get(relatesToClient)?.clientServiceInformation.serviceEndDate
      if (!end || end - window > now()) notifications.end('id = ?', id)
    }
    const condition = "type = 'SERVICE_ENDING' and client = ? and raisedAt > ?"
    for (const { id, clientServiceInformation } of clients.table.all()) {
      const end = clientServiceInformation.serviceEndDate
      if (!end || end < now() || end - window > now()) continue
      if (!notifications.isTold(condition, id, end - window - TIME_DAY))
        notifications.raise('SERVICE_ENDING', { relatesToClient: id })
    }
  })
}
