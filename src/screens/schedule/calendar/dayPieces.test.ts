import { expect, test } from 'vitest'
import type { InterruptionRecord } from '../../../model/interruption/InterruptionRecord'
import { getAbsencePieces, getContractPieces, type DayPiece } from './dayPieces'

/** The Monday after the change to summer time. */
const days = { first: new Date(2026, 2, 30), size: 7 }
const at = (day: number, hour = 0, minute = 0) => new Date(2026, 2, 30 + day, hour, minute).getTime()
const show = (pieces: DayPiece[]) =>
  pieces.map(({ day, start, end }) => [day, (start - at(day)) / 3_600_000, (end - at(day)) / 3_600_000])

test.each([
  [
    'a night shows below its evening and on its morning',
    at(0, 20),
    at(1, 6),
    [
      [0, 20, 30],
      [1, 0, 6],
    ],
  ],
  [
    'without an end it fills every later day',
    at(5, 14),
    null,
    [
      [5, 14, 34],
      [6, 0, 34],
    ],
  ],
  ['one that began earlier starts with the first day', at(-9), at(0, 12), [[0, 0, 12]]],
  ['nothing after the last day', at(7, 12), null, []],
  ['nothing before the first day', at(-3), at(0), []],
])('absence: %s', (_what, startTime, endTime, result) => {
  const interruption: InterruptionRecord = { id: 1, description: '', startTime, endTime }
  expect(show(getAbsencePieces([interruption], days))).toEqual(result)
})

test('an absence whose end a back end leaves out fills every later day', () => {
  expect(show(getAbsencePieces([{ startTime: at(6) } as InterruptionRecord], days))).toEqual([[6, 0, 34]])
})

test('the time before the service ends at the midnight that begins its first day', () => {
  const pieces = getContractPieces({ serviceStartDate: at(2), serviceEndDate: null }, days)
  expect(show(pieces)).toEqual([
    [0, 0, 34],
    [1, 0, 24],
  ])
  expect(pieces.every((piece) => piece.isStart)).toBe(true)
})

test('the last day of the service is served in full, and no hour after it', () => {
  const pieces = getContractPieces({ serviceStartDate: null, serviceEndDate: at(5, 23, 59) }, days)
  expect(show(pieces).map((piece) => piece.map(Math.round))).toEqual([
    [5, 24, 34],
    [6, 0, 34],
  ])
  expect(pieces.some((piece) => piece.isStart)).toBe(false)
})
