import { longestNightShift } from '../../src/common/sameNight'
import { isSameFrequency, readFrequency } from '../series'
import { instantOf, localTime } from '../zone'
import { isSameMinute, type Repetition } from './repetition'
import { type PlanChange, planOn, type Rhythm, type StoredSeries } from './seriesPlan'
import type { Visit } from './Visit'

const dayLength = 86_400_000

/**
 * Whether a visit that moves to the next day or the one before only gets a new time in its night: 00:15 in place of 23:30. Then all
 * nights of the series move along with it, each with its carers.
 */
export function isSameNight(
  series: StoredSeries,
  from: number,
  next: Visit,
  repetition: Repetition,
  zone: string,
) {
  const { day, time } = localTime(next.recurrenceInfo.slotStartTime, zone)
  const old = planOn(series, from, zone)
  return (
    Math.abs(day - from) === 1 &&
    Math.abs((day - from) * dayLength + time - old.time) < longestNightShift &&
    isSameFrequency(repetition.frequency, old.frequency) &&
    isSameMinute(repetition.seriesStartTime, old.seriesStartTime) &&
    canMoveWhole(series, from, day, old)
  )
}

/** Not where later visits have times or days of their own, nor where some weekdays would change to another week than others. */
function canMoveWhole({ changes = [] }: StoredSeries, from: number, to: number, { frequency }: Rhythm) {
  const { weekdays = [], interval } = readFrequency(frequency)!
  const changesWeek = interval > 7 && weekdays.length > 1 && weekdays.includes(to > from ? 7 : 1)
  const isOwn = ({ plan }: PlanChange) => plan.time !== undefined || plan.frequency !== undefined
  return !changesWeek && !changes.some((change) => change.from > from && isOwn(change))
}

/** The end of a series by as many days later. */
export function movedEnd(end: number | null, days: number, zone: string) {
  if (end === null) return null
  const { day, time } = localTime(end, zone)
  return instantOf({ day: day + days, time }, zone)
}
