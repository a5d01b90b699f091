import { startTimer, stopTimer } from './clock'
import type { Instant } from './dates'
import { request } from './http'

export const sensorStreams = ['heartRate', 'respirationRate'] as const
export type SensorStream = (typeof sensorStreams)[number]

export interface SensorValue {
  time: number
  value: number
}

interface HistoryOptions {
  start: Instant
  end: Instant
  /** The seconds between two values. */
  interval: number
  /** Starts with the last value before `start`. */
  findPrevious?: boolean
}

const limit = 1000
const pollEvery = 5000

const addressOf = (feed: string, stream: SensorStream) =>
  `${import.meta.env.VITE_SENSOR_DATA || 'outside/feeds'}/${encodeURIComponent(feed)}/datastreams/${stream}`

const key = import.meta.env.VITE_SENSOR_DATA_KEY
const options = { credentials: 'none', headers: key ? { 'X-ApiKey': key } : undefined } as const

/** What a sensor in a client's home has measured. Without VITE_SENSOR_DATA, the back end's own service is used. */
export async function readSensorHistory(
  feed: string,
  stream: SensorStream,
  { start, end, interval, findPrevious = false }: HistoryOptions,
): Promise<SensorValue[]> {
  const query = new URLSearchParams({
    start: new Date(start).toISOString(),
    end: new Date(end).toISOString(),
    limit: String(limit),
    interval_type: 'discrete',
    interval: String(interval),
    ...(findPrevious && { find_previous: 'true' }),
  })
  const { data } = await request<{ datapoints?: { at: string; value: string }[] }>(
    `${addressOf(feed, stream)}?${query}`,
    options,
  )
  return (data.datapoints ?? []).map(({ at, value }) => ({ time: Date.parse(at), value: Number(value) }))
}

/** Calls `tell` with each new value, until the returned function is called. */
export function followSensor(feed: string, stream: SensorStream, tell: (value: SensorValue) => void) {
  const ending = new AbortController()
  let last = 0
  let timer: unknown
  async function ask() {
    try {
      const { data } = await request<{ at: string; current_value: string }>(
        `${addressOf(feed, stream)}/latest`,
        { ...options, signal: ending.signal },
      )
      const time = Date.parse(data.at)
      if (!ending.signal.aborted && time > last)
        tell({ time: (last = time), value: Number(data.current_value) })
    } catch {
      // The next value will do.
    }
    if (!ending.signal.aborted) timer = startTimer(() => void ask(), pollEvery)
  }
  timer = startTimer(() => void ask(), pollEvery)
  return () => {
    ending.abort()
    stopTimer(timer)
  }
}
