import { sameId } from '../common/sameId'
import { Model, type ChangeOptions } from '../model/Model'
import type { WorkShiftPingRecord, WorkShiftRecord } from '../model/work/WorkRecord'
import { currentOwner, type Owner } from './owner'
import { pouchManager } from './theCache'

export const EWorkShiftStatusNotStarted = 'NOT_STARTED'
export const EWorkShiftStatusOk = 'OK'

/**
 * A carer's working time on one day, as reported by the carer. Until it is reported it has no id, and is identified by its series
 * and the start that the series gives it.
 */
export class WorkShift extends Model<WorkShiftRecord> {
  declare owner: Owner
  /** Set while saving: a new work shift is saved at the address shared by all, but read from its own. */
  declare saveMode?: boolean

  protected override defaults(): WorkShiftRecord {
    return {
      id: null,
      plannedStartTime: null,
      plannedEndTime: null,
      actualStartTime: null,
      actualEndTime: null,
      status: EWorkShiftStatusNotStarted,
      nurseId: null,
      notes: null,
      travelReport: { distance: 0, additionalPassengers: 0, travelTime: 0 },
    }
  }

  protected override setUp() {
    this.owner = currentOwner()
  }

  protected override changed(_changes: Partial<WorkShiftRecord>, options: ChangeOptions) {
    pouchManager.cacheMe(this, options)
  }

  protected override urlRoot() {
    return 'workshifts'
  }

  override url() {
    if (this.id) return `workshifts/${this.id}`
    return this.saveMode ? 'workshifts' : this.getCacheHash()
  }

  /** Stays the same when the work shift gets its id. */
  getCacheHash() {
    const { recurrenceId, origSlotStart } = this.get('recurrenceInfo') ?? {}
    return `workshifts/${recurrenceId}/at/${origSlotStart}`
  }

  /** Rejects an answer that isn't this work shift, such as a proxy's page or an error. */
  override parse(answer: unknown): Partial<WorkShiftRecord> {
    const shift = answer as Partial<WorkShiftRecord> | null
    const own = this.get('recurrenceInfo')
    const isThis = this.id
      ? sameId(shift?.id, this.id)
      : sameId(shift?.recurrenceInfo?.recurrenceId, own?.recurrenceId) &&
        sameId(shift?.recurrenceInfo?.origSlotStart, own?.origSlotStart)
    if (!shift || !isThis) throw new TypeError(`The answer is not ${this.url()}`)
    return shift
  }

  isNotStarted() {
    return this.get('status') === EWorkShiftStatusNotStarted
  }

  checkPingResults({ id, timestamp }: WorkShiftPingRecord) {
    return Boolean(id && !this.id) || timestamp > (this.get('revisionTimestamp') ?? Infinity)
  }

  itemHash() {
    const { recurrenceId, origSlotStart } = this.get('recurrenceInfo') ?? {}
    return makeItemHash(this.id, origSlotStart, recurrenceId)
  }
}

/** The key that matches a work shift with its entry in a poll. */
export const makeItemHash = (
  id: number | null | undefined,
  origSlotStart: number | null | undefined,
  recurrenceId: number | null | undefined,
) => (id ? String(id) : `${origSlotStart}-${recurrenceId}`)
