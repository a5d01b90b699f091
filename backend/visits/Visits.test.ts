import { expect, it, vi } from 'vitest'
import { at, testOrganisation } from './organisation.fixture'

const week = `${at('2026-06-15 00:00')}/${at('2026-06-22 00:00')}`

it.each([
  ["a phone's poll", 'maeve', `api/v2/ping/nurse/3/${week}`],
  ["a board's poll", 'manager', `api/v2/ping/manager/${week}`],
  ['the board', 'manager', `api/v3/workDataRange/${week}`],
  ["a client's calendar", 'manager', `api/v2/visits/client/1/${week}`],
  ["a carer's diary", 'manager', `visits/rangeForNurse/3/${week}?page=0`],
  ["a client's diary", 'manager', `messages/range/1/${week}`],
  ['the notifications', 'manager', 'api/v2/notifications'],
  ['the list of clients', 'manager', 'clients'],
] as const)(
  '%s reads what it needs, not the visits and messages of all years',
  async (_what, person, path) => {
    const { backend, as, plan } = testOrganisation()
    await plan('2026-06-17 10:00')
    const { store } = backend
    const reading = vi.spyOn(store, 'all')
    expect((await as(person).get(path)).status).toBe(200)
    const asked = reading.mock.calls.filter(([sql]) => sql.startsWith('select'))
    reading.mockRestore()
    const steps = asked.flatMap(([sql, values]) => store.all(`explain query plan ${sql}`, values))
    const readsAll =
      /(SCAN|SEARCH) (visits|messages|accounts|notifications)( USING INDEX \w+ \((deletedAt=\?|role=\?|startsAt<\?|timestamp.*)\))?$/
    expect(steps.map(({ detail }) => String(detail)).filter((detail) => readsAll.test(detail))).toEqual([])
  },
)
