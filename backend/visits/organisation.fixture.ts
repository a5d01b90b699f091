import { TIME_HOUR } from '../../src/common/constants'
import type { ServiceRecord } from '../../src/model/service/ServiceRecord'
import { formerFields } from '../../src/model/visit/changedFields'
import type { VisitRecord } from '../../src/model/visit/VisitRecord'
import { emptyClient } from '../clients'
import { emptyUser } from '../people'
import { serviceTable } from '../catalogueTables'
import { emptySettings } from '../resources/settings'
import type { Role } from '../roles'
import { testBackend } from '../backend.fixture'

export const elements = { note: 11, number: 12, image: 13, status: 14, medicines: 15 }

/** An instant in the organisation's summer time of 2026: `at('2026-06-02 08:00')`. */
export const at = (text: string) => Date.parse(`${text.replace(' ', 'T')}:00+01:00`)

const saved = new WeakMap<object, VisitRecord>()
let saves = 0

/** What a phone sends for a copy: its current state, and what has changed since the last save. */
export function says(copy: VisitRecord, changes: Partial<VisitRecord>) {
  const before = saved.get(copy) ?? copy
  const now = { ...before, ...changes }
  saved.set(copy, now)
  return { ...now, changes: [{ mark: `${++saves}`, before: formerFields(before, now) }] }
}

/** A small organisation in memory; `as(name)` sends requests as one of its people. */
export function testOrganisation() {
  const { backend, ask } = testBackend({}, [])
  const { organisation, people, clients, store } = backend
  organisation.save({ ...emptySettings(backend.now()), timezone: 'Europe/Dublin' })

  const join = (username: string, role: Role, more = {}) =>
    people.save({
      role,
      username,
      secret: null,
      expired: false,
      person: { ...emptyUser(), username, firstnames: username, lastname: 'Tester', certifications: [] },
      ...more,
    }).id
  const client = clients.table.insert({ ...emptyClient(), firstnames: 'Kathleen', lastname: 'Ballyvara' }).id
  const ids = {
    client,
    manager: join('manager', 'ROLE_MANAGER'),
    maeve: join('maeve', 'ROLE_CARER'),
    declan: join('declan', 'ROLE_CARER'),
    contact: join('contact', 'ROLE_CONTACT', { clients: [client] }),
    stranger: join('stranger', 'ROLE_CONTACT', { clients: [] }),
    coordinator: join('coordinator', 'ROLE_CLIENT_COORDINATOR'),
  }
  const element = (id: number, uiType: string) => ({ id, uiType })
  serviceTable(store).insert({
    id: 1,
    serviceElements: [
      element(11, 'TEXTFIELD'),
      element(12, 'NUMBER'),
      element(13, 'IMAGE'),
      element(14, 'STATUS'),
      element(15, 'MEDICINELIST'),
    ],
  } as ServiceRecord & { id: number })

  backend.authenticate = (request) => people.accounts.get(Number(request.headers.as)) ?? null

  const as = (name: Exclude<keyof typeof ids, 'client'>) => {
    const send = (method: 'GET' | 'POST' | 'PUT' | 'DELETE') => async (path: string, sent?: object) => {
      const { status, body } = await ask(method, path, sent, { as: String(ids[name]) })
      return { status, body }
    }
    return { get: send('GET'), post: send('POST'), put: send('PUT'), del: send('DELETE') }
  }

  /** Plans a visit as the office does: half an hour within a one-hour slot, with carers at its start. */
  async function plan(
    start: string,
    more: { carers?: number[]; frequency?: string; [field: string]: unknown } = {},
  ) {
    const { carers = [], frequency, ...fields } = more
    const { status, body } = await as('manager').post('api/v2/visits', {
      client_id: client,
      nurse_id: carers[0],
      additionalUsers: carers.slice(1),
      services: [1],
      recurrenceInfo: {
        slotStartTime: at(start),
        slotEndTime: at(start) + TIME_HOUR,
        duration: 30,
        recurrence: { frequency },
      },
      ...fields,
    })
    if (status !== 200) throw new Error(JSON.stringify(body))
    return body as VisitRecord & { id: number }
  }

  return { backend, ids, as, plan }
}
