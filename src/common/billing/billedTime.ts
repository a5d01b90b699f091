import { TIME_MINUTE } from '../constants'

/** What one carer does of a visit; times in milliseconds. */
export interface CarerShare {
  /** This carer's own. */
  status: string
  plannedStartTime: number | null
  plannedEndTime: number | null
  actualStartTime: number | null
  actualEndTime: number | null
  /** Minutes that the office has set by hand. */
  billedByHand: number | null
}

export interface BillingRules {
  /** Minutes to whose next multiple billed time is rounded up: the product's. */
  roundingMethod: number | null | undefined
  /** The organisation bills the reported time where there is one. */
  usesReportedTime: boolean
}

/** Up to whole minutes first, then up to a multiple of the step. */
function roundedMinutes(start: number | null, end: number | null, step: number) {
  if (!start || !end || end < start) return null
  return Math.ceil(Math.ceil((end - start) / TIME_MINUTE) / step) * step
}

/** The minutes that a carer's share of a visit is billed with once it is done. */
export function getBilledMinutes(share: CarerShare, { roundingMethod, usesReportedTime }: BillingRules) {
  if (share.billedByHand !== null) return share.billedByHand
  if (share.status === 'CANCELLED') return 0
  const step = roundingMethod || 1
  const reported = usesReportedTime ? roundedMinutes(share.actualStartTime, share.actualEndTime, step) : null
  return reported ?? roundedMinutes(share.plannedStartTime, share.plannedEndTime, step) ?? 0
}

/** Whether pay and bills count a share: it is done, or the office has said what it counts. */
export const isSettled = ({ status, billedByHand }: CarerShare) => status === 'OK' || billedByHand !== null

/** What pay and bills count of it: nothing as long as nobody has done it. */
export const getCountedMinutes = (share: CarerShare, rules: BillingRules) =>
  isSettled(share) ? getBilledMinutes(share, rules) : 0
