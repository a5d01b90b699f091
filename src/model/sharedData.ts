import { vent } from '../common/events'
import { vl, type Vl } from '../common/vl'
import type { Collection } from './Collection'

/** The names of the organisation's lists on `vl`. */
export type SharedList = {
  [Name in keyof Vl]-?: NonNullable<Vl[Name]> extends Collection<any> ? Name : never
}[keyof Vl]

/** The loads under way, so that all screens that ask at the same moment share one. */
const loads = new Map<SharedList, Promise<unknown>>()
// A later user must never get what an earlier one has asked for.
vent.on('logout', () => loads.clear())

/** The list, loaded when it is older than its refresh interval; one request however many ask. */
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
  await list.fetchIfRequired()
  return list
}

/** The list as it is now: for what stays as it went out, like paper and text messages. */
export async function loadSharedAnew<L extends SharedList>(name: L) {
  vl[name]?.markFetchingRequired()
  // What is on its way was asked for earlier.
  await loads.get(name)?.catch(() => undefined)
  return loadShared(name)
}

/** The shared lists, loaded when they are older than their refresh interval. */
export const getClientSummaries = () => loadShared('clientCollection')
export const getCarerSummaries = () => loadShared('nurseCollection')
export const getServiceCollection = () => loadShared('serviceCollection')
export const getMedicationFormCollection = () => loadShared('medicationFormCollection')
export const getMedicationAdministrationCodesCollection = () =>
  loadShared('medicationAdministrationCodesCollection')
export const getCompliancesCollection = () => loadShared('compliancesCollection')
export const getProductCollection = () => loadShared('productCollection')
export const getUserSettings = () => loadShared('userSettingsCollection')
