import type { InterruptionRecord } from '../../src/model/interruption/InterruptionRecord'
import type { AbsentKind } from '../absences'
import type { Backend, Call } from '../backend'
import { asText, kept, readFields } from '../fields'
import { illegal, Refusal, unknown } from '../refusal'
import { office, staff } from '../roles'
import { idFrom, instantFrom, rangeOf } from '../wire'
import { isTask } from '../visits/Visit'

const endOfTime = 8.64e15

/** Absences of clients and of carers. */
export function interruptions({ route, absences, visits, people, clients }: Backend) {
  /** Refuses an absence during assigned visits. Cancelled visits and tasks don't count, since they can't be released. */
  function checkVisits(kind: AbsentKind, id: number, { startTime, endTime }: InterruptionRecord) {
    const range = [startTime!, endTime ?? endOfTime] as const
    const own =
      kind === 'client' ? visits.storedBetween(...range, new Set([id])) : visits.ofCarer(id, ...range)
    const clashing = own.filter(
      (visit) => visit.status !== 'CANCELLED' && !isTask(visit) && visit.nurse_id !== null,
    )
    if (!clashing.length) return
    const data = visits.records(clashing).map((visit) => JSON.stringify(visit))
    throw new Refusal(400, 2002, 'Visits are assigned within this time', data)
  }

  /** A colleague may have entered the same absence this morning. */
  function checkSame(kind: AbsentKind, owner: number, { id, startTime, endTime }: InterruptionRecord) {
    const same = absences
      .of(kind, owner)
      .filter((other) => other.id !== id && other.startTime === startTime && other.endTime === endTime)
    const data = same.map((absence) => JSON.stringify(absence))
    if (data.length) throw new Refusal(400, 2011, 'The absence is there already', data)
  }

  function read<T extends InterruptionRecord>(body: unknown, stored: T, kind: AbsentKind, id: number) {
    const absence = readFields<InterruptionRecord>(body, stored, {
      description: asText,
      startTime: instantFrom,
      endTime: instantFrom,
      id: kept,
      client: kept,
      nurseId: kept,
    })
    const { startTime, endTime } = absence
    if (startTime === null || (endTime !== null && endTime <= startTime)) {
      throw illegal('The absence must end after its start')
    }
    if (startTime !== stored.startTime || endTime !== stored.endTime) checkSame(kind, id, absence)
    checkVisits(kind, id, absence)
    return { ...(absence as T), startTime }
  }

  const kinds = [
    ['client', 'clients', (id: number | null) => clients.known(id).id],
    ['nurseId', 'nurses', carerKnown],
  ] as const

  function carerKnown(id: number | null) {
    if (!people.isCarer(id)) throw unknown(2005, 'There is no such carer')
    return id!
  }

  for (const [kind, root, knownId] of kinds) {
    const path = `${root}/:owner/interruptions`
    const stored = ({ params }: Call) => {
      const absence = absences.table.get(idFrom(params.id))
      if (absence?.[kind] !== idFrom(params.owner)) throw unknown(2000, 'There is no such absence')
      return absence
    }

    route('GET', path, office, ({ params }) => absences.of(kind, knownId(idFrom(params.owner))))
    route('POST', path, office, ({ params, body }) => {
      const owner = knownId(idFrom(params.owner))
      const empty = { id: null, description: '', startTime: null, endTime: null, [kind]: owner }
      return absences.table.insert(read(body, empty, kind, owner))
    })
    route('PUT', `${path}/:id`, office, (call) => {
      const absence = stored(call)
      return absences.table.update({ ...read(call.body, absence, kind, absence[kind]!), id: absence.id })
    })
    route('DELETE', `${path}/:id`, office, (call) => absences.table.delete(stored(call).id))
  }

  for (const [path, kind] of [
    ['rangeForNurse', 'nurseId'],
    ['rangeForClient', 'client'],
  ] as const) {
    route('GET', `api/v1/interruptions/${path}/:start/:end`, staff, ({ params }) =>
      absences.between(...rangeOf(params)).filter((absence) => absence[kind] != null),
    )
  }
}
