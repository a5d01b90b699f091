import type { NotificationRecord, NotificationType } from '../src/model/notification/NotificationRecord'
import { now } from '../src/common/clock'
import type { Store, Table } from './store'

export type StoredNotification = Omit<NotificationRecord, 'viewed' | 'revision'> & {
  raisedAt: number
  /** Of the last change. */
  timestamp: number
  viewedBy: number[]
}

/** Notifications for the office. Any resource can raise one. */
export class Notifications {
  readonly table: Table<StoredNotification>

  constructor(store: Store) {
    this.table = store.table<StoredNotification>('notifications', {
      type: (notification) => notification.type,
      status: (notification) => notification.status,
      client: (notification) => notification.relatesToClient,
      nurse: (notification) => notification.relatesToNurse,
      visit: (notification) => notification.relatesToVisit?.id,
      note: (notification) => notification.note,
      raisedAt: (notification) => notification.raisedAt,
    })
    // Polls ask for open notifications: few among those of all years.
    store.run("create index if not exists notifications_open on notifications (id) where status <> 'OK'")
  }

  /** Closes notifications that need nothing done any more. */
  end(condition: string, ...values: (string | number)[]) {
    for (const notification of this.table.where(`status <> 'OK' and ${condition}`, ...values))
      this.table.update({ ...notification, status: 'OK', timestamp: now() })
  }

  /** Whether the office has been told. Notifications that ended by themselves don't count, since their reason may come back. */
  isTold = (condition: string, ...values: (string | number | null)[]) =>
    this.table.where(condition, ...values).some(({ status, ackUser }) => status !== 'OK' || ackUser !== null)

  raise(type: NotificationType, about: Partial<Omit<StoredNotification, 'id' | 'type'>>) {
    const raisedAt = about.raisedAt ?? now()
    return this.table.insert({
      type,
      status: 'PENDING',
      relatesToClient: null,
      relatesToNurse: null,
      relatesToVisit: null,
      note: null,
      noteDesc: null,
      ackNote: null,
      ackUser: null,
      raisedAt,
      timestamp: raisedAt,
      viewedBy: [],
      ...about,
    })
  }
}
