import type { HolidayRecord, SettingsRecord } from '../settings/SettingsRecord'
import type { UserRecord } from './UserRecord'

export interface SignInAnswer {
  jwt?: string
  /** Missing for an account without a user record. */
  user?: UserRecord | null
  userRole: string
  settings: SettingsRecord
  userAuthId: number
  version?: string
  publicHolidays?: HolidayRecord[]
  tenantCreatedDate?: number
  googleAnalyticsId?: string
  intercomAppId?: string
}
