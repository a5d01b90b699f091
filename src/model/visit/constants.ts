import { TIME_HOUR } from '../../common/constants'

export const EVisitStatusNotStarted = 'NOT_STARTED'
export const EVisitStatusStarted = 'STARTED'
export const EVisitStatusRestarted = 'RESTARTED'
export const EVisitStatusOk = 'OK'
export const EVisitStatusCancelled = 'CANCELLED'

/** Whether a visit is in progress, including one that was done and then reopened. */
export const isStartedStatus = (status: string) =>
  status === EVisitStatusStarted || status === EVisitStatusRestarted

/**
 * Whether an additional carer came by an earlier plan, before the office moved the visit: they came on a day before it was
 * planned, and before its main carer began it. Coming early for a visit after midnight doesn't count.
 */
export function isOfEarlierPlan(
  came: number | null,
  planned: number | null,
  begun: number | null,
  dayOf: (time: number) => number,
) {
  if (came === null || planned === null) return false
  const start = Math.min(planned, begun ?? planned)
  return dayOf(came) < dayOf(start) && start - came > 6 * TIME_HOUR
}

/** Categories that screens show and filter by. A record never has them as its status. @public */
export const EVisitStatusUnassigned = 'UNASSIGNED',
  EVisitStatusUpcoming = 'UPCOMING',
  EVisitStatusAll = 'ALL'

/** The maximum length of a visit's instructions. Longer ones must not be cut off, because the carer acts on them. */
export const longestDescription = 1000

export const EVisitFeatureSleepIn = 'SLEEP_IN'

export const EVisitTypeVisit = 'CLIENT_VISIT'
export const EVisitTypeCarerTask = 'CARER_TASK'

/** The scope of a change to a repeating visit. */
export const EVisitAllFollowing = 'ALL_RECURRING'
export const EVisitOnlyThis = 'ONLY_THIS'

/** @public */
export const EVisitCancelClientCancelled = 'CANCELLED_BY_CLIENT',
  EVisitCancelSomeoneCancelled = 'CANCELLED_BY_OTHERS',
  EVisitCancelCannotBeReached = 'CANNOT_BE_REACHED',
  EVisitCancelClientNotPresent = 'CLIENT_NOT_PRESENT',
  EVisitCancelClientAdmittedToHospital = 'CLIENT_ADMITTED_TO_HOSPITAL',
  EVisitCancelOtherReason = 'OTHER'

/** Verification codes; the first two are bounded by ratios, the last two by minutes. @public */
export const EVisitActualDurationDiffers5Percent = 'ACTUAL_DURATION_DIFFERS_5_PERCENT',
  ActualDurationDiffers5PercentHighThreshold = 1.05,
  ActualDurationDiffers5PercentLowThreshold = 0.95,
  EVisitActualDurationDiffersAlot = 'ACTUAL_DURATION_DIFFERS_A_LOT',
  ActualDurationDiffersAlotHighThreshold = 1.5,
  ActualDurationDiffersAlotLowThreshold = 0.5,
  EVisitBilledTimeLessThan30min = 'BILLED_TIME_LESS_THAN_30_MIN',
  VisitBilledTimeLessThan30minThreshold = 30,
  EVisitReportedStartOffMoreThan15min = 'REPORTED_TIME_OFF_MORE_THAN_15_MIN',
  VisitReportedStartOffMoreThan15minThreshold = 15

/**
 * A visit counts as short if the reported time is below a percentage of the planned time: the first percentage for planned
 * minutes up to "short", the second up to "medium", the third for longer visits.
 */
export const VisitReportingShortTreshold = 15
export const VisitReportingMediumTreshold = 30
export const VisitReportingShortTresholdPercent = 20
export const VisitReportingMediumTresholdPercent = 50
export const VisitReportingLongTresholdPercent = 75
