import { readDuration } from '../../../ui/time/times'

/** Reads typed minutes as a whole number, also from "1:30". Anything that isn't a number counts as 0. */
export function readMinutes(typed: string) {
  const duration = readDuration(typed)
  if (duration !== null) return duration
  const text = typed.replace(',', '.')
  return text.trim() && !Number.isNaN(Number(text)) ? Math.trunc(Number(text)) : 0
}
