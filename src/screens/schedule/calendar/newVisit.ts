import { TIME_MINUTE } from '../../../common/constants'
import type { Instant } from '../../../common/dates'
import { getDateStart } from '../../../common/dates'
import { documentedFields } from '../../../model/visit/changedFields'
import { Task } from '../../../model/visit/Task'
import { Visit } from '../../../model/visit/Visit'
import { visitDefaults } from '../../../model/visit/visitDefaults'
import { getNextSpan } from './calendarTime'

const newMinutes = 60

const getHourFrom = (start: Instant) => ({ start: +start, end: +start + newMinutes * TIME_MINUTE })

/** A visit to a client that lasts an hour, doesn't repeat and has no carer. */
export function makeClientVisit(clientId: number | null, from: Instant) {
  const { start, end } = getHourFrom(from)
  return new Visit({ client_id: clientId }).set({
    'recurrenceInfo.origSlotStart': start,
    'recurrenceInfo.slotStartTime': start,
    'recurrenceInfo.slotEndTime': end,
    'recurrenceInfo.duration': newMinutes,
    'recurrenceInfo.recurrence.slotStartTime': start,
    'recurrenceInfo.recurrence.slotEndTime': end,
    'recurrenceInfo.recurrence.seriesStartTime': getDateStart(start).getTime(),
    'recurrenceInfo.recurrence.clientId': clientId,
    'recurrenceInfo.recurrence.frequency': null,
    'recurrenceInfo.recurrence.duration': newMinutes,
  })
}

/** A task that takes an hour of a carer's time. */
export function makeCarerTask(carerId: number, from: Instant) {
  const { start, end } = getHourFrom(from)
  return new Task({ nurse_id: carerId, plannedStartTime: start, plannedEndTime: end })
}

/** A copy of a visit without a carer, right next to it. The copy has a series of its own, and nothing is documented on it. */
export function makeDuplicate(visit: Visit) {
  const { start, end } = getNextSpan({ start: visit.getSlotStartTime()!, end: visit.getSlotEndTime()! })
  const untouched = visitDefaults()
  const series = visit.getRecurrence()
  return visit.clone().set({
    id: null,
    visitSlot_id: null,
    ...Object.fromEntries(documentedFields.map((name) => [name, untouched[name] ?? null])),
    serviceValues: [],
    billableTime: null,
    additionalNurseActivities: [],
    'recurrenceInfo.id': null,
    'recurrenceInfo.recurrenceId': null,
    'recurrenceInfo.origSlotStart': start,
    'recurrenceInfo.slotStartTime': start,
    'recurrenceInfo.slotEndTime': end,
    'recurrenceInfo.recurrence.id': null,
    'recurrenceInfo.recurrence.slotStartTime': start,
    'recurrenceInfo.recurrence.slotEndTime': end,
    'recurrenceInfo.recurrence.seriesStartTime': start,
    // What was emptied for this visit alone would come back from its series.
    'recurrenceInfo.recurrence.description': visit.getDescription() ?? series.description,
    'recurrenceInfo.recurrence.services': visit.get('services') ?? series.services,
    'recurrenceInfo.recurrence.requiredCompliances':
      visit.get('requiredCompliances') ?? series.requiredCompliances,
    'recurrenceInfo.recurrence.visitTypeId': visit.getVisitTypeId(),
    'recurrenceInfo.recurrence.serviceFormId': visit.getInvoiceContactId(),
    'recurrenceInfo.recurrence.preferredCarerId': visit.get('recurrenceInfo.preferredCarerId'),
  })
}
