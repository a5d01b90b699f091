/** No medicine is counted beyond this; the back end takes no more either. */
const largest = 1000

/**
 * The dose count that somebody has typed, with a comma or a point: null for none, undefined for what is no dose. Only quarters are
 * kept; what lies between is never rounded, since it would be saved before anybody has seen it.
 */
export function readDose(typed: string): number | null | undefined {
  const text = typed.trim()
  if (!text) return null
  if (!/^(\d+([.,]\d*)?|[.,]\d+)$/.test(text)) return undefined
  const dose = Number(text.replace(',', '.'))
  return dose % 0.25 || dose > largest ? undefined : dose || null
}
