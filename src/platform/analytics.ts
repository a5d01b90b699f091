import { trackError } from './crashReports'

/** Counts how the app is used. Nothing leaves the device unless a setting names a service. */
interface UsageService {
  event(category: string, action: string, options?: unknown): void
  page(fragment: string): void
  login(user: unknown, trackingId?: string): void
  timing(category: string, variable: string, value: number, label?: string): void
}

/** The chat and help-centre widget on the office's pages. */
interface HelpCentre {
  event(name: string, metadata?: Record<string, unknown>): void
}

let usage: UsageService | null = null
let helpCentre: HelpCentre | null = null

export function setUsageService(next: UsageService | null) {
  usage = next
}

export function setHelpCentre(next: HelpCentre | null) {
  helpCentre = next
}

/** Errors of a service never reach the caller. */
function guarded(tell: () => void) {
  try {
    tell()
  } catch (error) {
    trackError(error)
  }
}

export const track = (category: string, action: string, options?: unknown) =>
  guarded(() => usage?.event(category, action, options))

export const trackPage = (fragment: string) => guarded(() => usage?.page(fragment.replace(/^#/, '')))

/** `user` is the user's own record. Only sign-ins to the office have a tracking id. */
export const trackLogin = (user: unknown, trackingId?: string) =>
  guarded(() => {
    usage?.login(user, trackingId)
    usage?.event('login', 'trackLogin')
  })

export const trackTiming = (category: string, variable: string, value: number, label?: string) =>
  guarded(() => usage?.timing(category, variable, value, label))

export const helpCentreEvent = (name: string, metadata?: Record<string, unknown>) =>
  guarded(() => helpCentre?.event(name, metadata))
