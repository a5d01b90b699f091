import { now } from '../../common/clock'
import { getDayAfter } from '../../common/dates'
import { requestList } from '../../common/http'
import { EVisitStatusNotStarted, EVisitTypeCarerTask, isStartedStatus } from './constants'
import type { VisitRecord } from './VisitRecord'

/** In days. Visits that began earlier are no longer on a phone. */
const lookBack = 14
/** In days. Nobody plans carers further ahead. */
const lookAhead = 3 * 365

interface LeftBehind {
  /** Planned visits whose carer is to be removed. */
  allocated: VisitRecord[]
  /** Planned visits that their carer still makes. */
  staying: VisitRecord[]
  /** Visits that were begun but not finished. Their notes may still be on a phone. */
  begun: VisitRecord[]
}

async function read(path: string, from: number, isMet: (visit: VisitRecord) => boolean): Promise<LeftBehind> {
  const since = Math.min(Number(getDayAfter(now(), -lookBack)), from)
  const to = Number(getDayAfter(now(), lookAhead))
  const visits = await requestList<VisitRecord>(`${path}/${since}/${to}?includeServiceValues=false`)
  const open = visits.filter(({ status, nurse_id }) => status === EVisitStatusNotStarted && nurse_id !== null)
  return {
    allocated: open.filter(isMet),
    staying: open.filter((visit) => !isMet(visit) && visit.plannedEndTime! > now()),
    begun: visits.filter(({ status }) => isStartedStatus(status)),
  }
}

/** The visits affected by the end of a client's service. */
export const getVisitsAfterService = (clientId: number, end: Date) =>
  read(`visits/range/${clientId}`, Number(end), ({ plannedStartTime }) => plannedStartTime! > Number(end))

/** The visits affected by a carer's departure. */
export const getVisitsOfLeavingCarer = (carerId: number) =>
  read(
    `visits/rangeForNurse/${carerId}`,
    now(),
    ({ plannedEndTime, taskType }) => plannedEndTime! > now() && taskType.type !== EVisitTypeCarerTask,
  )
