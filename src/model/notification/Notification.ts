import { ApiUrls } from '../../common/ApiUrls'
import { Collection } from '../Collection'
import { Model, type ChangeOptions } from '../Model'
import type { NotificationRecord } from './NotificationRecord'

/** Something that the office should know about. */
export class Notification extends Model<NotificationRecord> {
  protected override defaults(): Partial<NotificationRecord> {
    return { revision: {} }
  }

  protected override urlRoot() {
    return 'notifications'
  }

  isEmergency() {
    return this.get('type') === 'EMERGENCY_MESSAGE'
  }

  /** Somebody may be in danger right now: a carer, or a client in bed. */
  isAlarm() {
    return this.isEmergency() || this.get('type') === 'BED_MONITOR_ALERT'
  }
}

/** Notifications: calls for help first, then the newest. With `lastId`, only those after it. */
export class NotificationCollection extends Collection<Notification> {
  declare options: ChangeOptions & { lastId?: number }

  protected make(values: Partial<NotificationRecord>) {
    return new Notification(values)
  }

  override url() {
    const { lastId = 0 } = this.options
    return lastId > 0 ? `${ApiUrls.API_V2_NOTIFICATIONS_FROM_ID}/${lastId}` : ApiUrls.API_V2_NOTIFICATIONS
  }

  override parse(answer: { notifications: NotificationRecord[] }) {
    return answer.notifications
  }

  override comparator(notification: Notification) {
    return [notification.isEmergency() ? 0 : 1, -(notification.get('revision')?.timestamp ?? 1)]
  }
}
