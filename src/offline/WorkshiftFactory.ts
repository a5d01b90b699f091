import { now } from '../common/clock'
import { vent } from '../common/events'
import { isPropertyEnabled } from '../common/properties'
import { EPropertyMobileShowWorkShiftRowsInVisitList } from '../common/propertyNames'
import type { WorkShiftPingRecord, WorkShiftRecord } from '../model/work/WorkRecord'
import { workShiftFetchTimes } from './lastFetchTimes'
import { WorkshiftPinger } from './Pinger'
import type { QueuedSaves } from './PouchSaveManager'
import { RangeFactory, type Merge } from './RangeFactory'
import { pouchManager } from './theCache'
import type { RangeArguments } from './VisitFactory'
import { EWorkShiftStatusNotStarted, makeItemHash, WorkShift } from './WorkShift'
import { WorkShiftNurseCollection } from './WorkShiftNurseCollection'

/** The carer's way to work shifts: a day that is kept current, and their saves. */
export class WorkshiftFactory extends RangeFactory<WorkShift, WorkShiftPingRecord, WorkShiftRecord> {
  readonly #stopListening: () => void

  constructor() {
    super('workshifts/', workShiftFetchTimes)
    // Only a poll tells the id of a new report. A correction without it could be stored as a second one.
    this.#stopListening = vent.on('cache:save:stop:workshifts', () => this.pollSoon())
  }

  override destroy() {
    this.#stopListening()
    super.destroy()
  }

  /** Stays empty while the tenant doesn't show work shifts in the day list. */
  createWorkShiftNurseCollection(...[nurseId, startTime, endTime]: RangeArguments) {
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
    // The address is read at once.
    const saved = pouchManager.saveModel(shift)
    shift.saveMode = false
    return saved
  }

  protected keyOf(shift: WorkShift) {
    return shift.itemHash()
  }

  /** A report that was sent a moment ago has no id here: it gets the one that the poll tells, and stays in the day meanwhile. */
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

  /** With its id a work shift has another address, and its copy on this device moves there. */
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
      // A correction is on its way, or the answer is older: the next poll tells the id again.
      if (!isFree || signal?.aborted) return
      shift.set({ id: answer.id }, { doNotCache: true, fromBackend: true })
    }
    await super.takeIn(shift, answer, signal, isCurrent)
  }

  /** What the carer has reported or begun to report stays until the back end has it; all else is as the back end says. */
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

/** What stands on a work shift that was never sent. */
function begunReport(copy: WorkShiftRecord | undefined) {
  if (copy?.status !== EWorkShiftStatusNotStarted) return {}
  const { actualStartTime, actualEndTime, notes, travelReport } = copy
  return { actualStartTime, actualEndTime, notes, travelReport }
}
