import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { vent, type Events } from '../common/events'
import { animDelay, SyncStatus } from './StatusBar'

let status: SyncStatus
let end: () => void
const shown = () => Object.entries(status.flags).flatMap(([name, isOn]) => (isOn ? [name] : []))

beforeEach(() => {
  vi.useFakeTimers()
  status = new SyncStatus()
  end = status.listen()
})
afterEach(() => {
  end()
  vi.useRealTimers()
})

test.each<[steps: (keyof Events | number)[], icons: string[]]>([
  [['cache:saveDirty'], ['upload']],
  [['data:fetchStarted', 'cache:saveDirty'], ['upload']],
  [['cache:saveDirty', animDelay, 'cache:saveClean'], []],
  [['cache:saveDirty', 'cache:saveClean'], []],
  [['data:fetchStarted', 'cache:saveClean'], ['download']],
  [
    [
      'data:fetchStarted',
      animDelay,
      'nursedaymanager:offlineSyncFailedFetches',
      animDelay,
      'cache:saveClean',
    ],
    ['error'],
  ],
])('after %o it shows %o', (steps, icons) => {
  for (const step of steps) {
    if (typeof step === 'number') vi.advanceTimersByTime(step)
    else vent.fire(step)
  }
  vi.advanceTimersByTime(animDelay)
  expect(shown()).toEqual(icons)
})
