/** The user whom a crash report is about. */
export interface ReportedUser {
  identifier: string
  email: string
  fullName: string
  firstName: string
  /** The device's own id, only on the phone. */
  uuid: string | null
  tags: string[]
}

/** Receives crash reports. Nothing leaves the device unless a setting names a service. */
interface CrashReporter {
  send(error: Error, customData?: Record<string, unknown>): void
  setUser?(user: ReportedUser | null): void
}

let reporter: CrashReporter | null = null
let isEnabled = true

export function setCrashReporter(next: CrashReporter | null) {
  reporter = next
}

/** Reports are sent while a user is signed in, and before a page's first sign-in. */
export function enableCrashReports(enabled: boolean) {
  isEnabled = enabled
}

export function setReportedUser(user: ReportedUser | null) {
  try {
    reporter?.setUser?.(user)
  } catch {
    // Reporting must not break what it reports on.
  }
}

/** Reports an error. A failure of the reporter never reaches the caller. */
export function trackError(error: unknown, customData?: Record<string, unknown>) {
  if (!isEnabled) return
  const known = error instanceof Error ? error : new Error(String(error))
  try {
    reporter?.send(known, customData)
  } catch {
    // Reporting must not break what it reports on.
  }
}
