import { expect, test, vi } from 'vitest'
import { Client } from './client/Client'
import { OstovoimaSisaltoCollection } from './client/Ostovoima'
import { VolumeRangeCombined } from './combined/RangeCombined'
import { MedicineCollection } from './medicine/Medicine'
import type { Model } from './Model'
import { Settings } from './settings/Settings'
import { Nurse } from './user/Nurse'
import { Visit } from './visit/Visit'
import { VisitCollection } from './visit/VisitCollection'

const made: Record<string, (values: object) => Model<any>> = {
  client: (values) => new Client(values),
  carer: (values) => new Nurse(values),
  settings: (values) => new Settings(values),
  visit: (values) => new Visit(values),
  'hours on Home': (values) =>
    new VolumeRangeCombined({ startTime: 0, endTime: 0 }).set(values, { fromBackend: true }),
}

test.each([
  ['client', 'teamsForClient', []],
  ['client', 'contacts', []],
  ['carer', 'certifications', []],
  // Null means that there is no limit.
  ['carer', 'allowedTeams', null],
  ['settings', 'formsOfService', []],
  ['visit', 'serviceValues', []],
  ['hours on Home', 'data', []],
  // Null means that the series decides.
  ['visit', 'services', null],
])('reads null from the back end: %s, %s', (kind, list, value) => {
  const record = made[kind]!({ id: 1, [list]: null })
  expect(record.get(list)).toEqual(value)
  record.set({ [list]: [] }).set({ [list]: null }, { fromBackend: true })
  expect(record.get(list)).toEqual(value)
})

test.each(['client', 'carer'])('reads the birthday of a %s that the back end sends as text', (kind) => {
  const record = made[kind]!({ id: 1, dateOfBirth: '-631152000000' })
  expect(record.get('dateOfBirth')).toBe(-631152000000)
  record.set({ dateOfBirth: '86400000' }, { fromBackend: true })
  expect(record.get('dateOfBirth')).toBe(86400000)
  // Forms set the date as it was typed.
  expect(record.set({ dateOfBirth: '1950-03-05' }).get('dateOfBirth')).toBe('1950-03-05')
})

test('deleting a record that a colleague has already deleted removes it from the list, but a 404 from a proxy doesn’t', async () => {
  const list = new MedicineCollection({ clientId: 1 })
  list.add({ id: 1 })
  const answerWith = (body: string) =>
    vi.stubGlobal('fetch', async () => new Response(body, { status: 404, statusText: 'Not Found' }))
  answerWith('<h1>nginx</h1>')
  await expect(list.at(0)!.destroy({ wait: true })).rejects.toThrow('404')
  expect(list.length).toBe(1)
  answerWith('{"errors":{"2000":"There is no such medicine"}}')
  await list.at(0)!.destroy({ wait: true })
  expect(list.length).toBe(0)
})

test('a deletion that the back end answers without a body removes the record from its list', async () => {
  vi.stubGlobal('fetch', async () => new Response(''))
  const medicines = new MedicineCollection({ clientId: 1 })
  medicines.add({ id: 1 })
  await medicines.at(0)!.destroy({ wait: true })
  const visits = new VisitCollection([{ id: 2 }])
  await visits.at(0)!.destroyV2({ wait: true })
  expect([medicines.length, visits.length]).toEqual([0, 0])
})

test('shows no service vouchers when a back end sends null for none', async () => {
  vi.stubGlobal('fetch', async () => new Response('{"ostovoimas":null}'))
  expect(await new OstovoimaSisaltoCollection({ clientId: 1 }).fetch()).toHaveLength(0)
})
