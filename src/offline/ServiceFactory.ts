import { now } from '../common/clock'
import { TIME_HOUR } from '../common/constants'
import { trackPouchError } from '../common/errorReports'
import { vent } from '../common/events'
import { RequestError } from '../common/http'
import type { SyncOptions } from '../model/Model'
import { Service } from '../model/service/Service'
import { ServiceCollection } from '../model/service/ServiceCollection'
import type { ServiceRecord } from '../model/service/ServiceRecord'
import { pouchManager } from './theCache'

/** How long the catalogue counts as fresh. An older one is still used while a new one is being fetched. */
const validity = 4 * TIME_HOUR
const timeDocument = 'vl_servicesLastFetchedAt'

/** The service catalogue of one session on the phone: from the cache, and fetched if it is missing or old. */
class ServiceFactory {
  readonly #services = new ServiceCollection()
  #fetchedAt: Promise<number> | null = null
  #loading: Promise<ServiceCollection> | null = null

  async getServices(): Promise<ServiceCollection> {
    const fetchedAt = await this.#lastFetch()
    if (!this.#loading && this.#services.length && !isOld(fetchedAt)) {
      // The language may have changed since.
      this.#services.sort()
      return this.#services
    }
    this.#loading ??= (fetchedAt ? this.#readCache(isOld(fetchedAt)) : this.#fetch()).finally(
      () => (this.#loading = null),
    )
    return this.#loading
  }

  async getService(id: number, options: SyncOptions): Promise<Service | undefined> {
    if (this.#loading || !this.#services.length || isOld(await this.#lastFetch())) await this.getServices()
    return this.#services.get(id) ?? this.#getSingle(id, options)
  }

  /** A service that the catalogue no longer has may still be on older visits. */
  async #getSingle(id: number, options: SyncOptions) {
    try {
      const service = await pouchManager.fetchFromCacheOrHTTP(new Service({ id }), options)
      return this.#services.add(service)[0]
    } catch (error) {
      if (error instanceof RequestError && error.status === 404) return undefined
      throw error
    }
  }

  /** When the whole catalogue was last fetched. 0: never, or it can't be read. */
  #lastFetch(): Promise<number> {
    return (this.#fetchedAt ??= this.#readTime().catch((error) => {
      trackPouchError('ServiceFactory', error, timeDocument)
      this.#fetchedAt = null
      return 0
    }))
  }

  async #readTime() {
    return (await (await pouchManager.getDB()).find<{ at: number }>(timeDocument))?.at ?? 0
  }

  async #fetch() {
    await pouchManager.doFetch(this.#services)
    this.#fetchedAt = Promise.resolve(now())
    this.#tidyCache(now()).catch((error) => trackPouchError('_touchLastFetchedTime', error))
    return this.#services
  }

  /** Once the fetched services are written, deletes those that the catalogue no longer has, and stores the time. */
  async #tidyCache(at: number) {
    const store = await pouchManager.getDB()
    const cached = await store.withPrefix<ServiceRecord>('services/')
    await store.delete(cached.filter(({ id }) => !this.#services.get(id)))
    await store.put({ ...(await store.find(timeDocument)), _id: timeDocument, at })
  }

  async #readCache(refresh: boolean) {
    const cached = await pouchManager.copies<ServiceRecord>('services/').catch((error) => {
      trackPouchError('ServiceFactory._fetchFromCacheOrHTTP', error)
      return []
    })
    if (!cached.length) return this.#fetch()
    this.#services.reset(cached)
    if (refresh) this.#fetch().catch((error) => console.info('The service catalogue stays as it was:', error))
    return this.#services
  }
}

// The clock may have been set back since.
const isOld = (fetchedAt: number) => Math.abs(now() - fetchedAt) > validity

// Late answers to an earlier session must not reach the next one.
let factory = new ServiceFactory()
vent.on('logout', () => (factory = new ServiceFactory()))

export const getServices = () => factory.getServices()

/** One service, or undefined if the back end doesn't have it either. */
export const getService = (id: number, options: SyncOptions = {}) => factory.getService(id, options)
