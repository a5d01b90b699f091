import { expect, it } from 'vitest'
import { getTimeChoices, readDuration, readTime } from './times'

it.each([
  ['8', '08:00'],
  ['815', '08:15'],
  ['0815', '08:15'],
  [' 8.15 ', '08:15'],
  ['23:59', '23:59'],
  ['24:00', null],
  ['8:5', null],
  ['12:60', null],
  ['noon', null],
  ['', null],
])('reads the typed time %j as %s', (typed, time) => expect(readTime(typed)).toBe(time))

it.each([
  ['1:30', 90],
  ['90', 90],
  [' 0:05 ', 5],
  ['0', 0],
  ['7.5', null],
  ['1:3', null],
  ['1:75', null],
  ['-30', null],
  ['', null],
])('reads %j as %s minutes', (typed, minutes) => expect(readDuration(typed)).toBe(minutes))

it('offers the times of a day, or those after a start with their durations, past midnight too', () => {
  expect(getTimeChoices(15)).toHaveLength(96)
  const ends = getTimeChoices(15, '23:20')
  expect(ends[0]).toEqual({ time: '23:35', duration: '15 min' })
  expect(ends[4]).toEqual({ time: '00:35', duration: '1 h 15 min' })
  expect(ends.at(-1)?.time).toBe('23:05')
})
