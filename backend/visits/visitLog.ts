import type { LogType, VisitLogRecord } from '../../src/model/visit/VisitLogRecord'
import { carersOf, type Visit } from './Visit'

export interface LogEntry extends Required<VisitLogRecord> {
  visitId: number
  updatedAt: number
  /** The person who was signed in on the phone that sent it, if not the author. Never shown. */
  senderId?: number
}

const statusTypes: Record<Visit['status'], LogType> = {
  NOT_STARTED: 'VISIT_EDIT',
  STARTED: 'VISIT_START',
  RESTARTED: 'VISIT_RESTARTED',
  OK: 'VISIT_END',
  CANCELLED: 'VISIT_CANCELLED',
}

/** What a change did, in the terms of the change log. */
export function logTypes(visit: Visit, before: Visit | undefined): LogType[] {
  const types: LogType[] = []
  const isAllocated = visit.nurse_id !== null
  if (!before?.id) types.push(isAllocated ? 'VISIT_CREATE_AND_ASSIGN' : 'VISIT_CREATE')
  else if (String(carersOf(visit)) !== String(carersOf(before))) {
    types.push(isAllocated ? 'VISIT_ASSIGN' : 'VISIT_RELEASE')
  }
  const status = before?.status ?? 'NOT_STARTED'
  if (status === 'CANCELLED' && visit.status !== 'CANCELLED') types.push('VISIT_UNCANCELLED')
  if (visit.status !== status && visit.status !== 'NOT_STARTED') types.push(statusTypes[visit.status])
  return types.length ? types : ['VISIT_EDIT']
}
