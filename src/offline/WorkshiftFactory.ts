import { now } from '../common/clock'
import type { Instant } from '../common/dates'
import { vent } from '../common/events'
import { isPropertyEnabled } from '../common/properties'
import { EPropertyMobileShowWorkShiftRowsInVisitList } from '../common/propertyNames'
import type { WorkShiftPingRecord, WorkShiftRecord } from '../model/work/WorkRecord'
import { workShiftFetchTimes } from './lastFetchTimes'
import { WorkshiftPinger } from './Pinger'
import type { QueuedSaves } from './PouchSaveManager'
import { RangeFactory, type Merge } from './RangeFactory'
import { pouchManager } from './theCache'
import { EWorkShiftStatusNotStarted, makeItemHash, WorkShift } from './WorkShift'
import { WorkShiftNurseCollection } from './WorkShiftNurseCollection'

/** A carer's access to work shifts: a day that is kept up to date, and saves. */
export class WorkshiftFactory extends RangeFactory<WorkShift, WorkShiftPingRecord, WorkShiftRecord> {
  readonly #stopListening: () => void

  constructor() {
    super('workshifts/', workShiftFetchTimes)
    // Only a poll provides the id of a new report. A correction without it could be stored as a second report.
    this.#stopListening = vent.on('cache:save:stop:workshifts', () => this.pollSoon())
  }

  override destroy() {
    this.#stopListening()
    super.destroy()
  }

  /** Stays empty if the organisation doesn't show work shifts in the day list. */
  createWorkShiftNurseCollection(nurseId: number, startTime: Instant, endTime: Instant) {
    const range = { nurseId, startTime, endTime }
    const collection = new WorkShiftNurseCollection([], range)
    if (isPropertyEnabled(EPropertyMobileShowWorkShiftRowsInVisitList)) {
      this.open(collection, new WorkshiftPinger(range))
    } else {
      this.close()
      collection.mark({ state: 'ready', _fetchTimestamp: now() })
    }
    return collection
  }

  /** Resolves as soon as the save is on this device. */
  save(shift: WorkShift) {
    shift.saveMode = true
    // `saveModel` reads the address at once.
    const saved = pouchManager.saveModel(shift)
    shift.saveMode = false
    return saved
  }

  protected keyOf(shift: WorkShift) {
    return shift.itemHash()
  }

  /** A report that was just sent has no id here yet. It stays in the day and gets its id from the poll. */
  protected keyOfEntry(
    { id, origSlotStart, recurrenceId }: WorkShiftPingRecord,
    shifts: readonly WorkShift[],
  ) {
    const withoutId = makeItemHash(null, origSlotStart, recurrenceId)
    const isWaiting = shifts.some((shift) => shift.itemHash() === withoutId)
    return isWaiting ? withoutId : makeItemHash(id, origSlotStart, recurrenceId)
  }

  protected makeFrom({ id, origSlotStart, recurrenceId }: WorkShiftPingRecord) {
    return new WorkShift({ id, recurrenceInfo: { origSlotStart, recurrenceId } })
  }

  protected isNeeded(_copy: WorkShiftRecord, queued: QueuedSaves, _isOwnWork: boolean, shift: WorkShift) {
    return queued.has(shift.getCacheHash())
  }

  /** When a work shift gets its id, its address changes, and its copy on this device moves there. */
  protected override async takeIn(
    shift: WorkShift,
    answer: WorkShiftRecord,
    signal?: AbortSignal,
    isCurrent = () => true,
  ) {
    if (!shift.id && answer.id) {
      const isFree = await pouchManager.removeFromCache<WorkShiftRecord>(
        shift,
        (_copy, queued) => queued.has(shift.getCacheHash()) || !isCurrent(),
      )
      // A correction is being sent, or the answer is too old. The next poll provides the id again.
      if (!isFree || signal?.aborted) return
      shift.set({ id: answer.id }, { doNotCache: true, fromBackend: true })
    }
    await super.takeIn(shift, answer, signal, isCurrent)
  }

  /** What the carer has reported or begun to report stays until the back end has it. Everything else comes from the back end. */
  protected prepareMerge(answer: WorkShiftRecord, shift: WorkShift): Merge<WorkShiftRecord> {
    return (copy, queued) => ({
      ...copy,
      ...answer,
      ...(answer.status === EWorkShiftStatusNotStarted && begunReport(copy)),
      ...queued.get(shift.getCacheHash())?.data,
      id: answer.id,
    })
  }
}

/** What a carer has entered in a work shift that was never sent. */
function begunReport(copy: WorkShiftRecord | undefined) {
  if (copy?.status !== EWorkShiftStatusNotStarted) return {}
  const { actualStartTime, actualEndTime, notes, travelReport } = copy
  return { actualStartTime, actualEndTime, notes, travelReport }
}
