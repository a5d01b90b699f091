import { setHelpCentre, setUsageService } from './analytics'
import { setCrashReporter, trackError, type ReportedUser } from './crashReports'
import { deviceInformation } from './device'
import { setLogSink } from './logSink'

/** Build settings, each with the address of a service that takes JSON. Without them nothing leaves the device. */
const {
  VITE_CRASH_REPORTS: crashReports,
  VITE_USAGE: usage,
  VITE_HELP_CENTRE: helpCentre,
  VITE_REMOTE_LOG: remoteLog,
} = import.meta.env

const sendTo = (address: string) => (what: object) =>
  void navigator.sendBeacon(address, JSON.stringify({ ...what, at: new Date().toISOString() }))

function connectCrashReporter(address: string, version: string, isPhone: boolean) {
  const send = sendTo(address)
  const device = deviceInformation()
  const customData = {
    pgDevice: device?.model ?? '',
    pgPlatform: device?.platform ?? '',
    pgShell: device?.shell ?? '',
    pgVersion: device?.version ?? '',
  }
  let user: ReportedUser | null = null
  setCrashReporter({
    send: (error, more) => {
      // The app's address differs between phones. Replace it, so that the same fault always has the same trace.
      const trace = isPhone ? error.stack?.replaceAll(`${location.origin}/`, 'app/') : error.stack
      const about = { message: error.message, trace, version, user }
      send({ ...about, data: { ...(isPhone && customData), ...more } })
    },
    setUser: (next) => (user = next),
  })
  addEventListener('error', (event) => trackError(event.error ?? event.message))
  addEventListener('unhandledrejection', (event) => trackError(event.reason))
}

export function connectServices(version: string, isPhone: boolean) {
  if (crashReports) connectCrashReporter(crashReports, version, isPhone)
  if (usage) {
    const send = sendTo(usage)
    setUsageService({
      event: (category, action, options) => send({ category, action, options }),
      page: (page) => send({ page }),
      login: (user, trackingId) => send({ user: (user as { id?: number } | null)?.id, trackingId }),
      timing: (category, variable, value, label) => send({ category, variable, value, label }),
    })
  }
  if (helpCentre) {
    const send = sendTo(helpCentre)
    setHelpCentre({ event: (name, metadata) => send({ name, metadata }) })
  }
  if (remoteLog) setLogSink((level, line) => sendTo(remoteLog)({ level, line }))
}
