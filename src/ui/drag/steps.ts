/**
 * A distance that the pointer has gone, to the nearest step. It never goes beyond the limits: the last whole step before
 * them counts.
 */
export function toStep(distance: number, step = 0, [least, most] = [-Infinity, Infinity]) {
  if (!step) return clamp(distance, least, most)
  return clamp(Math.round(distance / step), Math.ceil(least / step), Math.floor(most / step)) * step
}

const clamp = (value: number, least: number, most: number) => Math.max(least, Math.min(value, most))

/** So near an edge an area begins to scroll, and so fast it does at most, in pixels (a second). */
const margin = 48
const fastest = 1200

/**
 * How fast an area scrolls along one axis, in pixels a second, when the pointer is at `at` and what scrolls shows from
 * `start` to `end`: the nearer to the edge, the faster.
 */
export function getScrollSpeed(at: number, start: number, end: number) {
  const width = Math.min(margin, (end - start) / 4)
  const depth = Math.max(at - (end - width), 0) || Math.min(at - (start + width), 0)
  return width > 0 ? clamp(depth / width, -1, 1) * fastest : 0
}
