import { isDeepStrictEqual } from 'node:util'
import type { Person } from '../session'
import type { Store, Table } from '../store'
import type { StoredVisit } from './Visit'
import type { Visits } from './Visits'
import type { Body } from '../wire'

/** A carer's latest plan, as it was sent. */
interface Draft {
  /** The carer's id. */
  id: number
  sent: Body
  visitId: number
  revision: number
  newClientId: number | null
}

/** Recognises a carer's plan when it is sent again because the answer was lost. It may have changed in between. */
export class CarerDrafts {
  readonly #table: Table<Draft>
  readonly #visits: Visits

  constructor(store: Store, visits: Visits) {
    this.#table = store.table('carer_drafts')
    this.#visits = visits
  }

  /** The carer's earlier plan with the same `draftedAt`. */
  find({ draftedAt }: Body, { id }: Person) {
    const draft = draftedAt == null ? undefined : this.#table.get(id)
    return draft?.sent.draftedAt === draftedAt ? draft : undefined
  }

  /** A changed plan replaces the earlier one, unless somebody has changed that visit since. */
  plan(sent: Body, person: Person, create: () => StoredVisit, newClientId?: number): StoredVisit {
    if (sent.draftedAt == null) return create()
    const draft = this.find(sent, person)
    const earlier = this.#visits.get(draft?.visitId)
    if (earlier && isDeepStrictEqual(draft!.sent, sent)) return earlier
    if (earlier && earlier.revisionTimestamp === draft!.revision) this.#visits.hide(earlier)
    const { id: visitId, revisionTimestamp: revision } = create()
    const next = {
      id: person.id,
      sent,
      visitId,
      revision,
      newClientId: newClientId ?? draft?.newClientId ?? null,
    }
    if (this.#table.get(person.id)) this.#table.update(next)
    else this.#table.insert(next)
    return this.#visits.known(visitId)
  }
}
