/** The largest possible count. The back end has the same limit. */
const largest = 1000

/**
 * Reads a typed dose, with a comma or a point. Returns null for no dose, and undefined if the text isn't a dose. Only
 * quarters are accepted: other values are never rounded, because the result would be saved before anybody has seen it.
 */
export function readDose(typed: string): number | null | undefined {
  const text = typed.trim()
  if (!text) return null
  if (!/^(\d+([.,]\d*)?|[.,]\d+)$/.test(text)) return undefined
  const dose = Number(text.replace(',', '.'))
  return dose % 0.25 || dose > largest ? undefined : dose || null
}
