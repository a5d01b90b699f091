import type { ServiceValueRecord } from '../service/ServiceRecord'
import type { VisitStatus } from '../visit/VisitRecord'

/** How many visits of the range no sum holds yet. */
export interface LeftOut {
  notDone: number
  running: number
  unallocated: number
}

/** What one carer did of a visit. Id 0 stands for a person of a team that the user doesn't see. */
export interface ShareRecord {
  /** Null: an occurrence of a series that nobody has touched. */
  visitId: number | null
  /** Of such an occurrence: a client may have two at the same time. */
  seriesId?: number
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
  /** Only with `includeServiceValues`, like all that is read from the visit itself. `needsDocumentation` says when the builder asks. */
  notes?: string | null
  serviceValues?: ServiceValueRecord[]
}

export interface TravelSum {
  nurseId: number
  /** Metres. */
  distance: number
  /** Milliseconds. */
  travelTime: number
}

/** All visits of a range, and the way to them. */
export interface VisitReport {
  visits: ShareRecord[]
  leftOut: LeftOut
  travel: TravelSum[]
}

/** Minutes, and numbers of visits. */
export interface VisitSum {
  /** Done, or settled by hand; two carers make one visit for the client. */
  visits: number
  cancelled: number
  planned: number
  reported: number
  billed: number
}

/** What is billed of a product at one of its rates. */
export interface ProductSum {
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

type ClientOrCarer = { clientId: number; nurseId?: never } | { nurseId: number; clientId?: never }

export type PersonSum = VisitSum & ClientOrCarer
export type ProductLine = ProductSum & ClientOrCarer

/** The sums of a range, by client or by carer. */
export interface SumReport<Row extends PersonSum | ProductLine> {
  rows: Row[]
  leftOut: LeftOut
}
