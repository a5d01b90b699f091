import { TIME_HOUR, TIME_MINUTE } from '../../common/constants'
import { getDayAfter } from '../../common/dates'
import { calculateDistance } from '../../common/distances'
import { vl } from '../../common/vl'
import type { Visit } from '../../model/visit/Visit'

interface Span {
  start: number
  end: number
}

/** Who has no working time on the day is reckoned with 8 hours. */
const usualWork = 8 * TIME_HOUR

/** The planned time of a carer's client visits, in milliseconds. */
export const getScheduledWork = (visits: readonly Visit[]) =>
  sumOf(visits, (visit) => visit.getDuration() * TIME_MINUTE)

/** The same with the reported time of the visits that are done. */
export const getActualWork = (visits: readonly Visit[], carerId: number) =>
  sumOf(visits, (visit) => {
    const [start, end] = [visit.getActualStartTime(carerId), visit.getActualEndTime(carerId)]
    const isReported = visit.getStatus(carerId) === 'OK' && start && end
    return isReported ? end - start : visit.getDuration() * TIME_MINUTE
  })

const sumOf = (visits: readonly Visit[], measure: (visit: Visit) => number) =>
  visits.reduce((sum, visit) => sum + (visit.isTaskTypeVisit() ? measure(visit) : 0), 0)

/** The carer's working time on the day, in milliseconds. */
export function getWorkAmount(workingSpans: readonly Span[], dayStart: Date) {
  const [from, until] = [dayStart.getTime(), getDayAfter(dayStart, 1).getTime()]
  const sum = workingSpans.reduce(
    (all, { start, end }) => all + Math.max(Math.min(end, until) - Math.max(start, from), 0),
    0,
  )
  return sum || usualWork
}

interface CarerDay {
  visits: readonly Visit[]
  workingSpans: readonly Span[]
  carerId: number
  dayStart: Date
  showReportedTimes: boolean
}

/** The time with clients, in per cent of the working time. */
export function getFaceTime({ visits, workingSpans, carerId, dayStart, showReportedTimes }: CarerDay) {
  const work = showReportedTimes ? getActualWork(visits, carerId) : getScheduledWork(visits)
  return Math.round((work / getWorkAmount(workingSpans, dayStart)) * 100)
}

/** Red up to 40 %, green from 70 % on. */
export function getScaledValue(percentage: number) {
  if (percentage === 0) return 'rgba(0, 0, 0, 0.2)'
  const above = Math.min(Math.max(percentage - 40, 0), 30)
  return `rgba(${Math.trunc(255 - (above * 255) / 30)}, ${Math.trunc((above * 200) / 30)}, 0, 1)`
}

function placeOf(visit: Visit) {
  const { lat, lng } = visit.getLocation()
  return lat && lng ? { lat, lng } : null
}

/** Kilometres from visit to visit, in their order. Ways from or to an unknown place count nothing. */
export function getTravelDistance(visits: readonly Visit[]) {
  const places = visits.map(placeOf)
  return places.reduce((sum, to, index) => {
    const from = places[index - 1]
    return from && to ? sum + calculateDistance(from.lat, from.lng, to.lat, to.lng) : sum
  }, 0)
}

/** The visits whose client's address isn't on the map. */
export const getVisitsWithBadLocation = (visits: readonly Visit[]) =>
  visits.filter((visit) => {
    const client = vl.clientCollection?.get(visit.getClientId())
    return client && !(client.get('clientAddress')?.latitude && client.get('clientAddress')?.longitude)
  })
