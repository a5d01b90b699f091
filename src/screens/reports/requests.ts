import { ApiUrls } from '../../common/ApiUrls'
import { getDateFromModelDateString, getDayAfter, getModelDateString } from '../../common/dates'
import { request } from '../../common/http'
import type { ClientAuditRecord } from '../../model/audit/AuditRecord'
import type { InterruptionRecord } from '../../model/interruption/InterruptionRecord'
import type { ServiceValueRecord } from '../../model/service/ServiceRecord'
import type { CarerCertificationRecord } from '../../model/user/UserRecord'
import type { VisitStatus } from '../../model/visit/VisitRecord'
import type { ListedShiftRecord } from '../../model/work/WorkRecord'

/** "2026-05-01": the organisation's days, whatever zone this device is in. */
export interface Days {
  startDate: string
  /** The last one. */
  endDate: string
}

type Query = Record<string, string | number | boolean | null | undefined>

async function ask<T>(address: string, query: Query = {}, signal?: AbortSignal) {
  const given = Object.entries(query).filter(([, value]) => value != null)
  const text = new URLSearchParams(given.map(([name, value]) => [name, String(value)])).toString()
  return (await request<T>(text ? `${address}?${text}` : address, { signal })).data
}

const dayAfter = (day: string) => getModelDateString(getDayAfter(getDateFromModelDateString(day)!, 1))
const rangeOf = ({ startDate, endDate }: Days) => `${startDate}/${dayAfter(endDate)}`

/** Whose rows a report has. */
export type Subject = 'client' | 'carer'

/** How many visits of the range no sum holds yet. */
export interface LeftOut {
  notDone: number
  running: number
  unallocated: number
}

/** What one carer did of a visit. Id 0 stands for a person of a team that the user doesn't see. */
export interface Share {
  /** Null: an occurrence of a series that nobody has touched. */
  visitId: number | null
  clientId: number
  nurseId: number | null
  visitTypeId: number | null
  serviceFormId: number | null
  plannedStartTime: number
  plannedEndTime: number
  actualStartTime: number | null
  actualEndTime: number | null
  status: VisitStatus
  /** Minutes. */
  billed: number
  billedByHand: boolean
  /** Nobody was sent, since the client is away. */
  isInterrupted?: boolean
  notes?: string | null
  serviceValues?: ServiceValueRecord[]
}

export interface Travel {
  nurseId: number
  /** Metres. */
  distance: number
  /** Milliseconds. */
  travelTime: number
}

export interface VisitFilters {
  teamId?: string | null
  clientId?: string | null
  nurseId?: string | null
  visitTypeId?: string | null
  serviceFormId?: string | null
  status?: string | null
}

export const getShares = (
  days: Days,
  by: Subject,
  filters: VisitFilters & { includeServiceValues?: boolean },
  signal?: AbortSignal,
) =>
  ask<{ visits: Share[]; leftOut: LeftOut; travel: Travel[] }>(
    `${ApiUrls.API_V2_REPORT_VISIT_RANGE}/${rangeOf(days)}`,
    { by, ...filters },
    signal,
  )

/** Minutes, and numbers of visits. */
export interface PersonSum {
  clientId?: number
  nurseId?: number
  visits: number
  cancelled: number
  planned: number
  reported: number
  billed: number
}

export const getSummary = (days: Days, by: Subject, filters: VisitFilters, signal?: AbortSignal) => {
  const address =
    by === 'client' ? ApiUrls.API_V2_REPORT_VISIT_SUMMARY : ApiUrls.API_V2_REPORT_VISIT_SUMMARY_FOR_NURSE
  return ask<{ rows: PersonSum[]; leftOut: LeftOut }>(`${address}/${rangeOf(days)}`, { ...filters }, signal)
}

export interface ProductLine {
  clientId?: number
  nurseId?: number
  visitTypeId: number | null
  /** Null: the product has no price for that hour. */
  priceId: number | null
  priceName: string | null
  billed: number
  /** For an hour. */
  price: number
  sum: number
  vat: number
  vatPercentage: number
}

export const getProductLines = (days: Days, by: Subject, filters: VisitFilters, signal?: AbortSignal) => {
  const address =
    by === 'client'
      ? ApiUrls.API_V2_REPORT_VISIT_PRODUCT_FOR_CLIENT
      : ApiUrls.API_V2_REPORT_VISIT_PRODUCT_FOR_NURSE
  return ask<{ rows: ProductLine[]; leftOut: LeftOut }>(`${address}/${rangeOf(days)}`, { ...filters }, signal)
}

export type AbsenceRow = InterruptionRecord & { startTime: number }

export const getAbsences = (days: Days, by: Subject) =>
  ask<AbsenceRow[]>(
    `${ApiUrls.API_V2_REPORT_ABSENCES}/${by === 'client' ? 'clients' : 'nurses'}/${rangeOf(days)}`,
  )

export const getWorkShifts = (days: Days, nurseId: string | null) =>
  ask<ListedShiftRecord[]>(`${ApiUrls.API_V2_WORK_SHIFTS_BETWEEN_DATES}/${rangeOf(days)}`, { nurseId })

export interface WrittenNote {
  type: 'VISIT' | 'MESSAGE' | 'NOTE'
  id: number
  timestamp: number
  userId: number | null
  text: string
}

export const getNotes = (days: Days, clientId: string) =>
  ask<WrittenNote[]>(`${ApiUrls.API_V1_DIARY_NOTE_REPORT_FOR_CLIENT}${clientId}/${rangeOf(days)}`)

export type ReadRecord = ClientAuditRecord & { id: number; receivedAt: number }

export const getReads = ({ startDate, endDate }: Days, clientId: string | null) =>
  ask<ReadRecord[]>(ApiUrls.API_V1_REPORT_AUDIT_CLIENT, {
    clientId,
    start: startDate,
    end: dayAfter(endDate),
  })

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

type CarerFilters = Pick<VisitFilters, 'teamId' | 'nurseId'>

export const getCertifications = (filters: CarerFilters) =>
  ask<HeldCertifications[]>(ApiUrls.API_V2_REPORT_COMPLIANCES, { ...filters })

export const getMissingCertifications = (days: Days, filters: CarerFilters) =>
  ask<MissingCertification[]>(`${ApiUrls.API_V2_REPORT_COMPLIANCES_MISSING}/${rangeOf(days)}`, { ...filters })
