import { expect, test } from 'vitest'
import { findNextBox, type ArrowKey } from './arrowKeys'

const row = (...boxes: [name: string, start: number][]) => ({
  boxes: boxes.map(([name, start]) => ({ name, start })),
})
const rows = [row(['a', 8], ['b', 10]), row(), row(['c', 7], ['d', 9], ['e', 12])]

test.each<[string | null, ArrowKey, string]>([
  [null, 'ArrowDown', 'a'],
  ['a', 'ArrowRight', 'b'],
  ['b', 'ArrowRight', 'b'],
  ['e', 'Home', 'c'],
  // Past the row without visits, to the nearest by time.
  ['b', 'ArrowDown', 'd'],
  ['e', 'ArrowUp', 'b'],
  ['a', 'ArrowUp', 'a'],
  ['gone', 'ArrowLeft', 'a'],
])('from %s, %s leads to %s', (present, key, next) => {
  expect(findNextBox(rows, key, (name) => name === present)).toBe(next)
})
