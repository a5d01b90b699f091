import type { Instant } from '../../common/dates'
import { vl } from '../../common/vl'
import type { SortKey } from '../Collection'
import type { ChangeOptions } from '../Model'
import type { Visit } from './Visit'
import { VisitList } from './VisitList'

interface TeamRange {
  startTime: Instant
  endTime: Instant
  /** If both teams are given, this one counts. */
  clientTeamId?: number
  carerTeamId?: number
}

interface VisitRangeOptions extends TeamRange, ChangeOptions {
  orderByTime?: boolean
}

/** The visits of all carers, or of one team, in a time range. */
export class VisitRangeCollection extends VisitList {
  declare options: VisitRangeOptions

  constructor(visits: ConstructorParameters<typeof VisitList>[0], options: VisitRangeOptions) {
    super(visits, options)
  }

  /** Takes over the given options for the next load. */
  setOptions(options: Partial<TeamRange>) {
    const given = Object.entries(options).filter(([, value]) => value)
    this.options = { ...this.options, ...(Object.fromEntries(given) as Partial<TeamRange>) }
    return this
  }

  override url() {
    const { startTime, endTime, clientTeamId, carerTeamId } = this.options
    const range = `${Number(startTime)}/${Number(endTime)}`
    if (clientTeamId) return `visits/rangeForClientTeam/${clientTeamId}/${range}`
    if (carerTeamId) return `visits/rangeForNurseTeam/${carerTeamId}/${range}`
    return `visits/rangeAll/${range}`
  }

  /** By time. Visits without a slot follow, sorted by their carers' names. */
  override comparator(visit: Visit): SortKey {
    if (this.options.orderByTime) return visit.getPlannedStartTime()
    const slotStart = visit.getSlotStartTime()
    if (slotStart != null) return [0, slotStart]
    const carer = vl.nurseCollection?.get(visit.getCarerId())
    return carer ? [1, carer.getFullName()] : [2, visit.id]
  }
}
