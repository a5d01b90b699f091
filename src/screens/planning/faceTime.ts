import { TIME_HOUR, TIME_MINUTE } from '../../common/constants'
import { getDayAfter } from '../../common/dates'
import { calculateDistance } from '../../common/distances'
import { vl } from '../../common/vl'
import type { Visit } from '../../model/visit/Visit'

interface Span {
  start: number
  end: number
}

/** A carer without working time on that day counts as having 8 hours. */
const usualWork = 8 * TIME_HOUR

/** The part of the spans that is on the day, in milliseconds: a night is split between two days. */
function sumOnDay(spans: readonly Span[], dayStart: Date) {
  const [from, until] = [dayStart.getTime(), getDayAfter(dayStart, 1).getTime()]
  return spans.reduce(
    (all, { start, end }) => all + Math.max(Math.min(end, until) - Math.max(start, from), 0),
    0,
  )
}

function plannedSpan(visit: Visit): Span {
  const start = visit.getStartTime() ?? 0
  return { start, end: start + visit.getDuration() * TIME_MINUTE }
}

function reportedSpan(visit: Visit, carerId: number): Span {
  const [start, end] = [visit.getActualStartTime(carerId), visit.getActualEndTime(carerId)]
  return visit.getStatus(carerId) === 'OK' && start && end ? { start, end } : plannedSpan(visit)
}

const ofClients = (visits: readonly Visit[]) => visits.filter((visit) => visit.isClientVisit())

/** The planned time of a carer's client visits on the day, in milliseconds. */
export const getScheduledWork = (visits: readonly Visit[], dayStart: Date) =>
  sumOnDay(ofClients(visits).map(plannedSpan), dayStart)

/** The same, but with the reported times of visits that are done. */
const getActualWork = (visits: readonly Visit[], dayStart: Date, carerId: number) =>
  sumOnDay(
    ofClients(visits).map((visit) => reportedSpan(visit, carerId)),
    dayStart,
  )

/** The carer's working time on the day, in milliseconds. */
export const getWorkAmount = (workingSpans: readonly Span[], dayStart: Date) =>
  sumOnDay(workingSpans, dayStart) || usualWork

interface CarerDay {
  visits: readonly Visit[]
  workingSpans: readonly Span[]
  carerId: number
  dayStart: Date
  showReportedTimes: boolean
}

/** The time with clients, as a percentage of the working time. */
export function getFaceTime({ visits, workingSpans, carerId, dayStart, showReportedTimes }: CarerDay) {
  const work = showReportedTimes
    ? getActualWork(visits, dayStart, carerId)
    : getScheduledWork(visits, dayStart)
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

/** The kilometres from visit to visit, in their order. Travel from or to an unknown place counts as zero. */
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
