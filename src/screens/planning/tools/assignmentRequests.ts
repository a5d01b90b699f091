import { ApiUrls } from '../../../common/ApiUrls'
import { getDateEnd, getDateStart, type Instant } from '../../../common/dates'
import { Model, type ChangeOptions, type Operation, type SyncOptions } from '../../../model/Model'
import { VisitList } from '../../../model/visit/VisitList'
import type { VisitRecord } from '../../../model/visit/VisitRecord'
import type { Team } from '../TeamFilter'

interface CopyOptions extends ChangeOptions {
  /** The midnight of the planned day. */
  date: Date
  /** How many past days to look at. */
  numDays?: number
  carerIds: readonly number[]
  team: Team
}

/** Gives a day's visits to the carers who made them before. Holds the visits that were assigned. */
export class VisitCopyOptimizationCollection extends VisitList {
  declare options: CopyOptions

  constructor(options: CopyOptions) {
    super([], options)
  }

  override url() {
    const { date, numDays = 60, carerIds, team } = this.options
    const range = `${date.getTime()}/${numDays}`
    if (team === 'all') return `${ApiUrls.API_V2_COPYANDOPTIMIZE}/${range}`
    return `${ApiUrls.API_V2_COPYANDOPTIMIZE}WithCarers/${range}/${date.getTimezoneOffset()}/${carerIds.join()}?team=${team}`
  }

  override parse(answer: VisitRecord[] | { visits: VisitRecord[] }) {
    return Array.isArray(answer) ? answer : answer.visits
  }

  optimizeAndFetch(options?: SyncOptions) {
    return this.fetch(options)
  }
}

interface PreferredOptions extends ChangeOptions {
  start: Date
  /** The midnight after the last day. */
  end: Date
  team: Team
  visitPreferredCarerOnly: boolean
}

/** Gives visits to preferred carers. Holds the visits that were assigned. */
export class PreferredCarerAllocateCollection extends VisitList {
  declare options: PreferredOptions

  constructor(options: PreferredOptions) {
    super([], options)
  }

  override url() {
    const { start, end, team, visitPreferredCarerOnly } = this.options
    const range = `${start.getTime()}/${end.getTime() - 1}`
    return `${ApiUrls.API_V2_PREFERRED_CARER_ALLOCATE}/${team}/${range}?useVisitPreferredCarerOnly=${visitPreferredCarerOnly}`
  }

  allocate(options?: SyncOptions) {
    return this.fetch(options)
  }
}

interface OptimizationRecord {
  startDate: string
  endDate: string
}

/** Starts a job on the back end that assigns a day's visits. */
export class OptimizationModel extends Model<OptimizationRecord> {
  constructor(day: Instant, teams: 'all' | readonly number[]) {
    super(
      { startDate: getDateStart(day).toISOString(), endDate: getDateEnd(day).toISOString() },
      { teams: teams === 'all' ? '' : teams.join() },
    )
  }

  override url() {
    const { teams } = this.options
    return `${ApiUrls.API_V1_OPTIMIZE}/${teams ? `?team=${String(teams)}` : ''}`
  }

  protected override sync(operation: Operation, options: SyncOptions) {
    return super.sync(operation, options, { mayBeEmpty: true, isNew: false })
  }
}
