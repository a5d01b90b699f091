import assert from 'node:assert/strict'
import { vi } from 'vitest'
import { TIME_DAY, TIME_MINUTE } from '../common/constants'
import type { ServiceValueMedicineRecord } from '../model/service/ServiceRecord'
import type { VisitRecord } from '../model/visit/VisitRecord'
import { TestBackEnd } from './backEnd.fixture'

export const day = new Date(2027, 0, 4).getTime()
/**
 * When a visit is planned. The simulated work begins in the first minutes of the day: done many hours before its time, it would
 * belong to an older plan.
 */
export const timeOf = (id: number) => day + id * TIME_MINUTE
export const medicineList = 15

/** Texts, and the times when work begins, end with the digit of their carer. */
const isBy = (carer: number) => (text: number) => text % 10 === carer
const textsIn = (notes: string | null) => (notes ?? '').split('\n').map(Number)
export const marksOf = ({ serviceValues }: Pick<VisitRecord, 'serviceValues'>) => {
  const list = serviceValues?.find(({ serviceElementId }) => serviceElementId === medicineList)
  return JSON.parse(String(list?.value || '[]')) as ServiceValueMedicineRecord[]
}

const isWork = (save: { status: string } | undefined) =>
  !!save && !['NOT_STARTED', 'CANCELLED'].includes(save.status)

type OfficeChange = { description: string } | { start: number }

/** The back end is a separate program whose types aren't compatible with those of the document store. */
interface StandIn {
  client: number
  addCarer(id: number, day: number): Promise<void>
  addVisit(id: number, carers: number[], start: number): void
  change(id: number, change: OfficeChange): Promise<void>
  give(id: number, carers: number[]): Promise<void>
  edit(id: number, change: Partial<VisitRecord> | 'delete'): Promise<number | undefined>
  visit(id: number): VisitRecord
  isDeleted(id: number): boolean
  workShifts(carer: number): (string | null)[]
  notes(): string[]
  ask(carer: number, method: string, path: string, body?: string): Promise<{ status: number; body: string }>
}

/** An organisation with its back end, and what its carers have recorded on the phone. */
export class Organisation extends TestBackEnd {
  /** The carer who is signed in on the phone, or 0 if they belong to another organisation. */
  sender = 0
  /** By visit: the typed texts with their times. */
  readonly typed = new Map<number, { text: number; at: number }[]>()
  /** By visit: what must never be lost, because its carers were told that it is saved. */
  readonly saved = new Map<number, { text: number; status: string }[]>()
  /** By visit: the carers who have helped there and were told that this is saved. */
  readonly helpers = new Map<number, Set<number>>()
  readonly pinned: string[] = []
  /** By carer: the last report of the day's work shift. */
  readonly reported = new Map<number, string>()
  readonly visitIds: number[] = []
  readonly #standIn: StandIn
  readonly #carers: number[]
  #count = 0
  /** What the office has added below the carers' notes. */
  readonly #added: { id: number; notes: string }[] = []
  /** Visits for which the office has decided whether they take place. */
  readonly #decided = new Set<number>()
  readonly #arrived: { id: number; text: number }[] = []

  private constructor(root: string, standIn: StandIn, carers: number[]) {
    super(root)
    this.#standIn = standIn
    this.#carers = carers
    for (const group of this.groups) this.planFor(group)
  }

  static async open(root: string, carers: number[]) {
    const fixture = await vi.importActual<{ phoneOrganisation(): Promise<StandIn> }>(
      '../../backend/phone.fixture',
    )
    const standIn = await fixture.phoneOrganisation()
    for (const carer of carers) await standIn.addCarer(carer, day)
    return new Organisation(root, standIn, carers)
  }

  get client() {
    return this.#standIn.client
  }

  /** The visits to which the office has assigned a carer. */
  visitsFor(carer: number) {
    return this.visitIds.filter((id) => {
      const { nurse_id, additionalUsers } = this.#standIn.visit(id)
      return [nurse_id, ...additionalUsers].includes(carer)
    })
  }

  /** The office changes a visit. */
  change(id: number, change: OfficeChange) {
    return this.#standIn.change(id, change)
  }

  /** A carer takes a colleague's visit. */
  async take(carer: number, id: number) {
    const { nurse_id, additionalUsers } = this.#standIn.visit(id)
    const carerId = additionalUsers[0] ?? nurse_id
    const taken = JSON.stringify({ visitId: id, carerId })
    await this.#standIn.ask(carer, 'POST', 'api/v2/visits/assignToSelf', taken)
  }

  /** A colleague edits a visit, and the editor stays open for a while. */
  async edit(pick: <T>(list: readonly T[]) => T) {
    const status = pick(['CANCELLED', 'NOT_STARTED', 'OK', null, null, null, null, null, null] as const)
    const notes = `Office ${++this.#count}`
    const others = ['delete', { description: 'Ring first' }, { notes }, { notes }] as const
    const change = status ? { status } : pick(others)
    const id = await this.#standIn.edit(pick(this.visitIds), change)
    // The office doesn't overwrite a carer who was faster.
    if (id && this.#standIn.visit(id).notes?.includes(notes)) this.#added.push({ id, notes })
    if (id && status) this.#decided.add(id)
  }

  /** The possible carers of a visit: none, one or two. */
  get groups() {
    const [one, other] = this.#carers
    return other ? [[], [one!], [other], [one!, other], [other, one!]] : [[], [one!]]
  }

  planFor(carers: number[]) {
    const id = this.visitIds.length + 10
    this.visitIds.push(id)
    this.#standIn.addVisit(id, carers, timeOf(id))
  }

  /** The office gives a visit to other carers, usually one that hasn't begun, and plans more when these run out. */
  async staff(pick: <T>(list: readonly T[]) => T) {
    const carers = pick(this.groups)
    const waiting = this.visitIds.filter((id) => this.#standIn.visit(id).status === 'NOT_STARTED')
    if (waiting.length < 5) this.planFor(carers)
    else await this.#standIn.give(pick([...waiting, ...this.visitIds]), carers)
  }

  protected override async respond(method: string, path: string, body?: string) {
    const answer = await this.#standIn.ask(this.sender, method, path, body)
    const [, id] = /^visits\/(\d+)$/.exec(path) ?? []
    if (method === 'PUT' && id && answer.status === 200) {
      const { notes, nurse_id } = JSON.parse(body!) as VisitRecord
      this.#arrived.push({ id: Number(id), text: this.lastOf(notes, nurse_id!) })
    }
    if (method === 'PUT' && path.startsWith('api/v1/additionalNurseActivity/')) {
      const { visitId, nurseId } = JSON.parse(body!) as { visitId: number; nurseId: number }
      // Such help belongs to an earlier plan: the back end sets it aside and tells the office.
      if (this.#isToCome(this.#standIn.visit(visitId))) this.helpers.get(visitId)?.delete(nurseId)
    }
    return new Response(answer.body, { status: answer.status })
  }

  /** Whether the office has moved the visit to a later day. Without carers, it has only its slot. */
  #isToCome({ actualStartTime, plannedStartTime, recurrenceInfo }: VisitRecord) {
    return !actualStartTime && (plannedStartTime ?? recurrenceInfo.slotStartTime!) >= day + TIME_DAY
  }

  /** A carer's newest text, in notes where each carer has a line. */
  lastOf(notes: string | null, carer: number) {
    return Math.max(0, ...textsIn(notes).filter(isBy(carer)))
  }

  /** The oldest text of a carer that a visit may show, wherever it is shown. */
  owed(id: number, carer: number) {
    const last = (texts: { text: number }[] = []) =>
      texts.findLast(({ text }) => isBy(carer)(text))?.text ?? 0
    return Math.max(last(this.saved.get(id)), last(this.typed.get(id)))
  }

  /** Fails unless everything has arrived: the last state of each visit, nothing older after it, and each note once. */
  check() {
    for (const id of this.visitIds) {
      const visit = this.#standIn.visit(id)
      this.#checkWho(visit)
      for (const carer of this.#carers) {
        const owed = this.owed(id, carer)
        const last = this.lastOf(visit.notes, carer)
        assert(last >= owed, `The back end has older notes of visit ${id} than ${owed}: ${visit.notes}`)
        // Each text replaces the previous one.
        assert(
          textsIn(visit.notes).filter(isBy(carer)).length < 2,
          `Visit ${id} has old notes: ${visit.notes}`,
        )
        const marks = marksOf(visit).filter(({ nurseId }) => nurseId === carer)
        const isMarked = marks.length === (last ? 1 : 0) && marks.every(({ name }) => Number(name) === last)
        assert(
          isMarked,
          `Carer ${carer}'s dose on visit ${id} is not ${last}: ${JSON.stringify(marksOf(visit))}`,
        )
        const arrived = this.#arrived.filter((save) => save.id === id && isBy(carer)(save.text))
        const isInOrder = arrived.every(({ text }, place) => !place || text >= arrived[place - 1]!.text)
        assert(isInOrder, `An older save of visit ${id} came after a newer one: ${JSON.stringify(arrived)}`)
      }
      const saved = this.saved.get(id)?.at(-1)
      const isGone = isWork(saved) && !this.#decided.has(id) && this.#standIn.isDeleted(id)
      assert(!isGone, `Visit ${id} has taken place and is deleted`)
      const isMain = visit.nurse_id !== null && isBy(visit.nurse_id)(saved?.text ?? 0)
      const isOwn = isMain && !this.helpers.get(id)?.has(visit.nurse_id!) && !this.#decided.has(id)
      // A cancellation may have arrived when somebody else had the visit.
      if (String(saved?.text) === visit.notes && isOwn && saved!.status !== 'CANCELLED')
        assert.equal(visit.status, saved!.status, `The back end has another status of visit ${id}`)
    }
    for (const { id, notes } of this.#added) {
      const isThere = this.#standIn.visit(id).notes?.split('\n').includes(notes)
      assert(isThere, `Visit ${id} lacks "${notes}"`)
    }
    for (const [carer, last] of this.reported)
      assert.deepEqual(this.#standIn.workShifts(carer), [last], `Carer ${carer}'s work shift differs`)
    assert.deepEqual(this.#standIn.notes().toSorted(), this.pinned.toSorted(), 'Pinned notes differ')
  }

  /** Checks that nobody is credited with work that they didn't do, and that all help is credited. */
  #checkWho({ id, nurse_id, actualStartTime, additionalNurseActivities }: VisitRecord) {
    const parts = additionalNurseActivities.filter(({ isDeleted }) => !isDeleted)
    const credited = [[nurse_id, actualStartTime], ...parts.map((part) => [part.nurseId, part.startTime])]
    const told = `Visit ${id}: ${credited.map(([carer, start]) => `${carer} since ${start && start - day}`).join()}`
    for (const [carer, start] of credited) assert(!start || isBy(carer!)(start - day), `${told} is wrong`)
    const saved = this.saved.get(id!) ?? []
    const arrived = this.#arrived.filter((save) => save.id === id)
    // Of two carers who began the same visit, only the first one may be credited.
    const authors = [...new Set([...saved, ...arrived].map(({ text }) => text % 10).filter(Boolean))]
    if (authors.length && isWork(saved.at(-1)) && !this.#decided.has(id!))
      assert(
        credited.some(([carer, start]) => authors.includes(carer!) && start),
        `${told} lacks the work of ${authors.join(' or ')}`,
      )
    // A visit that the office has cancelled and replanned keeps nobody's hours.
    for (const helper of this.#decided.has(id!) ? [] : (this.helpers.get(id!) ?? []))
      assert(
        credited.some(([carer, start]) => carer === helper && start),
        `${told} lacks the help of ${helper}`,
      )
  }
}
