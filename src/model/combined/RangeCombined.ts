import type { Instant } from '../../common/dates'
import { Model, type ChangeOptions } from '../Model'

interface TeamRange extends ChangeOptions {
  startTime: Instant
  endTime: Instant
  /** An id or "all". */
  selectedTeam?: string
}

export interface CombinedAnswer<Series extends string = string> {
  /** When the back end worked the figures out, epoch ms; here and below it may be a text. */
  generatedAt: number | string
  /** A number for each series at each `timestamp`. */
  data: Record<'timestamp' | Series, number | string | null>[]
}

/** Milliseconds of a day. */
export type VolumeSeries = 'planned' | 'actual' | 'unassigned' | 'cancelled' | 'absences'
/** Per cent of a day's working time. */
export type EfficiencySeries = 'planned' | 'actual'

/** Figures that the back end adds up over a time range, for one team or all. */
abstract class RangeCombined extends Model<CombinedAnswer> {
  declare options: TeamRange

  constructor(options: TeamRange) {
    super({}, options)
  }

  protected abstract kind(): string

  override url() {
    const { startTime, endTime, selectedTeam } = this.options
    return `combined/${this.kind()}/${Number(startTime)}/${Number(endTime)}/${selectedTeam || 'all'}`
  }
}

/** How long visits were planned, made, cancelled and without a carer, and carers absent: milliseconds. */
export class VolumeRangeCombined extends RangeCombined {
  protected kind() {
    return 'volume'
  }
}

/** How much of the working time carers spend with clients: per cent. */
export class WorkEfficiencyRangeCombined extends RangeCombined {
  protected kind() {
    return 'workEfficiencyRange'
  }
}
