import { compareShallow, computed, type IComputedValue } from 'mobx'
import { occurrenceOf } from './occurrenceOf'
import type { Visit } from './Visit'

/**
 * The visits of each carer. A board draws a row for each carer, and only redraws the rows that a change affects. Visits
 * without a main carer are listed under null.
 */
export class VisitsByCarer {
  readonly #lanes = new Map<number | null, IComputedValue<readonly Visit[]>>()
  readonly #all: IComputedValue<Map<number | null, Visit[]>>

  constructor(visits: () => Iterable<Visit>) {
    this.#all = computed(() => {
      const lanes = new Map<number | null, Visit[]>()
      for (const visit of visits()) {
        const carers = new Set([visit.getCarerId(), ...visit.getAdditionalUsers()])
        for (const carer of carers) lanes.set(carer, [...(lanes.get(carer) ?? []), visit])
      }
      return lanes
    })
  }

  of(carerId: number | null): readonly Visit[] {
    let lane = this.#lanes.get(carerId)
    if (!lane) {
      lane = computed(() => this.#all.get().get(carerId) ?? [], { equals: compareShallow })
      this.#lanes.set(carerId, lane)
    }
    return lane.get()
  }
}

/** Identifies the box of a visit on a board or calendar. */
export const getVisitKey = (visit: Visit) => occurrenceOf(visit.attributes) ?? `${visit.id}`
