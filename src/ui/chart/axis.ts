type Limit = number | 'auto'

/** Where an axis begins and ends; "auto" follows the values. */
export type Limits = [from: Limit, to: Limit]

const multiples = (step: number, first: number, count: number) =>
  // Rounded, because 3 * 0.1 is more than 0.3.
  Array.from({ length: count }, (_, place) => Number(((first + place) * step).toPrecision(12)))

/** Evenly spaced round values for the lines of a chart, at most eight steps: 80, 100, 120. */
export function getRoundTicks(from: number, to: number, wholeValues = false) {
  const least = (to - from) / 8
  const power = 10 ** Math.floor(Math.log10(least))
  const round = [1, 2, 5, 10].map((step) => step * power).find((step) => step >= least)!
  const step = wholeValues ? Math.max(1, round) : round
  const first = Math.ceil(from / step)
  return multiples(step, first, Math.floor(to / step) - first + 1)
}

/** Five round values that enclose everything between `low` and `high`: 0, 15, 30, 45, 60. */
function getTicksAround(low: number, high: number, wholeValues = false) {
  if (low === high) return multiples(1, low && Math.floor(low) - 2, 5)
  const least = (high - low) / 4
  const power = 10 ** Math.floor(Math.log10(least))
  const finest = power === 1 ? 1 : power / 2
  const grain = wholeValues ? Math.max(1, finest) : finest
  for (let step = Math.ceil(least / grain) * grain; ; step += grain) {
    const first = Math.floor(low / step)
    if ((first + 4) * step >= high) return multiples(step, first, 5)
  }
}

/** An axis with room for all values, even those beyond its limits. */
export function getAxis([from, to]: Limits, values: readonly number[], wholeValues = false) {
  const all = [from, to, ...values].filter((value) => value !== 'auto' && Number.isFinite(value)) as number[]
  const low = all.length ? Math.min(...all) : 0
  const high = all.length ? Math.max(...all) : 0
  if (from !== 'auto' && to !== 'auto')
    return { start: low, end: high, ticks: getRoundTicks(low, high, wholeValues) }
  const ticks = getTicksAround(low, high, wholeValues)
  return { start: ticks[0]!, end: ticks.at(-1)!, ticks }
}
