import { getDateTimeString, type Instant } from '../common/dates'
import { trackPouchError } from '../common/errorReports'
import { Logger } from '../common/logger'
import { hasLiveSession } from '../common/session'
import type { SyncOptions } from '../model/Model'
import { Visit } from '../model/visit/Visit'
import type { VisitPingRecord, VisitRecord } from '../model/visit/VisitRecord'
import { isVisitNeeded, isVisitQueued } from './isUnderWay'
import { visitFetchTimes } from './lastFetchTimes'
import { mergeAnswer, withQueuedParts } from './mergeVisit'
import { MobileVisit } from './MobileVisit'
import { MobileVisitNurseCollection } from './MobileVisitNurseCollection'
import type { CachedRecord } from './PouchManager'
import type { QueuedSaves, Savable } from './PouchSaveManager'
import { RangeFactory, type Merge } from './RangeFactory'
import { getServices } from './ServiceFactory'
import { currentOwner } from './owner'
import { VisitPinger } from './Pinger'
import { pouchManager } from './theCache'

/** A carer's access to visits: a day that is kept up to date, single visits, and saves. Each screen creates its own. */
export class VisitFactory extends RangeFactory<MobileVisit, VisitPingRecord, VisitRecord> {
  constructor() {
    super('visits/', visitFetchTimes)
  }

  /** A list that fills itself and follows the back end until the next one is requested. */
  createNurseRangeCollection(nurseId: number, startTime: Instant, endTime: Instant) {
    const range = { nurseId, startTime, endTime }
    const collection = new MobileVisitNurseCollection([], range)
    this.open(collection, new VisitPinger(range))
    return collection
  }

  /** The visit from this device, or else from the back end. */
  async createAndFetchSingleVisitModel(visitId: number, options?: SyncOptions): Promise<MobileVisit> {
    // Read the queue first: a save that is sent while the visit is loading may be missing from both.
    const queued = pouchManager.queue.queuedSaves().catch((): QueuedSaves => new Map())
    const found = await pouchManager.fetchFromCacheOrHTTP(new MobileVisit({ id: visitId }), options)
    const isHelp = found.getActivityOf(currentOwner().userId)
    return new MobileVisit(isHelp ? withQueuedParts(found.toJSON(), await queued) : found.toJSON())
  }

  /** Applies what the carer has recorded in another tab to a visit that is open here. */
  async catchUp(visit: MobileVisit) {
    try {
      await pouchManager.catchUp(visit, new MobileVisit({ id: visit.id }))
    } catch (error) {
      console.info('The visit stays as it was:', error)
    }
  }

  /** Applies what others have planned and recorded in the meantime to a visit that is open here. */
  async refresh(visit: MobileVisit) {
    // A refused request would only put the lock screen over the page.
    if (!hasLiveSession()) return
    try {
      await this.fetchInto(visit)
    } catch (error) {
      console.info('The visit stays as it was:', error)
    }
  }

  /** Resolves as soon as the save is on this device. It is then sent to the back end by itself. */
  save(record: Savable | CachedRecord) {
    return pouchManager.saveModel(record)
  }

  /** Caches a visit that the back end has just created. */
  addNewVisit(visit: Visit) {
    if (!visit.id) throw new Error('VisitFactory.addNewVisit without any visit id!')
    // From now on its carer's changes are recorded, as for every visit from the back end.
    visit.set('before', {})
    pouchManager.cacheNewModel(visit)
  }

  isVisitInSaveQueue(id: number, urlRoot = 'visits') {
    return pouchManager.isInSaveQueue(`${urlRoot}/${id}`)
  }

  async getVisitFromCache(id: number): Promise<VisitRecord> {
    const address = `visits/${id}`
    try {
      return await (await pouchManager.getDB()).get<VisitRecord>(address)
    } catch (error) {
      trackPouchError('getVisitFromCache', error, address)
      throw error
    }
  }

  protected override loaded({ models, range }: MobileVisitNurseCollection) {
    const span = [range.startTime, range.endTime].map(getDateTimeString).join(' - ')
    const ids = models.map(({ id }) => id).join(',')
    Logger.info(`VisitFactory visit nurse range collection fetched (${span}), returned visit ids: ${ids}`)
  }

  protected keyOf(visit: MobileVisit) {
    return String(visit.id)
  }

  protected keyOfEntry({ id }: VisitPingRecord) {
    return String(id)
  }

  protected makeFrom({ id }: VisitPingRecord) {
    return new MobileVisit({ id })
  }

  protected override isOwn(copy: VisitRecord) {
    const [visit, { userId }] = [new Visit(copy), currentOwner()]
    return visit.allocatedToUser(userId) || !!visit.getActivityOf(userId)
  }

  /** A visit that only a colleague has begun needn't stay on this phone. */
  protected isNeeded(copy: VisitRecord, queued: QueuedSaves, isOwnWork: boolean) {
    return isOwnWork ? isVisitNeeded(copy, queued) : isVisitQueued(copy, queued)
  }

  protected async prepareMerge(received: VisitRecord): Promise<Merge<VisitRecord>> {
    const hasValues = Boolean(received.serviceValues?.length)
    const catalogue = hasValues ? await getServices().catch(() => undefined) : null
    const { userId } = currentOwner()
    return (copy, queued) => mergeAnswer(copy, received, queued, catalogue, userId)
  }
}
