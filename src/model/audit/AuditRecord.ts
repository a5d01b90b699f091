/** Which part of a client's record was read. */
export const auditCategories = [
  'ALL',
  'PATIENT_INFORMATION',
  'CARE_PLAN_INFORMATION',
  'MEDICATION_INFORMATION',
] as const
export type AuditCategory = (typeof auditCategories)[number]

export const auditUsages = ['PATIENT_CARE', 'ADMINISTRATIVE'] as const

interface AuditRecord {
  operation: 'READ' | null
  timestamp: number | null
  user: { userId: number | null; name: string; username: string; teamName?: string | null } | null
}

/** One read of a client's record. */
export interface ClientAuditRecord extends AuditRecord {
  client: { clientId: number | null; name: string | null; teamName: string | null } | null
  usage: (typeof auditUsages)[number] | null
  category: AuditCategory | null
}
