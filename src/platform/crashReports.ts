/** Where crash reports go. Nothing leaves the device unless a setting names a service. */
export interface CrashReporter {
  send(error: Error, customData?: Record<string, unknown>, tags?: string[]): void
}

let reporter: CrashReporter | null = null

export function setCrashReporter(next: CrashReporter | null) {
  reporter = next
}

/** Reports an error. A failure of the reporter never reaches the caller. */
export function trackError(error: unknown, customData?: Record<string, unknown>, tags?: string[]) {
  const known = error instanceof Error ? error : new Error(String(error))
  try {
    reporter?.send(known, customData, tags)
  } catch {
    // Reporting must not break what it reports on.
  }
}
