import { getTravelTimeMin } from '../../common/distances'
import { vl } from '../../common/vl'
import type { Visit } from '../../model/visit/Visit'

interface Box {
  visit: Visit
  /** Hours on the time axis. */
  start: number
  length: number
}

export interface TravelBar {
  /** The neighbouring visit whose box the bar touches. */
  visit: Visit
  /** The side of that box on which the bar is, towards the visit in question. */
  side: 'before' | 'after'
  km: number
  /** How long the journey takes, at most one hour. */
  hours: number
  /** The hours between the two visits. */
  gap: number
}

const gapBetween = (earlier: Box, later: Box) => later.start - earlier.start - earlier.length

const centreOf = ({ start, length }: Pick<Box, 'start' | 'length'>) => start + length / 2

/** The travel from the visit before and to the visit after, if this visit were at that place. */
export function getTravelBars(box: Box, lane: readonly Box[]): TravelBar[] {
  if (!box.visit.hasLocation()) return []
  const centre = centreOf(box)
  const others = lane
    .filter(({ visit, start }) => visit !== box.visit && start !== box.start)
    .sort((a, b) => centreOf(a) - centreOf(b))
  const before = others.findLast((other) => centreOf(other) < centre)
  const after = others.find((other) => centreOf(other) >= centre)
  return [
    before && barOf(box.visit, before.visit, 'after', gapBetween(before, box)),
    after && barOf(box.visit, after.visit, 'before', gapBetween(box, after)),
  ]
    .filter((bar) => bar !== undefined)
    .filter(({ hours }) => hours > 0)
}

function barOf(visit: Visit, neighbour: Visit, side: TravelBar['side'], gap: number): TravelBar | undefined {
  if (!neighbour.hasLocation()) return undefined
  const km = visit.calculateDistanceBetween(neighbour)
  const carer = vl.nurseCollection?.get(neighbour.getCarerId())
  return { visit: neighbour, side, km, hours: getTravelTimeMin(km, 0, 60, carer) / 60, gap }
}
