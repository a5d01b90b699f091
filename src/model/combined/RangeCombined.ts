import type { Instant } from '../../common/dates'
import { Model, type ChangeOptions } from '../Model'

interface TeamRange extends ChangeOptions {
  startTime: Instant
  endTime: Instant
  /** An id or "all". */
  selectedTeam?: string
}

export interface CombinedAnswer<Series extends string = string> {
  /** When the back end calculated the figures, in epoch ms. This and the numbers below may be text. */
  generatedAt: number | string
  /** A number for each series at each `timestamp`. */
  data: Record<'timestamp' | Series, number | string | null>[]
}

/** Milliseconds per day. */
export type VolumeSeries = 'planned' | 'actual' | 'unassigned' | 'cancelled' | 'absences'
/** Percentage of a day's working time. */
export type EfficiencySeries = 'planned' | 'actual'

/** Figures that the back end adds up over a time range, for one team or all. */
abstract class RangeCombined extends Model<CombinedAnswer> {
  declare options: TeamRange

  constructor(options: TeamRange) {
    super({}, options)
  }

  protected abstract kind(): string

  protected override defaults(): CombinedAnswer {
    return { generatedAt: 0, data: [] }
  }

  override url() {
    const { startTime, endTime, selectedTeam } = this.options
    return `combined/${this.kind()}/${Number(startTime)}/${Number(endTime)}/${selectedTeam || 'all'}`
  }
}

/** The duration of planned, actual, cancelled and unassigned visits, and of carers' absences, in milliseconds. */
export class VolumeRangeCombined extends RangeCombined {
  protected kind() {
    return 'volume'
  }
}

/** The percentage of their working time that carers spend with clients. */
export class WorkEfficiencyRangeCombined extends RangeCombined {
  protected kind() {
    return 'workEfficiencyRange'
  }
}
