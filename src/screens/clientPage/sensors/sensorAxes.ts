import { TIME_HOUR } from '../../../common/constants'
import { getDayAfter } from '../../../common/dates'
import type { SensorValue } from '../../../common/sensorData'

type Range = [start: number, end: number]

const noonOf = (day: Date) => day.setHours(12, 0, 0, 0)

/** From noon on the day before to noon on this day. */
export const getNight = (day: Date): Range => [noonOf(getDayAfter(day, -1)), noonOf(getDayAfter(day, 0))]

/** From the first value to the last, but at least an hour. */
export function getLiveRange(values: readonly SensorValue[]): Range {
  const last = values.at(-1)!.time
  return [Math.min(values[0]!.time, last - TIME_HOUR), last]
}

/** The full hours of a range. */
export function getHours([start, end]: Range) {
  const first = new Date(start)
  first.setMinutes(0, 0, 0)
  const hours = Array.from(
    { length: (end - first.getTime()) / TIME_HOUR + 1 },
    (_, place) => +first + place * TIME_HOUR,
  )
  return hours.filter((hour) => hour >= start)
}

/** The range of the value axis: a tenth beyond the values. */
export function getSensorAxis(values: readonly SensorValue[]): [number | 'auto', number | 'auto'] {
  const whole = values.map(({ value }) => Math.trunc(value))
  const [low, high] = [Math.min(...whole), Math.max(...whole)]
  return low || high ? [low - Math.abs(low) / 10, high + Math.abs(high) / 10] : ['auto', 'auto']
}
