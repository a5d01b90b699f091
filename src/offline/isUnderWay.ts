import { EVisitStatusRestarted, EVisitStatusStarted } from '../model/visit/constants'
import type { VisitRecord } from '../model/visit/VisitRecord'

const isStarted = ({ status }: { status?: string | null }) =>
  status === EVisitStatusStarted || status === EVisitStatusRestarted

/** Whether somebody is documenting this visit: until it is ended, its notes and values exist on the phone alone. */
export const isUnderWay = (visit: Partial<VisitRecord>) =>
  isStarted(visit) || Boolean(visit.additionalNurseActivities?.some(isStarted))
