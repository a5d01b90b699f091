import { compareShallow, computed, type IComputedValue } from 'mobx'
import { occurrenceOf } from './occurrenceOf'
import type { Visit } from './Visit'

/**
 * Which visits each carer has. A board draws a lane for each: after a change only the lanes that it touches are drawn anew.
 * Visits without a main carer stand under null.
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

/** Names the box of a visit on a board or calendar. */
export const getVisitKey = (visit: Visit) => occurrenceOf(visit.attributes) ?? `${visit.id}`
