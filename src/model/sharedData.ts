import { now, startTimer } from '../common/clock'
import { TIME_MINUTE, TIME_SECOND } from '../common/constants'
import { hasReason } from '../common/errors'
import { vent } from '../common/events'
import { isUnclear } from '../common/http'
import { hasLiveSession } from '../common/session'
import { vl, type Vl } from '../common/vl'
import type { Collection } from './Collection'

/** The names of the organisation's lists on `vl`. */
export type SharedList = {
  [Name in keyof Vl]-?: NonNullable<Vl[Name]> extends Collection<any> ? Name : never
}[keyof Vl]

/** The loads in progress, so that screens that ask at the same moment share one. */
const loads = new Map<SharedList, Promise<unknown>>()
// The next user must never get data that the previous one requested.
vent.on('logout', () => loads.clear())

/** The list, loaded first if it is older than its refresh interval. Simultaneous callers share one request. */
export function loadShared<L extends SharedList>(name: L): Promise<NonNullable<Vl[L]>> {
  const pending = loads.get(name) as Promise<NonNullable<Vl[L]>> | undefined
  if (pending) return pending
  const started = loadNow(name).finally(() => {
    if (loads.get(name) === started) loads.delete(name)
  })
  loads.set(name, started)
  return started
}

async function loadNow<L extends SharedList>(name: L) {
  const list = vl[name]
  if (!list) throw new Error(`${name} is there only while somebody is signed in`)
  try {
    await list.fetchIfRequired()
    waits.delete(list)
  } catch (error) {
    if (isUnclear(error)) retryLater(name, list)
    throw error
  }
  return list
}

const waiting = new WeakSet<Collection>()
/** How long a list waits for its next attempt. It grows: the back end may be overloaded, or may never have heard of the list. */
const waits = new WeakMap<Collection, number>()

/** Most screens need the lists only for names. They work without them, and offer no way to load them again. */
function retryLater(name: SharedList, list: Collection) {
  if (waiting.has(list)) return
  waiting.add(list)
  const wait = waits.get(list) ?? 20 * TIME_SECOND
  startTimer(() => {
    waiting.delete(list)
    if (vl[name] !== list || list.fetchTime !== null) return
    // Without a session, the request would only be refused, which asks the user to sign in again.
    if (!hasLiveSession()) return retryLater(name, list)
    waits.set(list, Math.min(2 * wait, 5 * TIME_MINUTE))
    loadShared(name).catch(() => undefined)
  }, wait)
}

/** The list as it is now, for things that can't be corrected later, such as printouts and text messages. */
export async function loadSharedAnew<L extends SharedList>(name: L) {
  vl[name]?.markFetchingRequired()
  // A load in progress was requested earlier.
  await loads.get(name)?.catch(() => undefined)
  return loadShared(name)
}

/** The shared lists, loaded first if they are older than their refresh interval. */
export const getClientSummaries = () => loadShared('clientCollection')
export const getCarerSummaries = () => loadShared('nurseCollection')
/** @public */
export const getServiceCollection = () => loadShared('serviceCollection')
export const getMedicationFormCollection = () => loadShared('medicationFormCollection')
export const getMedicationAdministrationCodesCollection = () =>
  loadShared('medicationAdministrationCodesCollection')
/** @public */
export const getCompliancesCollection = () => loadShared('compliancesCollection')
/** @public */
export const getProductCollection = () => loadShared('productCollection')
export const getUserSettings = () => loadShared('userSettingsCollection')

/** The client with that id, without a request. If the list lacks it, a new record with only the id. */
export function getClientWithoutFetch(id: number | string) {
  const number = Number.parseInt(String(id), 10)
  if (Number.isNaN(number) || !vl.clientCollection) return null
  return vl.clientCollection.get(number) ?? vl.clientCollection.add({ id: number })[0]!
}

type Client = NonNullable<ReturnType<typeof getClientWithoutFetch>>

const clientRefreshInterval = 15 * TIME_MINUTE
const fetchedAt = new WeakMap<Client, number>()
const beingFetched = new WeakSet<Client>()

/** The client with that id, at once but perhaps still without its data. It is refreshed in the background. @public */
export function getClient(id: number | string) {
  const client = getClientWithoutFetch(id)
  if (client) void refresh(client)
  return client
}

async function refresh(client: Client) {
  if (beingFetched.has(client) || now() - (fetchedAt.get(client) ?? -Infinity) <= clientRefreshInterval)
    return
  const list = vl.clientCollection
  beingFetched.add(client)
  try {
    await client.fetch()
    fetchedAt.set(client, now())
  } catch (error) {
    // There is no such client any more.
    if (hasReason(error, 2003)) list?.remove(client)
  } finally {
    beingFetched.delete(client)
  }
}
