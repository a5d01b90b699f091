/** Two states of a text, of which nobody knows the newer one: nothing of either is lost. */
export function joinTexts(first: string | null = null, second: string | null = null) {
  if (!first || !second) return first || second
  if (first.includes(second)) return first
  return second.includes(first) ? second : `${first}\n${second}`
}
