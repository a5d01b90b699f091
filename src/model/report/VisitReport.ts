import type { ServiceValueRecord } from '../service/ServiceRecord'
import type { VisitStatus } from '../visit/VisitRecord'

/** How many visits in the range aren't in any sum yet. */
export interface LeftOut {
  notDone: number
  running: number
  unallocated: number
}

/** One carer's share of a visit. The id 0 stands for a person in a team that the user doesn't see. */
export interface ShareRecord {
  /** Null: an occurrence of a series that hasn't been changed or begun. */
  visitId: number | null
  /** Only for such an occurrence, because a client may have two at the same time. */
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
  /** Nobody was sent, because the client is away. */
  isInterrupted?: boolean
  /** Only with `includeServiceValues`, like everything read from the visit itself: see `needsDocumentation`. */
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

/** All visits in a range, and the travel to them. */
export interface VisitReport {
  visits: ShareRecord[]
  leftOut: LeftOut
  travel: TravelSum[]
}

/** Durations in minutes, and numbers of visits. */
export interface VisitSum {
  /** Visits that are done or billed by hand. A visit by two carers counts once for the client. */
  visits: number
  cancelled: number
  planned: number
  reported: number
  billed: number
}

/** The billed time of a product at one of its rates. */
export interface ProductSum {
  visitTypeId: number | null
  /** Null: the product has no price for that hour. */
  priceId: number | null
  priceName: string | null
  billed: number
  /** Per hour. */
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
