import { track } from '../platform/analytics'
import { now } from './clock'
import { isQuotaError } from './errorReports'
import { pageEvents, reqres, vent } from './events'
import { hashHistory } from './navigation/HashHistory'
import { tenantSettings } from './properties'
import { signedInUser } from './signedIn'
import { vl } from './vl'

/** A named value that survives a reload of the page, with the rules for its removal. */
interface StoredValue<T = unknown> {
  id: string
  value: T
  resetOnLogout: boolean
  resetOnUserChange: boolean
  resetOnRefresh: boolean
  createdAt: number
  /** In milliseconds. Without it the value never expires. */
  maxAge?: number
  /** The id of the user who is writing it, if it is a draft. */
  author?: unknown
}

/** Something that holds data back and can be told to write it. */
interface CacheManager {
  _isDirty(): boolean
  _isSaveDirty(): boolean
  _doCacheData(): void
}

interface CachedModel {
  type: string
  model: unknown
  updatedAt: number
  forCollection: boolean
}

const NAME = 'vlConfig'
const keyOf = (id: string) => `${NAME}-${id}`

function parse<T>(key: string): T | undefined {
  try {
    return (JSON.parse(localStorage.getItem(key) ?? 'null') as T | null) ?? undefined
  } catch {
    return undefined
  }
}

const ids = () => parse<string[]>(NAME) ?? []
const read = <T>(id: string) => parse<StoredValue<T>>(keyOf(id))

function put(value: Partial<StoredValue> & { id: string }) {
  const stored: StoredValue = {
    value: '',
    resetOnLogout: true,
    resetOnUserChange: true,
    resetOnRefresh: false,
    createdAt: now(),
    ...value,
  }
  const known = ids()
  // The list comes first: if the device has room for only one of the two, an unlisted value would never be removed.
  if (!known.includes(value.id)) localStorage.setItem(NAME, JSON.stringify([...known, value.id]))
  localStorage.setItem(keyOf(value.id), JSON.stringify(stored))
}

function removeWhere(isOver: (stored: StoredValue) => boolean) {
  const known = ids()
  const stay = known.filter((id) => {
    const stored = read(id)
    const stays = stored && !isOver(stored)
    if (!stays) localStorage.removeItem(keyOf(id))
    return stays
  })
  // A full device has no room for a first, empty list.
  if (stay.length < known.length) localStorage.setItem(NAME, JSON.stringify(stay))
}

const removeOld = () => removeWhere(({ createdAt, maxAge }) => !!maxAge && createdAt < now() - maxAge)

/** Whether it is the draft of somebody else than the signed-in user. */
const isOthersDraft = ({ author }: StoredValue) =>
  author !== undefined && author !== signedInUser()?.get('id')

const modelId = (address: string) => `vlModelCache_${String(tenantSettings()?.get('id') ?? '')}_${address}`

const managers = new Map<string, CacheManager>()

/** The device's small store of named values. */
export const storage = {
  /** Another user's draft counts as missing: if the app was closed during a change of user, it is still there. */
  read<T>(id: string) {
    const stored = read<T>(id)
    return stored && !isOthersDraft(stored) ? stored : undefined
  },

  /** Replaces the whole entry. If the device is full, the value is lost, but the caller carries on. */
  write(value: Partial<StoredValue> & { id: string }) {
    try {
      put(value)
    } catch (error) {
      if (!isQuotaError(error)) throw error
      pageEvents.fire('storage:quotaExceeded')
    }
  },

  /** Stores what the user is writing. It survives an expired session, but not a sign-out by hand or another user. */
  writeDraft: (id: string, value: unknown) =>
    storage.write({ id, value, resetOnLogout: false, author: signedInUser()?.get('id') }),
  forgetDrafts: () => removeWhere(({ author }) => author !== undefined),

  remove: (id: string) => removeWhere((stored) => stored.id === id),

  /** Removes the values that can be fetched again. */
  clear: () => removeWhere((stored) => stored.resetOnRefresh),

  /** @public */
  registerManager: (id: string, manager: CacheManager) => void managers.set(id, manager),
  /** @public */
  unRegisterManager: (id: string) => void managers.delete(id),
  /** Whether no manager holds unsaved changes. @public */
  testIfClean: () => ![...managers.values()].some((manager) => manager._isSaveDirty()),

  /** @public */
  cacheModel(type: string, address: string, model: unknown, forCollection = false, maxAge?: number) {
    const cached: CachedModel = { type, model, updatedAt: now(), forCollection }
    const write = () =>
      put({
        id: modelId(address),
        value: cached,
        resetOnLogout: false,
        resetOnUserChange: false,
        resetOnRefresh: true,
        maxAge,
      })
    try {
      write()
    } catch (error) {
      if (!isQuotaError(error)) return
      pageEvents.fire('storage:quotaExceeded')
      write()
      // The screen shows what is left after the clean-up.
      hashHistory.run()
    }
  },

  /** Rejects without a reason if the model isn't cached. @public */
  fetchModel(address: string): Promise<CachedModel> {
    const cached = read<CachedModel>(modelId(address))
    return cached ? Promise.resolve(cached.value) : Promise.reject()
  },

  /** @public */
  destroyModel(_type: string, address: string) {
    storage.remove(modelId(address))
    if (vl.phoneApp) track('storage', 'destroy', { label: address })
  },
}

function writeHeldData() {
  const dirty = [...managers].filter(([, manager]) => manager._isDirty())
  for (const [, manager] of dirty) manager._doCacheData()
  return { managers: managers.size, dirty: dirty.map(([id]) => id) }
}

function cleanUpAtLogout() {
  writeHeldData()
  removeOld()
  removeWhere((stored) => stored.resetOnLogout)
  return true
}

vent.on('logout', cleanUpAtLogout)
reqres.setHandler('cache:clear', cleanUpAtLogout)
reqres.setHandler('storage:cache', writeHeldData)
vent.on('login:lockScreenActive', removeOld)
vent.on('login', (change?: { userChanged?: boolean }) => {
  removeWhere(isOthersDraft)
  if (!change?.userChanged) return
  removeOld()
  removeWhere((stored) => stored.resetOnUserChange)
})

/** The number of loads in progress and of failed ones, for the status bar. Only code added to the app reports any. */
let loading = 0
let failed = 0

reqres.setHandler('data:beginFetch', (count: number) => {
  if (loading <= 0) vent.fire('data:fetchStarted')
  return (loading += count)
})
reqres.setHandler('data:endFetch', (count: number) => {
  loading = Math.max(loading - count, 0)
  if (!loading) vent.fire('data:fetchCleared')
  return loading
})
reqres.setHandler('data:fetchError', (count: number) => {
  if (!failed) vent.fire('data:fetchErrored')
  loading -= count
  return (failed += count)
})
reqres.setHandler('data:clearFetchError', (count: number) => {
  failed -= count
  if (!failed) vent.fire('data:fetchErrored')
  return failed
})
