import { shell } from './device'

/** A reminder that the phone shows by itself, also while the app is closed. */
export interface LocalNotification {
  id: number
  text: string
  /** When, in epoch ms. */
  at: number
  smallIcon: string
  ongoing: boolean
  /** JSON text, for whoever hears of the reminder. */
  data: string
}

/** What the phone's shell offers for reminders. */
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
