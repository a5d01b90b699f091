import { now } from '../../common/clock'
import { NotificationCollection } from './Notification'
import type { NotificationRecord, NotificationType } from './NotificationRecord'

/** Tells that the signed-in user has seen these. */
export class NotificationViewedCollection extends NotificationCollection {
  override url() {
    return 'notifications/viewed'
  }
}

interface Accepted {
  notificationType?: NotificationType
  timestamp?: number
}

/** Accepts all of one type up to a time; the answer holds those that it was. */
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
    return (await super.save()) as NotificationRecord[]
  }
}
