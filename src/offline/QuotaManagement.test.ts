import { afterEach, expect, test, vi } from 'vitest'
import { pageEvents, vent } from '../common/events'
import { getFreeDiskSpace, testAndReportQuota } from './QuotaManagement'

const events = ['disk:error', 'disk:warning', 'quota:error', 'quota:warning', 'quota:level'] as const

afterEach(() => vi.unstubAllGlobals())

test.each<[kilobytes: number, share: number, told: string[]]>([
  [51_199, 0.981, ['disk:error', 'quota:error', 'quota:level']],
  [51_200, 0.98, ['disk:warning', 'quota:warning', 'quota:level']],
  [204_799, 0.9, ['disk:warning', 'quota:level']],
  [204_800, 0, ['quota:level']],
])('%i kB free and %f of the storage in use', async (free, share, expected) => {
  vi.stubGlobal('window', { velmoraShell: { freeDiskSpace: () => Promise.resolve(free) } })
  const estimate = () => Promise.resolve({ usage: share * 1000, quota: share && 1000 })
  vi.stubGlobal('navigator', { storage: { estimate } })
  const told: string[] = []
  const ends = events.map((name) => vent.on(name, () => told.push(name)))
  await getFreeDiskSpace()
  await testAndReportQuota()
  for (const end of ends) end()
  expect(told).toEqual(expected)
})

test('a write without enough space is an alarm in a browser too, which does not know the free disk space', () => {
  const told = vi.fn<() => void>()
  const end = vent.on('disk:error', told)
  pageEvents.fire('storage:quotaExceeded')
  end()
  expect(told).toHaveBeenCalledOnce()
})
