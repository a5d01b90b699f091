import { afterEach, expect, test } from 'vitest'
import {
  getCountryCode,
  getCountryCodeForLocalization,
  getPropertyAmount,
  getPropertyCsvValues,
  getPropertyIntValue,
  getPropertyJSONValues,
  getPropertyValue,
  isPropertyEnabled,
} from './properties'
import { vl } from './vl'

function organisation(settings: { country?: string; value?: string } | null) {
  const record = { country: settings?.country, properties: [{ name: 'p', value: settings?.value }] }
  Object.assign(vl, {
    settings: settings ? () => ({ get: (name: keyof typeof record) => record[name] }) : undefined,
  })
}
afterEach(() => organisation(null))

test.each([
  ['', false, false],
  [' ', false, false],
  [' true ', true, true],
  ['1', true, true],
  ['false', false, false],
  ['TRUE', false, true],
  ['0', false, true],
])('property "%s" is on: %s, with any text allowed: %s', (value, plain, withText) => {
  organisation({ value })
  expect([isPropertyEnabled('p'), isPropertyEnabled('p', true)]).toEqual([plain, withText])
})

test.each([
  [' 15 ', 15],
  ['1.5', 1],
  ['-3', -3],
  ['0', 0],
  ['1e3', 1],
  [' ', null],
  ['30 min', null],
  ['.5', null],
  ['Infinity', null],
])('property "%s" as a whole number: %s', (value, number) => {
  organisation({ value })
  expect(getPropertyIntValue('p')).toBe(number)
})

test('an invalid period is replaced by the usual one', () => {
  const amounts = ['20', '0', '-1', 'often'].map((value) => {
    organisation({ value })
    return getPropertyAmount('p', 30)
  })
  expect(amounts).toEqual([20, 30, 30, 30])
})

test('lists keep their spaces and empty items', () => {
  organisation({ value: 'a, b,,c' })
  expect(getPropertyCsvValues('p')).toEqual(['a', ' b', '', 'c'])
})

test('without settings, or without the property, nothing is set', () => {
  for (const settings of [null, { value: 'x' }]) {
    organisation(settings)
    expect(getPropertyValue('other')).toBeNull()
    expect(isPropertyEnabled('other')).toBeNull()
    expect(getPropertyCsvValues('other')).toEqual([])
    expect(getPropertyJSONValues('other')).toBeUndefined()
  }
})

test.each([
  [undefined, 'IE', 'IE'],
  ['', 'IE', 'IE'],
  ['FI', 'FI', 'FI'],
  ['GB-NIR', 'GB-NIR', 'GB'],
  ['SG', 'SG', 'GB'],
])('country %s counts as %s, with the date formats of %s', (country, code, localized) => {
  organisation({ country })
  expect([getCountryCode(), getCountryCodeForLocalization()]).toEqual([code, localized])
})
