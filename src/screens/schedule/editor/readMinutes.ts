/** The whole number of minutes that somebody has typed; what is no number is none. */
export function readMinutes(typed: string) {
  const text = typed.replace(',', '.')
  return text.trim() && !Number.isNaN(Number(text)) ? Math.trunc(Number(text)) : 0
}
