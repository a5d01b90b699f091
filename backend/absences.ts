import type { InterruptionRecord } from '../src/model/interruption/InterruptionRecord'
import type { Clients } from './clients'
import type { People } from './people'
import { PlanTable } from './planTable'
import type { Store } from './store'

export type Absence = InterruptionRecord & { id: number; startTime: number }
export type AbsentKind = 'client' | 'nurseId'

/** The absences of clients and carers, for every resource. */
export class Absences {
  readonly table: PlanTable<Absence>

  constructor(store: Store, people: People, clients: Clients) {
    this.table = new PlanTable<Absence>(store, 'absences', ({ startTime }) => startTime, {
      client: (absence) => absence.client,
      nurseId: (absence) => absence.nurseId,
      startTime: (absence) => absence.startTime,
      endTime: (absence) => absence.endTime,
    })
    people.absencesOf = (id) => this.of('nurseId', id)
    clients.absencesOf = (id) => this.of('client', id)
  }

  of = (kind: AbsentKind, id: number) => this.table.where(`${kind} = ?`, id)

  /** The absences that touch a range; some have no end yet. */
  between = (start: number, end: number) =>
    this.table.where('startTime < ? and (endTime is null or endTime > ?)', end, start)
}
