import type { VisitStatus } from '../visit/VisitRecord'

export type NotificationType =
  | 'VISIT_LATE'
  | 'VISIT_NOTE'
  | 'VISIT_CHECK_IN_LOCATION_WRONG'
  | 'VISIT_CHECK_OUT_LOCATION_WRONG'
  | 'VISIT_WRONG_LOCATION'
  | 'VISIT_MISSING_LOCATION'
  | 'ADD_NOTE'
  | 'EMERGENCY_MESSAGE'
  | 'CERTIFICATION_EXPIRING'
  | 'SERVICE_ENDING'
  | 'CAREPLAN_REVIEW_DUE'
  | 'AUTOMATED_OPTIMIZATION_RUN'
  | 'BED_MONITOR_ALERT'
  | 'ORVELA_NOTIFICATION'
  | 'EFFICA_NOTIFICATION'

export const notificationStatuses = ['PENDING', 'IMPORTANT', 'FORWARDED', 'CAREROK', 'OK'] as const
export type NotificationStatus = (typeof notificationStatuses)[number]

export interface NotificationRecord {
  /** Higher is newer. */
  id: number
  type: NotificationType
  status: NotificationStatus
  /** By the signed-in user. */
  viewed: boolean
  revision: { timestamp?: number }
  relatesToClient: number | null
  relatesToNurse: number | null
  relatesToVisit: {
    id: number
    plannedStartTime: number | null
    plannedEndTime: number | null
    status: VisitStatus
  } | null
  note: string | null
  noteDesc: string | null
  ackNote: string | null
  ackUser: number | null
}
