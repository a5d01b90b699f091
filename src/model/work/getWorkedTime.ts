import { TIME_MINUTE } from '../../common/constants'
import { getDateStart, onCompanyClock } from '../../common/dates'
import { getWorkshiftCombinedTimes } from '../../common/workingSpans'
import type { InterruptionRecord } from '../interruption/InterruptionRecord'
import type { WorkSlotRecord } from './WorkRecord'

type Planned = Pick<WorkSlotRecord, 'slotStartTime' | 'slotEndTime'>
type Absence = Pick<InterruptionRecord, 'startTime' | 'endTime'>

const spanOf = (start: number, end: number) => ({ getStartTime: () => start, getEndTime: () => end })
const lengthOf = (spans: ReturnType<typeof getWorkshiftCombinedTimes>) =>
  spans.reduce((sum, { start, end }) => sum + end - start, 0)

/**
 * When a carer is away during the working times. A carer who is ill until the end of a day doesn't come for the rest of that
 * night. The back end uses its own clock to tell days apart.
 */
export function getMissedTimes(
  slots: readonly Planned[],
  absences: readonly Absence[],
  dayOf = (time: number) => getDateStart(onCompanyClock(time)).getTime(),
) {
  const isDayEnd = (time: number) => dayOf(time + TIME_MINUTE) !== dayOf(time - 1)
  const missed = slots.flatMap(({ slotStartTime, slotEndTime }) =>
    absences
      // Some back ends leave out an end that is open.
      .map(({ startTime, endTime }) => ({ startTime, endTime: endTime ?? Infinity }))
      .filter(({ endTime }) => endTime > slotStartTime!)
      .map(({ startTime, endTime }) => {
        const isToEnd = endTime >= slotEndTime! || isDayEnd(endTime)
        return spanOf(Math.max(slotStartTime!, startTime!), isToEnd ? slotEndTime! : endTime)
      }),
  )
  return getWorkshiftCombinedTimes(missed)
}

/** How long a carer works, without absences. Overlapping times count once. */
export function getWorkedTime(slots: readonly Planned[], absences: readonly Absence[]) {
  const planned = slots.map(({ slotStartTime, slotEndTime }) => spanOf(slotStartTime!, slotEndTime!))
  return lengthOf(getWorkshiftCombinedTimes(planned)) - lengthOf(getMissedTimes(slots, absences))
}
