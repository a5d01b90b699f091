import {
  notificationStatuses,
  type NotificationRecord,
  type NotificationStatus,
} from '../../src/model/notification/NotificationRecord'
import type { Backend, Person } from '../backend'
import { asNumber, asOneOf } from '../fields'
import type { StoredNotification } from '../notifications'
import { forbidden, unknown } from '../refusal'
import { carer, office, staff } from '../roles'
import { idFrom, instantFrom, listFrom, momentFrom, recordFrom, text } from '../wire'

const asStatus = asOneOf(...notificationStatuses)

const wireFor =
  (person: Person) =>
  ({ raisedAt, timestamp, viewedBy, ...notification }: StoredNotification): NotificationRecord => ({
    ...notification,
    viewed: viewedBy.includes(person.id),
    revision: { timestamp },
  })

export function notifications({ route, notifications, now }: Backend) {
  const { table } = notifications

  const accept = (
    notification: StoredNotification,
    person: Person,
    status: NotificationStatus,
    ackNote: string,
  ) => table.update({ ...notification, status, ackNote, ackUser: person.id, timestamp: now() })

  /** Without accepted ones: the app asks for those after the highest id that it still has, and would get them back. */
  route('GET', 'api/v2/notifications', office, ({ person }) => ({
    notifications: table.where("status <> 'OK'").map(wireFor(person)),
  }))
  route('GET', 'api/v2/notifications/fromId/:id', office, ({ params, person }) => ({
    notifications: table.where("status <> 'OK' and id > ?", idFrom(params.id)).map(wireFor(person)),
  }))

  route('PUT', 'notifications/viewed', office, ({ body, person }) => {
    for (const entry of listFrom(body)) {
      const notification = table.get(idFrom(recordFrom<NotificationRecord>(entry).id))
      if (notification && !notification.viewedBy.includes(person.id)) {
        table.update({ ...notification, viewedBy: [...notification.viewedBy, person.id] })
      }
    }
    return []
  })

  route('PUT', 'notifications/ack/:type/:timestamp', office, ({ params, person }) => {
    const until = momentFrom(params.timestamp)
    return table
      .where("status <> 'OK' and type = ?", params.type)
      .filter((notification) => notification.timestamp <= until)
      .map((notification) => wireFor(person)(accept(notification, person, 'OK', '')))
  })

  route('PUT', 'notifications/:id', staff, ({ params, body, person }) => {
    const sent = recordFrom<NotificationRecord>(body)
    const notification = table.get(idFrom(params.id))
    if (!notification) throw unknown(2000, 'There is no such notification')
    const status = asStatus(sent.status ?? notification.status)
    if (person.role === 'ROLE_CARER' && status !== 'CAREROK') throw forbidden()
    if (notification.status === 'OK') return wireFor(person)(notification)
    return wireFor(person)(accept(notification, person, status, text(sent.ackNote)))
  })

  route('POST', 'api/v1/emergencymessages', carer, ({ body, person }) => {
    const sent = recordFrom<Record<'latitude' | 'longitude' | 'timestamp', unknown>>(body)
    const message = {
      nurse_id: person.id,
      latitude: asNumber(sent.latitude ?? null) ?? 0,
      longitude: asNumber(sent.longitude ?? null) ?? 0,
      timestamp: instantFrom(sent.timestamp) ?? now(),
    }
    const { id } = notifications.raise('EMERGENCY_MESSAGE', {
      relatesToNurse: person.id,
      noteDesc: JSON.stringify(message),
    })
    return { id, ...message }
  })
}
