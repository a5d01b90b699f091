import type { Instant } from '../../common/dates'
import type { ChangeOptions } from '../Model'
import type { Visit } from './Visit'
import { VisitList } from './VisitList'

interface CarerRange {
  nurseId?: number
  startTime?: Instant
  endTime?: Instant
}

interface VisitNurseOptions extends CarerRange, ChangeOptions {
  /** The latest visit first. */
  reverseSortDirection?: boolean
}

/** One carer's visits in a time range. */
export class VisitNurseCollection extends VisitList {
  declare options: VisitNurseOptions

  /** Takes over the given options for the next load. */
  setOptions({ nurseId, startTime, endTime }: CarerRange) {
    const held = this.options
    this.options = {
      ...held,
      nurseId: nurseId || held.nurseId,
      startTime: startTime || held.startTime,
      endTime: endTime || held.endTime,
    }
    return this
  }

  override url() {
    const { nurseId, startTime, endTime } = this.options
    if (!nurseId || !startTime || !endTime) throw new Error('A carer and a time range are needed')
    return `visits/rangeForNurse/${nurseId}/${Number(startTime)}/${Number(endTime)}`
  }

  override comparator(visit: Visit) {
    const start = visit.getPlannedStartTime()
    return this.options.reverseSortDirection ? -(start ?? 0) : start
  }
}
