import { TIME_DAY, TIME_MINUTE } from '../src/common/constants'

/**
 * A calendar day (counted from 1 January 1970) and the clock time on it, in ms since 00:00. Calendar arithmetic is
 * done on these: days are 23 or 25 hours long twice a year.
 */
interface LocalTime {
  day: number
  time: number
}

const zones = new Map<string, { format: Intl.DateTimeFormat; offsets: Map<number, number> }>()

function zoneOf(name: string) {
  let zone = zones.get(name)
  if (!zone) {
    const format = new Intl.DateTimeFormat('en-GB', {
      timeZone: name,
      hourCycle: 'h23',
      year: 'numeric',
      month: 'numeric',
      day: 'numeric',
      hour: 'numeric',
      minute: 'numeric',
    })
    zones.set(name, (zone = { format, offsets: new Map() }))
  }
  return zone
}

/** How far the zone's clocks are ahead of UTC at an instant, in ms. */
export function offsetOf(instant: number, zone: string): number {
  const { format, offsets } = zoneOf(zone)
  const quarter = Math.floor(instant / (15 * TIME_MINUTE))
  let offset = offsets.get(quarter)
  if (offset === undefined) {
    const at = quarter * 15 * TIME_MINUTE
    const part = Object.fromEntries(format.formatToParts(at).map(({ type, value }) => [type, Number(value)]))
    offset = Date.UTC(part.year!, part.month! - 1, part.day, part.hour, part.minute) - at
    offsets.set(quarter, offset)
  }
  return offset
}

export function localTime(instant: number, zone: string): LocalTime {
  const local = instant + offsetOf(instant, zone)
  const day = Math.floor(local / TIME_DAY)
  return { day, time: local - day * TIME_DAY }
}

/** 1 = Monday to 7 = Sunday. */
export const weekdayOf = (day: number) => ((((day + 3) % 7) + 7) % 7) + 1

export const dayOf = (instant: number, zone: string) => localTime(instant, zone).day

/** The instant of a local time: in a repeated hour the first one, in a skipped hour the time after the change. */
export function instantOf({ day, time }: LocalTime, zone: string) {
  const local = day * TIME_DAY + time
  const before = local - offsetOf(local - TIME_DAY, zone)
  const after = local - offsetOf(local + TIME_DAY, zone)
  if (before + offsetOf(before, zone) === local) return before
  return after + offsetOf(after, zone) === local ? after : before
}

export const startOfDay = (day: number, zone: string) => instantOf({ day, time: 0 }, zone)
