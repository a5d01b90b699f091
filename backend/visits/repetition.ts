import { TIME_MINUTE } from '../../src/common/constants'
import type { RecurrenceRecord } from '../../src/model/visit/VisitRecord'
import { isSameFrequency, readFrequency } from '../frequency'
import { instantFrom } from '../wire'
import { weekdayOf } from '../zone'

export type Repetition = Pick<RecurrenceRecord, 'frequency' | 'seriesStartTime' | 'seriesEndTime'>

/** The repetition that a saved visit asks for; what it doesn't say stays. */
export function repetitionFrom(sent: Partial<RecurrenceRecord> | undefined, stored: Repetition): Repetition {
  const { frequency = stored.frequency, seriesStartTime, seriesEndTime = stored.seriesEndTime } = sent ?? {}
  readFrequency(frequency)
  return {
    frequency: frequency || null,
    seriesStartTime: instantFrom(seriesStartTime) ?? stored.seriesStartTime,
    seriesEndTime: instantFrom(seriesEndTime),
  }
}

/** Just opening the series tab drops the seconds. */
export const isSameMinute = (one: number | null, other: number | null) =>
  one === other ||
  (one !== null && other !== null && Math.floor(one / TIME_MINUTE) === Math.floor(other / TIME_MINUTE))

export const isSameRepetition = (one: Repetition, other: Repetition) =>
  isSameFrequency(one.frequency, other.frequency) &&
  isSameMinute(one.seriesStartTime, other.seriesStartTime) &&
  isSameMinute(one.seriesEndTime, other.seriesEndTime)

/**
 * When a visit moves to another weekday, moves the others of that weekday too, or with `isForAll` those of every
 * weekday.
 */
export function movedWeekday(frequency: string | null, from: number, to: number, isForAll = false) {
  const { weekdays, interval } = readFrequency(frequency)!
  if (!weekdays || from === to) return frequency
  const own = weekdayOf(from)
  const moved = weekdays.map((day) => (isForAll || day === own ? weekdayOf(to + day - own) : day))
  const days = [...new Set(moved)].toSorted((one, other) => one - other)
  return `weekdays: ${days.join(',')}${interval > 7 ? `;weeks: ${interval / 7}` : ''}`
}
