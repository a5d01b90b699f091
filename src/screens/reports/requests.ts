import { ApiUrls } from '../../common/ApiUrls'
import { getModelDateAfter } from '../../common/dates'
import { request, requestList, type RequestOptions } from '../../common/http'
import type {
  AbsenceRow,
  HeldCertifications,
  MissingCertification,
  ReadRecord,
  WrittenNote,
} from '../../model/report/PeopleReport'
import type { PersonSum, ProductLine, SumReport, VisitReport } from '../../model/report/VisitReport'
import type { ListedShiftRecord } from '../../model/work/WorkRecord'

/** Days such as "2026-05-01", in the organisation's time zone, not this device's. */
export interface Days {
  startDate: string
  /** The last day, included. */
  endDate: string
}

type Query = Record<string, string | number | boolean | null | undefined>

function withQuery(address: string, query: Query) {
  const given = Object.entries(query).filter(([, value]) => value != null)
  const text = new URLSearchParams(given.map(([name, value]) => [name, String(value)])).toString()
  return text ? `${address}?${text}` : address
}

const ask = async <T>(address: string, query: Query, options: RequestOptions) =>
  (await request<T>(withQuery(address, query), options)).data

const askForList = <Row>(address: string, query: Query = {}) =>
  requestList<Row>(withQuery(address, query), { lists: ['certifications'] })

const rangeOf = ({ startDate, endDate }: Days) => `${startDate}/${getModelDateAfter(endDate, 1)}`

/** Whether the rows are about clients or carers. */
export type Subject = 'client' | 'carer'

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
) => ask<VisitReport>(`${ApiUrls.API_V2_REPORT_VISIT_RANGE}/${rangeOf(days)}`, { by, ...filters }, { signal })

export const getSummary = (days: Days, by: Subject, filters: VisitFilters, signal?: AbortSignal) => {
  const address =
    by === 'client' ? ApiUrls.API_V2_REPORT_VISIT_SUMMARY : ApiUrls.API_V2_REPORT_VISIT_SUMMARY_FOR_NURSE
  return ask<SumReport<PersonSum>>(`${address}/${rangeOf(days)}`, { ...filters }, { signal })
}

export const getProductLines = (days: Days, by: Subject, filters: VisitFilters, signal?: AbortSignal) => {
  const address =
    by === 'client'
      ? ApiUrls.API_V2_REPORT_VISIT_PRODUCT_FOR_CLIENT
      : ApiUrls.API_V2_REPORT_VISIT_PRODUCT_FOR_NURSE
  return ask<SumReport<ProductLine>>(`${address}/${rangeOf(days)}`, { ...filters }, { signal })
}

export const getAbsences = (days: Days, by: Subject) =>
  askForList<AbsenceRow>(
    `${ApiUrls.API_V2_REPORT_ABSENCES}/${by === 'client' ? 'clients' : 'nurses'}/${rangeOf(days)}`,
  )

export const getWorkShifts = (days: Days, nurseId: string | null) =>
  askForList<ListedShiftRecord>(`${ApiUrls.API_V2_WORK_SHIFTS_BETWEEN_DATES}/${rangeOf(days)}`, { nurseId })

export const getNotes = (days: Days, clientId: string) =>
  askForList<WrittenNote>(`${ApiUrls.API_V1_DIARY_NOTE_REPORT_FOR_CLIENT}${clientId}/${rangeOf(days)}`)

export const getReads = ({ startDate, endDate }: Days, clientId: string | null) =>
  askForList<ReadRecord>(ApiUrls.API_V1_REPORT_AUDIT_CLIENT, {
    clientId,
    start: startDate,
    end: getModelDateAfter(endDate, 1),
  })

type CarerFilters = Pick<VisitFilters, 'teamId' | 'nurseId'>

export const getCertifications = (filters: CarerFilters) =>
  askForList<HeldCertifications>(ApiUrls.API_V2_REPORT_COMPLIANCES, { ...filters })

export const getMissingCertifications = (days: Days, filters: CarerFilters) =>
  askForList<MissingCertification>(`${ApiUrls.API_V2_REPORT_COMPLIANCES_MISSING}/${rangeOf(days)}`, {
    ...filters,
  })
