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

const bodyOf = (what: object) => JSON.stringify({ ...what, at: new Date().toISOString() })
const sendTo = (address: string) => (what: object) => void navigator.sendBeacon(address, bodyOf(what))

/** The crash reports that wait for the network, one per line. */
const waitingKey = 'waitingCrashReports'
const mostWaiting = 20

/** Keeps reports on the device while it is offline: much of what fails on a phone fails there. */
function sendOrKeep(address: string) {
  const waiting = () => (localStorage.getItem(waitingKey) ?? '').split('\n').filter(Boolean)
  const send = (report: string) => {
    if (navigator.onLine && navigator.sendBeacon(address, report)) return
    localStorage.setItem(waitingKey, [...waiting(), report].slice(-mostWaiting).join('\n'))
  }
  const sendWaiting = () => {
    const reports = waiting()
    localStorage.removeItem(waitingKey)
    reports.forEach(send)
  }
  sendWaiting()
  addEventListener('online', sendWaiting)
  return (what: object) => send(bodyOf(what))
}

function connectCrashReporter(address: string, version: string, isPhone: boolean) {
  const send = sendOrKeep(address)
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

/** `getWho` tells who uses the app at that moment. */
export function connectServices(version: string, isPhone: boolean, getWho: () => object) {
  if (crashReports) connectCrashReporter(crashReports, version, isPhone)
  if (usage) {
    const send = (what: object) => sendTo(usage)({ ...getWho(), ...what })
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
