import type { NotificationRecord, NotificationType } from '../src/model/notification/NotificationRecord'
import { now } from '../src/common/clock'
import type { Store, Table } from './store'

export type StoredNotification = Omit<NotificationRecord, 'viewed' | 'revision'> & {
  raisedAt: number
  /** Of the last change. */
  timestamp: number
  viewedBy: number[]
}

/** What the office must hear of; any resource raises one. */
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
    // Polls ask for the open ones: few among those of all years.
    store.run("create index if not exists notifications_open on notifications (id) where status <> 'OK'")
  }

  /** Closes those that there is nothing left to do about. */
  end(condition: string, ...values: (string | number)[]) {
    for (const notification of this.table.where(`status <> 'OK' and ${condition}`, ...values))
      this.table.update({ ...notification, status: 'OK', timestamp: now() })
  }

  /** Whether the office has been told. What has ended by itself counts no more: its reason may come back. */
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
