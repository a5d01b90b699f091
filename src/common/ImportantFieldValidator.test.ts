import { afterEach, expect, test } from 'vitest'
import { ImportantFieldValidator } from './ImportantFieldValidator'
import { vl } from './vl'

const organisation = (value?: string) =>
  Object.assign(vl, { settings: () => ({ get: () => (value ? [{ name: 'important', value }] : []) }) })
afterEach(() => organisation())

const here = { latitude: 53.3, longitude: -6.2 }

test('says that an address could not be found only if there is one', () => {
  const messageOf = (addressRoad: string) => {
    const record = { get: () => ({ addressRoad, latitude: 0, longitude: 0 }) }
    return ImportantFieldValidator.validate(record, 'important').invalidFields.geocodes?.message
  }
  expect([messageOf(''), messageOf('5 Weaver Row')]).toEqual([undefined, expect.stringMatching(/^Location/)])
})

test.each<[string, string | undefined, Record<string, unknown>, string[], string[]]>([
  ['nothing is important', undefined, { clientAddress: here }, ['geocodes'], []],
  ['no place on the map', undefined, { clientAddress: { latitude: 0, longitude: 0 } }, [], ['geocodes']],
  [
    'a carer has no place',
    '{"a":["email","hours"],"b":["email"]}',
    { email: 'a@b.fi', hours: 0 },
    ['email'],
    ['hours'],
  ],
  ['broken settings name nothing', '{', { email: '' }, [], []],
])('%s', (_, property, values, valid, invalid) => {
  organisation(property)
  const record = { get: (path: string) => values[path] }
  const result = ImportantFieldValidator.validate(record, 'important')
  expect([Object.keys(result.validFields), Object.keys(result.invalidFields)]).toEqual([valid, invalid])
  expect(ImportantFieldValidator.hasEmptyImportantFields(record, 'important')).toBe(invalid.length > 0)
})
