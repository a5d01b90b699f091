import type { Instant } from '../../common/dates'
import { Collection } from '../../model/Collection'
import { Interruption } from '../../model/interruption/Interruption'
import type { InterruptionRecord } from '../../model/interruption/InterruptionRecord'
import type { ChangeOptions } from '../../model/Model'

interface AbsenceRange extends ChangeOptions {
  /** Whose absences these are: the carers' or the clients'. */
  mode: 'nurse' | 'client'
  startTime: Instant
  endTime: Instant
}

/** The absences of all carers, or of all clients, that touch a time range; the earliest first. */
export class InterruptionRangeCollection extends Collection<Interruption> {
  declare options: AbsenceRange

  constructor(absences: Partial<InterruptionRecord>[], options: AbsenceRange) {
    super(absences, options)
  }

  protected make(values: Partial<InterruptionRecord>) {
    const { client: clientId, nurseId } = values
    return new Interruption(values, { clientId, nurseId })
  }

  override url() {
    const { mode, startTime, endTime } = this.options
    const kind = mode === 'nurse' ? 'rangeForNurse' : 'rangeForClient'
    return `api/v1/interruptions/${kind}/${Number(startTime)}/${Number(endTime)}`
  }

  override comparator(absence: Interruption) {
    return absence.getStartTime()
  }
}
