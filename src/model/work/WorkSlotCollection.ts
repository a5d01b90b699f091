import { when } from 'mobx'
import { ApiUrls } from '../../common/ApiUrls'
import type { Instant } from '../../common/dates'
import { vent } from '../../common/events'
import { vl } from '../../common/vl'
import { Collection, type SortKey } from '../Collection'
import type { ChangeOptions } from '../Model'
import type { WorkSlotRecord } from './WorkRecord'
import { WorkSlot } from './WorkSlot'

interface TimeRange extends ChangeOptions {
  startTime: Instant
  endTime: Instant
  /** Only this carer's slots. */
  nurseId?: number
}

/** All lists, to sort them again when the carers have been loaded. A listener for each list would keep it in memory for good. */
const lists = new Set<WeakRef<WorkSlotCollection>>()

vent.on('nurses:loaded', () => {
  for (const held of lists) {
    const list = held.deref()
    if (list) list.sort()
    else lists.delete(held)
  }
})

/** The work slots in a time range, sorted by the carers' names. */
export class WorkSlotCollection extends Collection<WorkSlot> {
  declare options: TimeRange

  constructor(slots: Partial<WorkSlotRecord>[], options: TimeRange) {
    super(slots, options)
    // The order depends on the carers' names.
    if (!vl.nurseCollection?.length)
      when(
        () => !!vl.nurseCollection?.length,
        () => this.sort(),
      )
    lists.add(new WeakRef(this))
  }

  protected make(values: Partial<WorkSlotRecord>, options: ChangeOptions) {
    return new WorkSlot(values, options)
  }

  override url() {
    const { startTime, endTime, nurseId } = this.options
    const address = `${ApiUrls.API_V2_WORK_SLOTS_FOR_ALL}/${Number(startTime)}/${Number(endTime)}`
    return nurseId ? `${address}?nurseId=${nurseId}` : address
  }

  override parse(answer: { workSlots?: WorkSlotRecord[] }) {
    return answer.workSlots ?? []
  }

  /** Slots of carers that are not in the list come last. */
  override comparator(slot: WorkSlot): SortKey {
    const carer = vl.nurseCollection?.get(slot.get('nurseId'))
    return carer ? [0, carer.getFullName()] : [1, slot.id]
  }
}
