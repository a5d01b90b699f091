import { isStartedStatus } from '../model/visit/constants'
import type { VisitRecord } from '../model/visit/VisitRecord'
import type { QueuedSaves } from './PouchSaveManager'

const isStarted = ({ status }: { status?: string | null }) => isStartedStatus(status ?? '')

/** Whether somebody is documenting this visit. Until it is ended, its notes and values only exist on the phone. */
export const isUnderWay = (visit: Partial<VisitRecord>) =>
  isStarted(visit) || Boolean(visit.additionalNurseActivities?.some(isStarted))

/** Whether a save of the visit, or of an additional carer's part in it, is still waiting for the back end. */
export const isVisitQueued = (visit: Partial<VisitRecord>, queued: QueuedSaves) =>
  queued.has(`visits/${visit.id}`) ||
  Boolean(
    visit.additionalNurseActivities?.some(({ id }) => queued.has(`api/v1/additionalNurseActivity/${id}`)),
  )

/** Whether the visit must stay on this device, whatever the back end says. */
export const isVisitNeeded = (visit: Partial<VisitRecord>, queued: QueuedSaves) =>
  isUnderWay(visit) || isVisitQueued(visit, queued)
