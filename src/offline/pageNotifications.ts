import { now, startTimer, stopTimer } from '../common/clock'
import type { LocalNotification, LocalNotifications } from '../platform/localNotifications'

/** Replaces reminders on a phone that has none of its own. These only exist as long as the page. */
export function createPageNotifications(): LocalNotifications {
  const waiting = new Map<number, { notification: LocalNotification; timer: unknown }>()
  const listeners: ((notification: LocalNotification) => void)[] = []

  function cancel(id: number) {
    stopTimer(waiting.get(id)?.timer)
    waiting.delete(id)
  }

  function schedule(notifications: LocalNotification[]) {
    for (const notification of notifications) {
      cancel(notification.id)
      const trigger = () => {
        waiting.delete(notification.id)
        for (const listener of listeners) listener(notification)
      }
      const timer = startTimer(trigger, Math.max(notification.at - now(), 1))
      waiting.set(notification.id, { notification, timer })
    }
  }

  return {
    schedule,
    cancel,
    update: (notifications) => schedule(notifications.filter(({ id }) => waiting.has(id))),
    onTrigger: (listener) => void listeners.push(listener),
  }
}
