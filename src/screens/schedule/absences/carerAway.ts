import { TIME_MINUTE } from '../../../common/constants'
import { getDateShortTimeString, getDateStart, getDayAfter } from '../../../common/dates'
import { trackFault } from '../../../common/errorReports'
import { t, type TextKey } from '../../../common/texts'
import { vl } from '../../../common/vl'
import { absenceInWords } from '../../../model/interruption/absenceInWords'
import type { InterruptionOwner } from '../../../model/interruption/Interruption'
import { InterruptionCollection } from '../../../model/interruption/InterruptionCollection'
import { getCarerSummaries, getClientSummaries } from '../../../model/sharedData'
import { EVisitStatusNotStarted } from '../../../model/visit/constants'
import type { Visit } from '../../../model/visit/Visit'
import { VisitClientCollectionV2 } from '../../../model/visit/VisitClientCollectionV2'
import { VisitNurseCollection } from '../../../model/visit/VisitNurseCollection'
import { WorkSlotCollection } from '../../../model/work/WorkSlotCollection'
import { showWarning } from '../../../ui/toasts'

/** The time of a visit, with its client for an absent carer, or its carer for an absent client. */
export function lineOf(visit: Visit, isCarer: boolean) {
  const start = visit.getStartTime()
  const other = isCarer
    ? vl.clientCollection?.findDistinctName(visit.getClientId())
    : vl.nurseCollection?.findDistinctName(visit.getCarerId())
  const time = start == null ? '' : getDateShortTimeString(start)
  return `${time} ${other ?? '-'}`
}

/** A sentence that names the carer's absences during these visits; null when there are none. */
export async function findAbsences(nurseId: number, visits: readonly Visit[]) {
  const absences = await new InterruptionCollection([], { nurseId }).fetch()
  const inTheWay = absences
    .map((absence) => absence.toJSON())
    .filter(({ startTime, endTime }) =>
      visits.some(
        (visit) =>
          (startTime ?? 0) < (visit.getEndTime() ?? 0) && (endTime ?? Infinity) > (visit.getStartTime() ?? 0),
      ),
    )
  if (!inTheWay.length) return null
  const line = t('visits.visit during absence', { absences: inTheWay.map(absenceInWords).join(', ') })
  return `${vl.nurseCollection?.findDistinctName(nurseId)}: ${line}`
}

/**
 * Warns of the visits that a carer has left in a shift after midnight, when an absence ends at midnight: a carer who is ill
 * tonight won't come to those either.
 */
export async function warnOfRestOfNight(nurseId: number, end: number) {
  const midnight = getDayAfter(end - TIME_MINUTE, 1).getTime()
  if (midnight - end > TIME_MINUTE) return
  const around = { startTime: end - TIME_MINUTE, endTime: midnight + TIME_MINUTE }
  const shifts = await new WorkSlotCollection([], { nurseId, ...around }).fetch()
  const endTime = Math.max(midnight, ...shifts.map((shift) => shift.getEndTime() ?? 0))
  const isCut = shifts.some((shift) => (shift.getStartTime() ?? midnight) < midnight)
  if (!isCut || endTime === midnight) return
  await warnOfVisits('interruptions.visits to be released', { nurseId }, midnight, endTime)
}

/**
 * Warns of earlier visits on the first day of an absence. It begins at 8:00 unless the user says otherwise, and before that the
 * absent carer wouldn't come, or the absent client wouldn't open the door.
 */
export async function warnOfFirstMorning(owner: InterruptionOwner, start: number) {
  const midnight = getDateStart(start).getTime()
  const startTime = owner.nurseId == null ? midnight : await getEndOfNight(owner.nurseId, midnight, start)
  if (startTime < start) await warnOfVisits('interruptions.visits before', owner, startTime, start)
}

/** The end of a night shift that began the evening before: its visits don't count. */
async function getEndOfNight(nurseId: number, midnight: number, endTime: number) {
  const shifts = await new WorkSlotCollection([], { nurseId, startTime: midnight, endTime }).fetch()
  const nights = shifts.filter((shift) => (shift.getStartTime() ?? midnight) < midnight)
  return Math.max(midnight, ...nights.map((shift) => shift.getEndTime() ?? 0))
}

async function warnOfVisits(
  text: TextKey,
  { nurseId, clientId }: InterruptionOwner,
  startTime: number,
  endTime: number,
) {
  const range = { startTime, endTime }
  const [visits, carers, clients] = await Promise.all([
    nurseId == null
      ? new VisitClientCollectionV2([], { clientId: clientId!, ...range }).fetch()
      : new VisitNurseCollection([], { nurseId, ...range }).fetch(),
    getCarerSummaries(),
    getClientSummaries(),
  ])
  const left = visits.filter((visit) => {
    const start = visit.getStartTime()!
    const isOpen = visit.isAllocated() && visit.getStatus(nurseId) === EVisitStatusNotStarted
    return visit.isClientVisit() && isOpen && start >= startTime && start < endTime
  })
  if (!left.length) return
  const name = nurseId == null ? clients.findDistinctName(clientId) : carers.findDistinctName(nurseId)
  showWarning(`${name}: ${t(text)}: ${left.map((visit) => lineOf(visit, nurseId != null)).join(', ')}`)
}

/** Warns a user who has just given a visit to an absent carer. This is allowed, but maybe nobody will come. */
export async function warnOfAbsence(visit: Visit) {
  const carerId = visit.getCarerId()
  const absences = carerId === null ? null : await findAbsences(carerId, [visit]).catch(trackFault)
  if (absences) showWarning(absences)
}
