/** In milliseconds since the epoch. */
interface Span {
  start: number
  end: number
}

interface Shift {
  getStartTime(): number
  getEndTime(): number
}

/** The times that the shifts cover. Overlapping and adjoining shifts become one span. */
export function getWorkshiftCombinedTimes(shifts: Shift[]): Span[] {
  const spans = shifts
    .map((shift) => ({ start: shift.getStartTime(), end: shift.getEndTime() }))
    .filter(({ start, end }) => end > start)
    .sort((a, b) => a.start - b.start)
  const combined: Span[] = []
  for (const span of spans) {
    const last = combined.at(-1)
    if (last && span.start <= last.end) last.end = Math.max(last.end, span.end)
    else combined.push(span)
  }
  return combined
}
