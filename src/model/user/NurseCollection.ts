import { vent } from '../../common/events'
import { wholeNumber } from '../../common/properties'
import type { ChangeOptions, SyncOptions } from '../Model'
import { PeopleCollection } from '../PeopleCollection'
import { Nurse } from './Nurse'
import type { CarerRecord } from './UserRecord'

declare module '../../common/events' {
  interface Events {
    'nurses:loaded': []
  }
}

/** Carers, sorted by name. */
export class NurseCollection extends PeopleCollection<Nurse> {
  protected make(values: Partial<CarerRecord>, options: ChangeOptions) {
    return new Nurse(values, options)
  }

  override url() {
    return 'nurses'
  }

  protected getDistinction(nurse: Nurse) {
    return nurse.getEmployeeId() || nurse.get('username')
  }

  /** Lists that are sorted by the carers' names need to know about new carers. */
  override async fetch(options: SyncOptions = {}) {
    await super.fetch(options)
    vent.fire('nurses:loaded')
    return this
  }

  /** The highest employee number in use, or -Infinity if there is none. @public */
  getMaxNumeralEmployeeId() {
    const numbers = this.map((nurse) => wholeNumber(String(nurse.getEmployeeId() ?? '')))
    return Math.max(...numbers.filter((number) => number !== null))
  }

  /** The carers of one team, or of "all", who are not archived. */
  getActiveCarersForTeam(team: number | string) {
    const id = Number.parseInt(String(team), 10)
    return this.filter(
      (nurse) => nurse.isEnabled() && (team === 'all' || nurse.getTeamsForNurse().includes(id)),
    )
  }
}
