import { TIME_HOUR } from '../../src/common/constants'
import type { Backend } from '../backend'
import { chance } from '../demo/Demo'
import { illegal, unknown } from '../refusal'
import { anybody } from '../roles'
import { instantFrom } from '../wire'
import { localTime } from '../zone'

/** The sensor feeds of clients, and by how much their measurements differ from the usual ones. */
const sensorFeeds = new Map([
  ['146967939', 0],
  ['146967940', 9],
])

const rates = {
  heartRate: { asleep: 58, awake: 74, scatter: 9 },
  respirationRate: { asleep: 13, awake: 17, scatter: 3 },
}

/** Stands in for external services: the measurements of sensors in homes, and a page with the client's activity. */
export function sensors({ route, organisation, now }: Backend) {
  const hourOf = (moment: number) => localTime(moment, organisation.zone).time / TIME_HOUR

  function valueAt({ feed, stream }: Record<string, string>, moment: number) {
    const rate = Object.hasOwn(rates, stream ?? '') && rates[stream as keyof typeof rates]
    const more = sensorFeeds.get(feed!)
    if (!rate || more === undefined) throw unknown(2000, 'There is no such datastream')
    const hour = hourOf(moment)
    const level = (hour < 7 || hour > 22 ? rate.asleep : rate.awake) + more
    return String(Math.round(level + rate.scatter * (chance(Math.floor(moment / 30_000), level) - 0.5)))
  }

  route('GET', 'outside/feeds/:feed/datastreams/:stream', anybody, ({ params, query }) => {
    const [start, end] = [instantFrom(query.start), Math.min(now(), instantFrom(query.end) ?? now())]
    const step = Number(query.interval || 30) * 1000
    const limit = Math.min(Number(query.limit || 1000), 1000)
    if (start === null || !(step >= 1000) || !(limit >= 1))
      throw illegal('A range and an interval are needed')
    const datapoints = []
    for (
      let moment = Math.ceil(start / step) * step;
      moment <= end && datapoints.length < limit;
      moment += step
    ) {
      datapoints.push({ at: new Date(moment).toISOString(), value: valueAt(params, moment) })
    }
    return { id: params.stream, datapoints }
  })

  /** The newest value, asked for every few seconds instead of a subscription. */
  route('GET', 'outside/feeds/:feed/datastreams/:stream/latest', anybody, ({ params }) => ({
    at: new Date(now()).toISOString(),
    current_value: valueAt(params, now()),
  }))

  /** A page to show in a frame: how much a client has moved in each hour of today. */
  route('GET', 'outside/activity', anybody, ({ reply }) => {
    void reply.type('text/html; charset=utf-8')
    const present = hourOf(now())
    const bars = Array.from({ length: 24 }, (_, hour) => {
      const movement = hour > present ? 0 : (hour > 6 && hour < 22 ? 30 : 4) + 90 * chance(hour, 3) ** 2
      return `<rect x="${hour * 30 + 4}" y="${170 - movement}" width="22" height="${movement}" fill="#1c7f94"/><text x="${hour * 30 + 15}" y="190">${hour}</text>`
    })
    const heading =
      organisation.record.country === 'FI'
        ? 'Liike kotona tänään, tunneittain'
        : 'Movement in the home today, hour by hour'
    return `<!doctype html><title>Activity</title><body style="font-family: 'Segoe UI', Roboto, 'Helvetica Neue', Arial, sans-serif"><h1 style="font-size: 1rem">${heading}</h1><svg viewBox="0 0 720 200" font-size="10" text-anchor="middle">${bars.join('')}</svg>`
  })
}
