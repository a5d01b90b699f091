import assert from 'node:assert/strict'
import { vi } from 'vitest'
import type { VisitRecord } from '../model/visit/VisitRecord'
import { TestBackEnd } from './backEnd.fixture'

export const day = new Date(2027, 0, 4).getTime()
export const visitsOf = (carer: number) => [1, 2, 3].map((number) => carer * 10 + number)

/** The back end is a program of its own, whose types don't go together with those of the document store. */
interface StandIn {
  client: number
  addCarer(id: number): void
  addVisit(id: number, carer: number, start: number): void
  change(id: number, values: Partial<VisitRecord>): void
  visit(id: number): VisitRecord
  notes(): string[]
  ask(carer: number, method: string, path: string, body?: string): Promise<{ status: number; body: string }>
}

/** An organisation with its back end, and what its carers have recorded on the phone. */
export class Organisation extends TestBackEnd {
  /** Who is signed in on the phone; 0 when that is another organisation's carer. */
  sender = 0
  /** By visit: what was typed, with when. */
  readonly typed = new Map<number, { text: number; at: number }[]>()
  /** By visit: what must never be lost, as the carer was told that it is saved. */
  readonly saved = new Map<number, { text: number; status: string }>()
  readonly pinned: string[] = []
  readonly #standIn: StandIn
  readonly #carers: number[]

  private constructor(root: string, standIn: StandIn, carers: number[]) {
    super(root)
    this.#standIn = standIn
    this.#carers = carers
    for (const carer of carers) {
      standIn.addCarer(carer)
      for (const id of visitsOf(carer)) standIn.addVisit(id, carer, day + id * 600_000)
    }
  }

  static async open(root: string, carers: number[]) {
    const fixture = await vi.importActual<{ phoneOrganisation(): Promise<StandIn> }>(
      '../../backend/phone.fixture',
    )
    return new Organisation(root, await fixture.phoneOrganisation(), carers)
  }

  get client() {
    return this.#standIn.client
  }

  /** The office changes a visit. */
  change(id: number, values: Partial<VisitRecord>) {
    this.#standIn.change(id, values)
  }

  protected override async respond(method: string, path: string, body?: string) {
    const answer = await this.#standIn.ask(this.sender, method, path, body)
    const [, id] = /^visits\/(\d+)$/.exec(path) ?? []
    if (method === 'PUT' && id && answer.status === 200)
      this.saves.push({ id: Number(id), notes: (JSON.parse(body!) as VisitRecord).notes })
    return new Response(answer.body, { status: answer.status })
  }

  /** The text that a visit must have at least, wherever it is shown. */
  owed(id: number) {
    return Math.max(this.saved.get(id)?.text ?? 0, this.typed.get(id)?.at(-1)?.text ?? 0)
  }

  /** Fails unless everything is here: the last state of each visit, nothing older after it, each note once. */
  check() {
    for (const id of this.#carers.flatMap(visitsOf)) {
      const { notes, status } = this.#standIn.visit(id)
      const owed = this.owed(id)
      assert(Number(notes) >= owed, `The back end has older notes of visit ${id} than ${owed}: ${notes}`)
      const last = this.saved.get(id)
      if (last?.text === Number(notes))
        assert.equal(status, last.status, `The back end has another status of visit ${id}`)
      const arrived = this.saves.filter((save) => save.id === id).map((save) => Number(save.notes))
      const isInOrder = arrived.every((text, place) => !place || text >= arrived[place - 1]!)
      assert(isInOrder, `An older save of visit ${id} came after a newer one: ${arrived.join()}`)
    }
    assert.deepEqual(this.#standIn.notes().toSorted(), this.pinned.toSorted(), 'Pinned notes differ')
  }
}
