import { expect, test } from 'vitest'
import { Client } from './client/Client'
import type { Model } from './Model'
import { Settings } from './settings/Settings'
import { Nurse } from './user/Nurse'
import { Visit } from './visit/Visit'

const made: Record<string, (values: object) => Model<any>> = {
  client: (values) => new Client(values),
  carer: (values) => new Nurse(values),
  settings: (values) => new Settings(values),
  visit: (values) => new Visit(values),
}

test.each([
  ['client', 'teamsForClient', []],
  ['client', 'contacts', []],
  ['carer', 'certifications', []],
  // Null says that there is no limit.
  ['carer', 'allowedTeams', null],
  ['settings', 'formsOfService', []],
  ['visit', 'serviceValues', []],
  // Null says that the series decides.
  ['visit', 'services', null],
])('a back end that sends null: %s, %s', (kind, list, value) => {
  const record = made[kind]!({ id: 1, [list]: null })
  expect(record.get(list)).toEqual(value)
  record.set({ [list]: [] }).set({ [list]: null }, { fromBackend: true })
  expect(record.get(list)).toEqual(value)
})
