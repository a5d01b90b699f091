import { getWorkshiftCombinedTimes } from '../../common/workingSpans'
import type { InterruptionRecord } from '../interruption/InterruptionRecord'
import type { WorkSlotRecord } from './WorkRecord'

type Planned = Pick<WorkSlotRecord, 'slotStartTime' | 'slotEndTime'>

const spanOf = (start: number, end: number) => ({ getStartTime: () => start, getEndTime: () => end })
const lengthOfAll = (spans: ReturnType<typeof spanOf>[]) =>
  getWorkshiftCombinedTimes(spans).reduce((sum, { start, end }) => sum + end - start, 0)

/** How long a carer works, but for the absences. What lies over another counts once. */
export function getWorkedTime(slots: readonly Planned[], absences: readonly InterruptionRecord[]) {
  const missed = slots.flatMap(({ slotStartTime, slotEndTime }) =>
    absences.map(({ startTime, endTime }) =>
      spanOf(Math.max(slotStartTime!, startTime!), Math.min(slotEndTime!, endTime ?? Infinity)),
    ),
  )
  return (
    lengthOfAll(slots.map(({ slotStartTime, slotEndTime }) => spanOf(slotStartTime!, slotEndTime!))) -
    lengthOfAll(missed)
  )
}
