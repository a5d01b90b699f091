import { TIME_HOUR } from '../../common/constants'
import { onCompanyClock } from '../../common/dates'
import type { CombinedAnswer } from '../../model/combined/RangeCombined'

export interface ChartPoint {
  time: number
  [series: string]: number
}

export interface ChartModel {
  generatedAt: number
  /** In order of time. */
  points: ChartPoint[]
}

function transform({ generatedAt, data }: CombinedAnswer, convert: (value: number) => number): ChartModel {
  const points = data.map(({ timestamp, ...values }) => ({
    ...Object.fromEntries(Object.entries(values).map(([name, value]) => [name, convert(Number(value))])),
    // 00:00 of a day, wherever the reader is.
    time: onCompanyClock(Number(timestamp)),
  }))
  return {
    generatedAt: Number(generatedAt),
    points: points.toSorted((one, other) => one.time - other.time),
  }
}

/** Converts milliseconds to whole hours. */
export const convertTimeData = (answer: CombinedAnswer) =>
  transform(answer, (value) => Math.round(value / TIME_HOUR))

/** Rounds to whole per cent, and shows more than 100 as 100. */
export const convertPercentageData = (answer: CombinedAnswer) =>
  transform(answer, (value) => Math.min(Math.round(value), 100))
