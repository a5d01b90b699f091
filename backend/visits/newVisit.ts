import { TIME_MINUTE } from '../../src/common/constants'
import { asNumber } from '../fields'
import { readFrequency } from '../frequency'
import { illegal } from '../refusal'
import type { Person } from '../session'
import { type Body, idFrom, instantFrom } from '../wire'
import type { Writer } from './documentation'
import { withWholeRecord } from './plan'
import { emptyVisit, isTask, type Slot, type Visit } from './Visit'
import type { Visits } from './Visits'

const isEmpty = (value: unknown) => value == null || value === '' || (Array.isArray(value) && !value.length)

/** The slot of a new visit. For a task, or a visit sent without a slot, it is the planned times. */
function slotFrom(sent: Body, type: Visit['taskType']['type']): Slot {
  const info: Body = sent.recurrenceInfo ?? {}
  const series: Body = info.recurrence ?? {}
  const [plannedStart, plannedEnd] = [instantFrom(sent.plannedStartTime), instantFrom(sent.plannedEndTime)]
  const plannedLength =
    plannedStart !== null && plannedEnd !== null ? (plannedEnd - plannedStart) / TIME_MINUTE : null
  const ownTime = (name: 'slotStartTime' | 'slotEndTime') =>
    instantFrom(info[name]) ?? instantFrom(series[name])
  const ownStart = type === 'CARER_TASK' ? null : ownTime('slotStartTime')
  const ownLength = asNumber(info.duration || series.duration || null) || null
  const [start, end, length] =
    ownStart === null
      ? [plannedStart, plannedEnd, plannedLength ?? ownLength]
      : [ownStart, ownTime('slotEndTime'), ownLength ?? plannedLength]
  if (start === null) throw illegal('The visit has no time')
  const duration = length ?? 30
  return {
    recurrenceId: 0,
    origSlotStart: start,
    slotStartTime: start,
    slotEndTime: end ?? start + duration * TIME_MINUTE,
    duration,
    preferredCarerId: idFrom(info.preferredCarerId ?? series.preferredCarerId),
  }
}

/** A visit that isn't stored yet. Values that it lacks come from its series. */
export function newVisit(visits: Visits, sent: Body, type: Visit['taskType']['type'], writer: Writer): Visit {
  const series: Body = sent.recurrenceInfo?.recurrence ?? {}
  const own = Object.fromEntries(Object.entries(sent).filter(([, value]) => !isEmpty(value)))
  const recurrenceInfo = slotFrom(sent, type)
  const empty = emptyVisit(recurrenceInfo)
  const { clientId, description, services, requiredCompliances, requiredUsers, visitTypeId, serviceFormId } =
    series
  const fromSeries = {
    client_id: clientId,
    description,
    services,
    requiredCompliances,
    requiredUsers,
    visitTypeId,
    serviceFormId,
  }
  const visit = withWholeRecord(
    { ...empty, taskType: { ...empty.taskType, type } },
    { ...fromSeries, ...own, recurrenceInfo: {}, additionalNurseActivities: [], revisionTimestamp: null },
    writer,
  )
  visit.serviceValues = visit.serviceValues.map((value) => ({ ...value, id: null }))
  const information = visits.around.clients.table.get(visit.client_id)?.clientServiceInformation
  visit.defaultVisitTypeId = information?.defaultVisitTypeId ?? null
  visit.defaultServiceFormId = information?.serviceForm?.id ?? null
  return visit
}

/** Stores a new visit with a series of its own. */
export function storeNew(visits: Visits, visit: Visit, sent: Body, person: Person) {
  const { frequency, seriesEndTime }: Body = sent.recurrenceInfo?.recurrence ?? {}
  readFrequency(frequency)
  const series = visits.newSeries(visit, {
    frequency: (!isTask(visit) && frequency) || null,
    seriesEndTime: instantFrom(seriesEndTime),
  })
  return visits.save(
    { ...visit, recurrenceInfo: { ...visit.recurrenceInfo, recurrenceId: series.id } },
    undefined,
    person,
  )
}
