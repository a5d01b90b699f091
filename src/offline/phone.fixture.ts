import { vi } from 'vitest'
import type { TestBackEnd } from './backEnd.fixture'

interface Start {
  /** A device that has been used before. */
  device?: string
  time?: number
  userId?: number | null
  phoneApp?: boolean
  properties?: Record<string, string>
  /** The cache is loaded before the app has read its stored user. */
  isCacheEarly?: boolean
}

/** Starts the app as after a reload: its memory is empty, but the device still has its data. */
export async function startPhone({ fetch }: Pick<TestBackEnd, 'fetch'>, start: Start = {}) {
  const { userId = 7, phoneApp = true, properties = {}, isCacheEarly = false } = start
  vi.resetModules()
  vi.stubGlobal('location', { origin: 'http://home' })
  vi.stubGlobal('fetch', fetch)
  const [{ TestClock, openMemoryDevice, settle }, { vl }, { vent }, session] = await Promise.all([
    import('./device.fixture'),
    import('../common/vl'),
    import('../common/events'),
    import('../common/session'),
  ])
  let lockRequests = 0
  vent.on('login:requestOnlineLogin', () => lockRequests++)
  const clock = new TestClock(start.time)
  const device = openMemoryDevice(start.device)
  const signIn = (id: number | null) => {
    if (id === null) localStorage.removeItem('user')
    else localStorage.setItem('user', JSON.stringify({ id }))
    Object.assign(vl, { user: { id, get: (name: string) => (name === 'id' ? id : undefined) } })
  }
  /** One carer signs out and another one signs in, possibly at another organisation. */
  const handOverTo = (id: number, backEnd?: string) => {
    signIn(null)
    vent.fire('logout')
    if (backEnd) localStorage.setItem('vlBackend', backEnd)
    signIn(id)
    vent.fire('login')
  }
  /** Presses the big button of a visit and waits until it can be pressed again. */
  const press = async (process: { processVisit(): Promise<unknown> }) => {
    const done = process.processVisit()
    await settle()
    await clock.pass(1000)
    await done
  }
  if (!isCacheEarly) signIn(userId)
  const settings = Object.entries({ knowsContract: 'true', ...properties }).map(([name, value]) => ({
    name,
    value,
  }))
  Object.assign(vl, { phoneApp, settings: () => ({ get: () => settings }) })
  const parts = await Promise.all([
    import('./theCache'),
    import('./VisitFactory'),
    import('./WorkshiftFactory'),
    import('./WorkShift'),
    import('./MobileVisit'),
    import('./CacheCleaner'),
  ])
  const [{ pouchManager }, { VisitFactory }, { WorkshiftFactory }, { WorkShift }, { MobileVisit }] = parts
  const { cleanupOldVisitData } = parts[5]
  if (isCacheEarly) {
    await settle()
    signIn(userId)
  }
  return {
    ...device,
    ...session,
    /** How often the lock screen was requested. */
    lockRequests: () => lockRequests,
    clock,
    vent,
    signIn,
    handOverTo,
    press,
    pouchManager,
    VisitFactory,
    WorkshiftFactory,
    WorkShift,
    MobileVisit,
    cleanupOldVisitData,
  }
}

export type TestPhone = Awaited<ReturnType<typeof startPhone>>
