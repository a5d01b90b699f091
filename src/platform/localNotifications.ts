import { shell } from './device'

/** A reminder that the phone shows by itself, even while the app is closed. */
export interface LocalNotification {
  id: number
  text: string
  /** When to show it, in milliseconds since the epoch. */
  at: number
  smallIcon: string
  ongoing: boolean
  /** JSON text for the listeners. */
  data: string
}

/** The reminders of the phone's shell. */
export interface LocalNotifications {
  schedule(notifications: LocalNotification[]): void
  update(notifications: LocalNotification[]): void
  cancel(id: number): void
  onTrigger(listener: (notification: LocalNotification) => void): void
}

declare global {
  interface VelmoraShell {
    notifications?: LocalNotifications
  }
}

export const shellNotifications = () => shell()?.notifications
