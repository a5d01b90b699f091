/** Which part of a client's record was read. */
export type AuditCategory = 'ALL' | 'PATIENT_INFORMATION' | 'CARE_PLAN_INFORMATION' | 'MEDICATION_INFORMATION'

/** One audited operation. */
export interface AuditRecord {
  operation: 'READ' | null
  timestamp: number | null
  user: { userId: number | null; name: string; username: string; teamName?: string | null } | null
}

/** One read of a client's record. */
export interface ClientAuditRecord extends AuditRecord {
  client: { clientId: number | null; name: string | null; teamName: string | null } | null
  usage: 'PATIENT_CARE' | 'ADMINISTRATIVE' | null
  category: AuditCategory | null
}
