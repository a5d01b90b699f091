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

/** The result of a request for a new password or PIN. */
export interface ResetAnswer {
  status: 'OK' | 'NOEMAIL' | 'NOVALID' | 'NOUSER'
  /** A hint at the user's phone number. */
  sms?: string
}
