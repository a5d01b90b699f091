import { TIME_HOUR } from '../../common/constants'
import { getDateStart } from '../../common/dates'
import { getPropertyIntValue } from '../../common/properties'
import {
  EDefaultLunchbreakDuration,
  EWorkSlotMinDurationHoursForLunchBreak,
} from '../../common/propertyNames'
import { vl } from '../../common/vl'
import { Model, type Operation, type SyncOptions } from '../Model'
import type { WorkSlotRecord } from './WorkRecord'

/** A carer's planned working time: one stretch, or a recurring series of them. */
export class WorkSlot extends Model<WorkSlotRecord> {
  protected override defaults(): WorkSlotRecord {
    return {
      id: null,
      slotStartTime: null,
      slotEndTime: null,
      frequency: null,
      seriesStartTime: null,
      seriesEndTime: null,
      rootId: null,
      nurseId: null,
      revisionTimestamp: null,
      revisionUserId: null,
    }
  }

  protected override setUp() {
    const { seriesStartTime, frequency, slotStartTime } = this.attributes
    if (seriesStartTime === null && frequency && slotStartTime)
      this.set('seriesStartTime', getDateStart(slotStartTime).getTime())
  }

  protected override urlRoot() {
    return 'workslots'
  }

  /** If overlaps with the carer's other working times aren't allowed, the back end asks (status 409). */
  protected override address(operation: Operation, options: SyncOptions) {
    const address = super.address(operation, options)
    return options.allowOverlap === false ? `${address}?allowOverlap=false` : address
  }

  /** The back end only returns the id of a new slot. */
  override parse(answer: unknown) {
    return typeof answer === 'number' ? { id: answer } : super.parse(answer)
  }

  isRecurring() {
    return !!this.get('frequency')
  }

  getStartTime() {
    return this.get('slotStartTime')
  }

  getEndTime() {
    return this.get('slotEndTime')
  }

  /** The two hours in the middle of the slot when the carer has lunch. Null if the slot is too short for a break. */
  getLunchBreakInfo() {
    const start = this.getStartTime()
    const end = this.getEndTime()
    const minHours = getPropertyIntValue(EWorkSlotMinDurationHoursForLunchBreak) ?? 0
    if (start === null || end === null || end - start < minHours * TIME_HOUR) return null
    const middle = (start + end) / 2
    return {
      startTime: middle - TIME_HOUR,
      endTime: middle + TIME_HOUR,
      durationMin: getPropertyIntValue(EDefaultLunchbreakDuration),
    }
  }
}

/** Shifts from another system can't be changed, because it would overwrite the change. */
export const mayChangeShifts = () => !vl.settings().get('disableNurseSchedule')
