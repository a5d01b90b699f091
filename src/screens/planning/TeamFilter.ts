import { vl } from '../../common/vl'
import type { Visit } from '../../model/visit/Visit'

export type Team = 'all' | number

/** Decides what belongs to the chosen teams: the visits of their clients, of their carers, and of carers who help them out. */
export class TeamFilter {
  /** Carers of any team who visit the teams' clients on these days. */
  readonly #helpers = new Set<number>()
  readonly #added: ReadonlySet<number>

  constructor(
    readonly teams: 'all' | readonly number[],
    addedCarers: readonly number[],
    allVisits: readonly Visit[],
  ) {
    this.#added = new Set(addedCarers)
    if (teams === 'all') return
    for (const visit of allVisits) {
      if (this.hasClient(visit)) for (const id of carersOf(visit)) this.#helpers.add(id)
    }
  }

  hasVisit(visit: Visit) {
    return (
      this.teams === 'all' ||
      this.hasClient(visit) ||
      carersOf(visit).some((id) => this.#hasCarerOrHelper(id))
    )
  }

  /** Whether the carer belongs to the chosen teams. */
  hasCarer(id: number) {
    return this.#has(vl.nurseCollection?.get(id)?.getTeamsForNurse())
  }

  #hasCarerOrHelper(id: number) {
    return (
      this.#added.has(id) || (!!vl.nurseCollection?.get(id) && (this.hasCarer(id) || this.#helpers.has(id)))
    )
  }

  /** Whether the visit's client belongs to the chosen teams. */
  hasClient(visit: Visit) {
    return this.#has(vl.clientCollection?.get(visit.getClientId())?.getTeamsForClient())
  }

  #has(teams: readonly number[] | null | undefined) {
    return this.teams === 'all' || (teams ?? []).some((id) => this.teams.includes(id as never))
  }
}

export function carersOf(visit: Visit): number[] {
  const main = visit.getCarerId()
  return main == null ? [] : [main, ...visit.getAdditionalUsers()]
}
