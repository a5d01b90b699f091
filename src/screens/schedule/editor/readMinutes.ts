import { readDuration } from '../../../ui/time/times'

/** The whole number of minutes that somebody has typed, also as "1:30"; what is no number is none. */
export function readMinutes(typed: string) {
  const duration = readDuration(typed)
  if (duration !== null) return duration
  const text = typed.replace(',', '.')
  return text.trim() && !Number.isNaN(Number(text)) ? Math.trunc(Number(text)) : 0
}
