/** Rounds the pointer's distance to the nearest step, or to the last whole step before the limits. */
export function toStep(distance: number, step = 0, [least, most] = [-Infinity, Infinity]) {
  if (!step) return clamp(distance, least, most)
  return clamp(Math.round(distance / step), Math.ceil(least / step), Math.floor(most / step)) * step
}

const clamp = (value: number, least: number, most: number) => Math.max(least, Math.min(value, most))

/** How close to an edge, in pixels, an area starts to scroll, and its top speed in pixels per second. */
const margin = 48
const fastest = 1200

/**
 * How fast an area scrolls along one axis, in pixels per second, with the pointer at `at` and the scrolling part
 * between `start` and `end`. The closer to the edge, the faster.
 */
export function getScrollSpeed(at: number, start: number, end: number) {
  const width = Math.min(margin, (end - start) / 4)
  const depth = Math.max(at - (end - width), 0) || Math.min(at - (start + width), 0)
  return width > 0 ? clamp(depth / width, -1, 1) * fastest : 0
}
