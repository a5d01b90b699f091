import { TIME_MINUTE } from '../constants'

/** One carer's share of a visit, with times in milliseconds. */
export interface CarerShare {
  /** The status of this carer's share, not of the whole visit. */
  status: string
  plannedStartTime: number | null
  plannedEndTime: number | null
  actualStartTime: number | null
  actualEndTime: number | null
  /** The minutes that the office has set by hand. */
  billedByHand: number | null
}

export interface BillingRules {
  /** The product's rounding step: billed time is rounded up to a multiple of these minutes. */
  roundingMethod: number | null | undefined
  /** Whether the organisation bills the reported time, if there is one. */
  usesReportedTime: boolean
}

/** Rounds up to whole minutes first, then to a multiple of the step. */
function roundedMinutes(start: number | null, end: number | null, step: number) {
  if (!start || !end || end < start) return null
  return Math.ceil(Math.ceil((end - start) / TIME_MINUTE) / step) * step
}

/** The minutes billed for a carer's share of a visit once it is done. */
export function getBilledMinutes(share: CarerShare, { roundingMethod, usesReportedTime }: BillingRules) {
  if (share.billedByHand !== null) return share.billedByHand
  if (share.status === 'CANCELLED') return 0
  const step = roundingMethod || 1
  const reported = usesReportedTime ? roundedMinutes(share.actualStartTime, share.actualEndTime, step) : null
  return reported ?? roundedMinutes(share.plannedStartTime, share.plannedEndTime, step) ?? 0
}

/** Whether a share counts towards pay and billing: it is done, or the office has set its minutes. */
export const isSettled = ({ status, billedByHand }: CarerShare) => status === 'OK' || billedByHand !== null

/** The minutes that count towards pay and billing: none until the share is done or the office has set them. */
export const getCountedMinutes = (share: CarerShare, rules: BillingRules) =>
  isSettled(share) ? getBilledMinutes(share, rules) : 0
