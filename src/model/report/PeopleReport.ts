import type { ClientAuditRecord } from '../audit/AuditRecord'
import type { InterruptionRecord } from '../interruption/InterruptionRecord'
import type { CarerCertificationRecord } from '../user/UserRecord'

export type AbsenceRow = InterruptionRecord & { startTime: number }

/** A text that was written about a client. */
export interface WrittenNote {
  type: 'VISIT' | 'MESSAGE' | 'NOTE'
  id: number
  timestamp: number
  userId: number | null
  text: string
}

export type ReadRecord = ClientAuditRecord & { id: number; receivedAt: number }

export interface HeldCertifications {
  nurseId: number
  certifications: CarerCertificationRecord[]
}

export interface MissingCertification {
  nurseId: number
  visitId: number
  plannedStartTime: number
  certificationId: number
}
