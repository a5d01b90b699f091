import { compareStructural } from 'mobx'
import type { SavedChange } from '../model/visit/changedFields'
import { visitDefaults } from '../model/visit/visitDefaults'
import type { VisitRecord } from '../model/visit/VisitRecord'
import type { WorkShiftRecord } from '../model/work/WorkRecord'
import { underWay } from './device.fixture'

export type Network =
  | 'on'
  | 'off'
  | 'slow'
  | 'lost answers'
  | 'no answers'
  | 'proxy page'
  | 'error object'
  | 'refused'
  | 'saves refused'

const documentation = ['status', 'notes', 'actualStartTime', 'actualEndTime', 'serviceValues'] as const

/** A back end as the phone sees it: visits and work shifts of one carer, behind an unreliable network. */
export class TestBackEnd {
  readonly visits = new Map<number, VisitRecord>()
  readonly shifts = new Map<number, WorkShiftRecord>()
  network: Network = 'on'
  /** Requests that a slow network holds; each arrives when its function is called. */
  held: (() => void)[] = []
  /** "GET visits/5" */
  requests: string[] = []
  /** Every save of a visit that arrived, in order. */
  saves: { id: number; notes: string | null }[] = []
  /** The changes that the last save reported. */
  changes: SavedChange[] = []
  #revision = 1000

  constructor(private readonly root = 'http://home') {}

  /** The office plans or changes a visit. */
  plan(id: number, values: Partial<VisitRecord>) {
    const known = this.visits.get(id) ?? { ...visitDefaults(), id, nurse_id: 7 }
    this.visits.set(id, { ...known, ...values, revisionTimestamp: ++this.#revision })
  }

  /** A new report of the same working time replaces the existing one. */
  report(shift: Partial<WorkShiftRecord>) {
    const isSame = ({ recurrenceInfo }: WorkShiftRecord) =>
      compareStructural(recurrenceInfo, shift.recurrenceInfo)
    const id = shift.id ?? [...this.shifts.values()].find(isSame)?.id ?? this.shifts.size + 70
    this.shifts.set(id, { ...shift, id, revisionTimestamp: ++this.#revision } as WorkShiftRecord)
    return this.shifts.get(id)
  }

  readonly fetch = async (url: string, { method, body, signal }: RequestInit): Promise<Response> => {
    const path = url.slice(this.root.length + 1).split(/[?&]_=/)[0]!
    this.requests.push(`${method} ${path}`)
    const onTheWay = () => underWay(new Promise((resolve) => setImmediate(resolve)))
    await onTheWay()
    if (this.network === 'slow') await new Promise<void>((resolve) => this.held.push(resolve))
    signal?.throwIfAborted()
    if (this.network === 'off') throw new TypeError('Failed to fetch')
    if (this.network === 'refused') return new Response('', { status: 401 })
    if (this.network === 'saves refused' && method !== 'GET') return new Response('{}', { status: 400 })
    if (this.network === 'proxy page') return new Response('<html>Sign in to the guest network</html>')
    if (this.network === 'error object') return Response.json({ error: 'maintenance' })
    const answer = await underWay(this.respond(method!, path, body as string | undefined))
    if (this.network === 'no answers') {
      return new Promise((_, reject) =>
        signal!.addEventListener('abort', () => reject(signal!.reason as Error)),
      )
    }
    if (this.network === 'lost answers') throw new TypeError('Connection lost')
    await onTheWay()
    signal?.throwIfAborted()
    return answer
  }

  protected async respond(method: string, path: string, body?: string): Promise<Response> {
    const answer = this.#answer(method, path, body)
    return answer === undefined ? new Response('{}', { status: 404 }) : Response.json(answer)
  }

  #answer(method: string, path: string, body?: string): unknown {
    const [, kind, id] = /^(\w+)\/(\d+)$/.exec(path) ?? []
    if (method !== 'GET') {
      const values = JSON.parse(body!) as VisitRecord & WorkShiftRecord
      if (path.startsWith('workshifts')) return this.report(values)
      if (kind !== 'visits') return {}
      this.saves.push({ id: Number(id), notes: values.notes })
      this.changes = (values as { changes?: SavedChange[] }).changes ?? []
      this.plan(Number(id), Object.fromEntries(documentation.map((name) => [name, values[name]])))
      return this.visits.get(Number(id))
    }
    if (kind === 'visits') return this.visits.get(Number(id))
    if (kind === 'workshifts') return this.shifts.get(Number(id))
    const [start, end] = path.match(/\d{10,}/g)?.map(Number) ?? []
    const isIn = ({ plannedStartTime: time }: { plannedStartTime: number | null }) =>
      time !== null && time >= start! && time < end!
    const carer = Number(/(?:[nN]urse|range)\/(\d+)/.exec(path)?.[1])
    const visits = [...this.visits.values()].filter(
      (visit) => isIn(visit) && [visit.nurse_id, ...(visit.additionalUsers ?? [])].includes(carer),
    )
    const shifts = [...this.shifts.values()].filter(isIn)
    if (path.startsWith('visits/rangeForNurse')) return visits
    if (path.startsWith('api/v2/ping/nurse'))
      return { pingData: visits.map(({ id, revisionTimestamp }) => ({ id, timestamp: revisionTimestamp })) }
    if (path.startsWith('workshifts/range')) return shifts
    if (path.startsWith('workshifts/ping'))
      return shifts.map(({ id, recurrenceInfo, revisionTimestamp }) => ({
        id,
        ...recurrenceInfo,
        timestamp: revisionTimestamp,
      }))
    return path === 'services' ? [] : undefined
  }
}
