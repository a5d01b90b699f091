import { afterEach, beforeEach, expect, test } from 'vitest'
import { setClock } from '../../common/clock'
import { setTenantSettings } from '../../common/tenantSettings.fixture'
import {
  findLostCount,
  getActualTimes,
  getEndTimes,
  getStartTimes,
  pause,
  resume,
  withCount,
  type ReportedTimes,
} from './reportedTimes'

const at = (time: string) => new Date(`2027-01-04T${time}:00`).getTime()
const minutes = (count: number) => count * 60_000
const setTime = (time: string) =>
  setClock({ now: () => at(time), setTimeout: () => 0, clearTimeout: () => undefined })
const allow = (...names: string[]) =>
  setTenantSettings({ properties: Object.fromEntries(names.map((name) => [name, 'true'])) })
const nothing: ReportedTimes = { actualStartTime: null, actualEndTime: null }

beforeEach(() => allow('visitPausingEnabled'))
afterEach(() => {
  setClock()
  localStorage.clear()
})

/** What the carer does with a visit planned for 10:00, step by step. */
function report(steps: [time: string, step: 'start' | 'pause' | 'resume' | 'end'][]) {
  let times = nothing
  for (const [time, step] of steps) {
    setTime(time)
    if (step === 'start') times = getStartTimes(times, at('10:00'), false)
    else if (step === 'end') times = getEndTimes(times)!
    else times = { ...times, ...(step === 'pause' ? pause(times) : resume(times)) }
  }
  return times
}

test('the reported time does not include pauses', () => {
  expect(
    report([
      ['10:00', 'start'],
      ['10:30', 'pause'],
      ['10:45', 'resume'],
      ['11:00', 'end'],
    ]),
  ).toEqual({
    actualStartTime: at('10:00'),
    actualEndTime: at('10:46'),
    duration: minutes(46),
    resumedAt: null,
  })
})

test('the time counted before a cancellation is kept, but not the hours until the visit is reopened', () => {
  const times = report([
    ['10:00', 'start'],
    ['10:10', 'pause'],
    ['14:00', 'start'],
    ['14:05', 'end'],
  ])
  expect(times.duration).toBe(minutes(16))
})

test('a visit that began before pauses were switched on counts from its start', () => {
  allow()
  const begun = report([['10:00', 'start']])
  allow('visitPausingEnabled')
  setTime('10:30')
  expect(getEndTimes(withCount(begun))).toMatchObject({ actualEndTime: at('10:31'), duration: minutes(31) })
  const paused = report([
    ['10:00', 'start'],
    ['10:10', 'pause'],
  ])
  setTime('10:30')
  expect(getEndTimes(withCount(paused))).toMatchObject({ actualEndTime: at('10:11') })
})

test('a reopened visit keeps the end that the office has corrected, and does not count on', () => {
  const done = { actualStartTime: at('10:00'), actualEndTime: at('10:20'), duration: minutes(46) }
  setTime('15:00')
  const times = getStartTimes(done, at('10:00'), true)
  setTime('15:30')
  expect(getEndTimes(times)).toMatchObject({ actualEndTime: at('10:20'), duration: minutes(20) })
})

test('setting the clock back does not shorten the count, even if the app restarts meanwhile', () => {
  let times = report([['10:00', 'start']])
  setTime('10:30')
  expect(findLostCount('5', times)).toBeNull()
  setTime('09:30')
  times = { ...times, ...findLostCount('5', times) }
  expect(getActualTimes(times).duration).toBe(minutes(31))
  setTime('09:40')
  expect(findLostCount('5', times)).toBeNull()
  expect(getActualTimes(times).duration).toBe(minutes(41))
})

test('the count continues from a typed duration', () => {
  const times = report([['10:00', 'start']])
  setTime('10:30')
  const counting = { ...times, ...pause(times), ...resume(times) }
  expect(findLostCount('5', counting)).toBeNull()
  expect(findLostCount('5', { ...counting, duration: minutes(20) })).toBeNull()
})

test.each([
  ['nothing is counted', []],
  ['times cannot be typed', ['visitTimeEditDisabled', 'visitPausingEnabled']],
])('if %s, start and end are recorded as they happen', (_case, names) => {
  allow(...names)
  expect(
    report([
      ['10:00', 'start'],
      ['10:50', 'end'],
    ]),
  ).toEqual({ actualStartTime: at('10:00'), actualEndTime: at('10:50') })
})
