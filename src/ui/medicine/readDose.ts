import { roundToNearest } from '../../common/dates'

/** No medicine is counted beyond this; the back end takes no more either. */
const largest = 1000

/**
 * The dose count that somebody has typed, with a comma or a point, to the nearest quarter: null for none, undefined for what
 * is no dose. A little is never rounded to nothing.
 */
export function readDose(typed: string): number | null | undefined {
  const text = typed.trim()
  if (!text) return null
  if (!/^(\d+([.,]\d*)?|[.,]\d+)$/.test(text)) return undefined
  const number = Number(text.replace(',', '.'))
  const dose = roundToNearest(number, 0.25)
  if (dose > largest || (number > 0 && dose === 0)) return undefined
  return dose || null
}
