export type LogLevel = 'error' | 'log' | 'warn' | 'info'

/** Receives copies of the log lines. Nothing leaves the device unless a setting names a service. */
type LogSink = (level: LogLevel, line: string) => void

let sink: LogSink | null = null

export function setLogSink(next: LogSink | null) {
  sink = next
}

export function copyToSink(level: LogLevel, line: string) {
  try {
    sink?.(level, line)
  } catch {
    // Logging must not break the code that logs.
  }
}
