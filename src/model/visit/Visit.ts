import { ApiUrls } from '../../common/ApiUrls'
import { request, type RequestOptions } from '../../common/http'
import { sameId } from '../../common/sameId'
import { trackIntercomEvent } from '../../common/trackIntercomEvent'
import { track } from '../../platform/analytics'
import { trackError } from '../../platform/crashReports'
import type { Operation, SyncOptions } from '../Model'
import {
  EVisitAllFollowing,
  EVisitOnlyThis,
  EVisitStatusCancelled,
  EVisitStatusNotStarted,
} from './constants'
import { getLocalModifications } from './localModifications'
import { occurrenceOf } from './occurrenceOf'
import { VisitPlan } from './VisitPlan'
import type { VisitPingRecord, VisitRecord } from './VisitRecord'

export interface VisitOptions extends SyncOptions {
  useVersion2?: boolean
  /** The scope of the change in a series. `allFollowing` wins. Without either, the back end asks (status 409). */
  allFollowing?: boolean
  onlyThis?: boolean
}

/** A visit of a carer to a client, or a carer's task. */
export class Visit extends VisitPlan {
  protected override urlRoot() {
    return 'visits'
  }

  protected override address(_operation: Operation, options: VisitOptions) {
    return withScope(`${options.useVersion2 ? 'api/v2/' : ''}${this.url()}`, options)
  }

  /**
   * Sends all times together: half of this plan and half of a colleague's would make one that nobody wants. Includes the series
   * as the user saw it, so that the back end can refuse times that were meant for another plan.
   */
  protected override written(options: VisitOptions): Partial<VisitRecord> {
    const sent = super.written(options)
    if (!options.since || this.isNew()) return sent
    // A location is also sent whole.
    if (sent.taskType && 'visitPlannedLocation' in sent.taskType)
      sent.taskType.visitPlannedLocation = this.attributes.taskType.visitPlannedLocation
    const { plannedStartTime, plannedEndTime, recurrenceInfo, revisionTimestamp } = this.attributes
    const { slotStartTime, slotEndTime, duration, recurrence } = recurrenceInfo ?? {}
    const [planned, slot] = [
      { plannedStartTime, plannedEndTime },
      { slotStartTime, slotEndTime, duration },
    ]
    const isMoved =
      Object.keys(planned).some((name) => name in sent) ||
      Object.keys(slot).some((name) => name in (sent.recurrenceInfo ?? {}))
    if (!isMoved) return { ...sent, revisionTimestamp }
    const info = { ...sent.recurrenceInfo, ...slot, recurrence } as VisitRecord['recurrenceInfo']
    return { ...sent, ...planned, recurrenceInfo: info, revisionTimestamp }
  }

  protected override async sync(operation: Operation, options: VisitOptions, more?: RequestOptions) {
    const isNewSeries = this.getRecurrence()?.id == null
    const isAssigned = this.isAllocated()
    const answer = await super.sync(operation, options, more)
    if (isNewSeries && (operation === 'create' || operation === 'update')) {
      trackIntercomEvent('visit_created')
      if (isAssigned) trackAssigned()
    }
    return answer
  }

  /** Saves the carers and planned times of this visit only. */
  async allocate(options: VisitOptions = {}) {
    if (this.isNew()) {
      await this.save(null, options)
    } else {
      if (this.getAdditionalUsers().some((id) => this.hasNurse(id)))
        trackError(new Error('Trying to allocate with main carer in additionalUsers'), { visitId: this.id })
      // The slot shows whether its series has moved since.
      const json = { ...this.written(options), recurrenceInfo: this.get('recurrenceInfo') }
      this.set(await this.#put(ApiUrls.API_V2_VISITS_ALLOCATE, options, json), { fromBackend: true })
    }
    trackAssigned()
  }

  /** Lets the signed-in carer take over the visit from the given one. This record doesn't change. */
  async assignToSelf(carerId: number, { signal }: SyncOptions = {}) {
    await request(ApiUrls.API_V2_ASSIGN_TO_SELF, {
      method: 'POST',
      json: { visitId: this.id, carerId },
      signal,
      mayBeEmpty: true,
    })
  }

  /** Removes all carers, and returns the visit as the back end then has it. */
  async releaseNurse(options: SyncOptions = {}): Promise<Partial<VisitRecord>> {
    const { nurse_id, additionalUsers, plannedStartTime, plannedEndTime, revisionTimestamp } = this.attributes
    const release = () =>
      this.set({ nurse_id: null, additionalUsers: [], plannedStartTime: null, plannedEndTime: null })
    const sent = this.#put(`${ApiUrls.API_V2_VISITS_RELEASE_NURSE}/${this.id}`, options)
    if (!options.wait) release()
    try {
      const answer = await sent
      if (options.wait) release()
      return answer
    } catch (error) {
      // Values that a poll has brought in the meantime are newer than the previous ones.
      const isUnchanged = this.get('revisionTimestamp') === revisionTimestamp
      if (!options.wait && isUnchanged)
        this.set({ nurse_id, additionalUsers, plannedStartTime, plannedEndTime })
      throw error
    }
  }

  /** Deletes a visit, or its series from this visit on. */
  async destroyV2(options: VisitOptions = {}) {
    const { signal, timeout } = options
    const address = withScope(ApiUrls.API_V2_VISITS_DELETE, options)
    const call = { method: 'POST', json: this.toJSON(), signal, timeout, mayBeEmpty: true } as const
    await this.leaveListFor(() => request(address, call), options)
  }

  async #put(address: string, { signal, timeout }: SyncOptions, json: Partial<VisitRecord> = this.toJSON()) {
    const { data } = await request<Partial<VisitRecord>>(address, { method: 'PUT', json, signal, timeout })
    return data
  }

  /** Whether the back end has a newer version of the visit, or a newer service value than any held here. */
  checkPingResults({ timestamp, newestServiceValueTimestamp }: VisitPingRecord) {
    if (timestamp > (this.getRevisionTimestamp() ?? Infinity)) return true
    if (!newestServiceValueTimestamp) return false
    return !this.serviceValues.some((value) => (value.get('timestamp') ?? 0) >= newestServiceValueTimestamp)
  }

  /** Whether nobody has documented anything yet, so that the back end's copy may replace this one. */
  safeForFullUpdate() {
    const statuses = [
      this.get('status'),
      ...(this.get('additionalNurseActivities') ?? []).map((one) => one.status),
    ]
    return statuses.every((status) => status === EVisitStatusNotStarted || status === EVisitStatusCancelled)
  }

  /** Whether this is the same visit. A visit without an id is identified by its series and day. */
  matchesToVisit(other: Visit | Partial<VisitRecord>) {
    const record = other instanceof Visit ? other.attributes : other
    if (this.id !== null && sameId(this.id, record.id)) return true
    const own = occurrenceOf(this.attributes)
    return own !== undefined && own === occurrenceOf(record)
  }

  /** Whether the visit only results from its series and isn't stored by itself. @public */
  isRecurringInstance() {
    const { id, recurrenceId } = this.getRecurrenceInfo() ?? {}
    return id == null && recurrenceId != null && Number.isFinite(Number(recurrenceId))
  }

  /** The differences between the visit and its series, as text. */
  getLocalModifications() {
    return getLocalModifications(this)
  }
}

function withScope(address: string, { allFollowing, onlyThis }: VisitOptions) {
  const scope = allFollowing ? EVisitAllFollowing : onlyThis && EVisitOnlyThis
  return scope ? `${address}?updateRecurrence=${scope}` : address
}

function trackAssigned() {
  trackIntercomEvent('visit_assigned')
  track('visits', 'visit_assigned')
}
