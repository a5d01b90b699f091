import { now } from '../../common/clock'
import { NotificationCollection } from './Notification'
import type { NotificationRecord, NotificationType } from './NotificationRecord'

/** Marks these notifications as seen by the signed-in user. */
export class NotificationViewedCollection extends NotificationCollection {
  override url() {
    return 'notifications/viewed'
  }
}

interface Accepted {
  notificationType?: NotificationType
  timestamp?: number
}

/** Accepts all notifications of one type up to a given time. The answer contains them. */
export class NotificationAckCollection extends NotificationCollection {
  declare accepted: Accepted

  constructor(accepted: Accepted = {}) {
    super()
    this.accepted = accepted
  }

  override url() {
    const { notificationType = 'VISIT_LATE', timestamp = now() } = this.accepted
    return `notifications/ack/${notificationType}/${timestamp}`
  }

  override async save() {
    return ((await super.save()) ?? []) as NotificationRecord[]
  }
}
