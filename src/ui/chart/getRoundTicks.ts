/** Round values for the lines of a chart, eight of them at most, at even distances: 80, 100, 120. */
export function getRoundTicks(from: number, to: number, wholeValues = false) {
  const least = (to - from) / 8
  const power = 10 ** Math.floor(Math.log10(least))
  const round = [1, 2, 5, 10].map((step) => step * power).find((step) => step >= least)!
  const step = wholeValues ? Math.max(1, round) : round
  const first = Math.ceil(from / step)
  // Rounded, since 3 * 0.1 is more than 0.3.
  return Array.from({ length: Math.floor(to / step) - first + 1 }, (_, place) =>
    Number(((first + place) * step).toPrecision(12)),
  )
}
