import { TIME_MINUTE } from '../../common/constants'
import { getShortTimeStringFromTimestamp, getTwoDigitString } from '../../common/dates'

const dayMinutes = 24 * 60
const asTime = (minutes: number) =>
  `${getTwoDigitString(Math.floor(minutes / 60) % 24)}:${getTwoDigitString(minutes % 60)}`

/** Reads a time as people type it: "8", "815", "8.15" and "08:15" all work. Returns null if the text isn't a time. */
export function readTime(typed: string) {
  const [, hours, minutes = '00'] = /^(\d\d?)(?:[:.]?(\d\d))?$/.exec(typed.trim()) ?? []
  return hours && Number(hours) < 24 && Number(minutes) < 60
    ? asTime(Number(hours) * 60 + Number(minutes))
    : null
}

/** Reads a duration in minutes: "1:30" and "90" are the same. Returns null if the text isn't a duration. */
export function readDuration(typed: string) {
  const [, hours = '0', minutes] = /^(?:(\d+):(?=[0-5]\d$))?(\d+)$/.exec(typed.trim()) ?? []
  return minutes ? Number(hours) * 60 + Number(minutes) : null
}

interface TimeChoice {
  time: string
  /** The time from the start: "1 h 15 min". */
  duration?: string
}

/** The times of a list: all times of a day, or those within a day after the start, with their durations. */
export function getTimeChoices(step: number, start?: string | null): TimeChoice[] {
  const count = dayMinutes / step
  if (!start) return Array.from({ length: count }, (_, index) => ({ time: asTime(index * step) }))
  const [hours, minutes] = start.split(':').map(Number)
  return Array.from({ length: count - 1 }, (_, index) => {
    const length = (index + 1) * step
    return {
      time: asTime(hours! * 60 + minutes! + length),
      duration: getShortTimeStringFromTimestamp(length * TIME_MINUTE, true),
    }
  })
}
