import { trackPouchError } from '../common/errorReports'

export const visitFetchTimes = 'VisitFactory_lastFetchTimes'
export const workShiftFetchTimes = 'WorkshiftFactory_lastFetchTimes'

/** When each range was last loaded or polled, by its start. */
function readLastFetchTimes(key: string): Record<string, number> {
  try {
    return (JSON.parse(localStorage.getItem(key) ?? '{}') as Record<string, number> | null) ?? {}
  } catch {
    return {}
  }
}

export const getLastFetchTime = (key: string, rangeStart: number) =>
  readLastFetchTimes(key)[rangeStart] ?? null

/** If the device is full, the time isn't stored, but the range must not fail because of that. */
export function setLastFetchTime(key: string, rangeStart: number, time: number) {
  try {
    localStorage.setItem(key, JSON.stringify({ ...readLastFetchTimes(key), [rangeStart]: time }))
  } catch (error) {
    trackPouchError('setLastFetchTime', error, key)
  }
}

/** Forgets the ranges that don't start within these bounds. The end is exclusive. */
export function cleanLastFetchTimesBetweenRange(key: string, rangeStart: number, rangeEnd: number) {
  const times = Object.entries(readLastFetchTimes(key))
  const kept = times.filter(([start]) => Number(start) >= rangeStart && Number(start) < rangeEnd)
  localStorage.setItem(key, JSON.stringify(Object.fromEntries(kept)))
}

export function forgetLastFetchTimes() {
  for (const key of [visitFetchTimes, workShiftFetchTimes]) localStorage.removeItem(key)
}
