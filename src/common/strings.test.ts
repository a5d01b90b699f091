import { afterEach, expect, test } from 'vitest'
import { getFirstAndLastNameFirstLetters, getFullName } from './names'
import {
  compareArrays,
  compareStringContainsNoCase,
  compareStringEndsWithNoCase,
  compareStringsNoCase,
  compareStringStartsWithNoCase,
  containsAny,
  getCurrency,
  getOrdinal,
  getRemainingCharacters,
  getSmsCounter,
  splitAttrString,
  truncateString,
  wrapCsvValue,
} from './strings'
import { vl } from './vl'

const organisation = (settings: Record<string, unknown>) =>
  Object.assign(vl, { settings: () => ({ get: (name: string) => settings[name] }) })
afterEach(() => organisation({}))

test.each([
  [0, null],
  [50, { text: '50 characters left', isWarning: false }],
  [91, { text: '9 characters left', isWarning: true }],
  [103, { text: '-3 characters left', isWarning: true }],
])('%d of 100 characters typed', (typed, counter) => {
  expect(getRemainingCharacters('x'.repeat(typed), 100)).toEqual(counter)
})

test.each([
  [0, 1, 0],
  [67, 1, 1],
  [68, 1, 2],
  [134, 2, 4],
  [10, 0, 1],
])('%d characters to %d receivers make %d messages', (length, receivers, messages) => {
  expect(getSmsCounter('x'.repeat(length), receivers)).toBe(
    `${length} characters long text message. ${messages} text messages will be sent`,
  )
})

test('ordinals', () => {
  expect([0, 1, 2, 3, 4, 11, 12, 13, 21, 22, 101, 111, 113].map(getOrdinal)).toEqual(
    '0th 1st 2nd 3rd 4th 11th 12th 13th 21st 22nd 101st 111th 113th'.split(' '),
  )
})

test.each([
  ['GB-NIR', '£'],
  ['SG', '$'],
  ['FI', '€'],
  [undefined, '€'],
])('country %s pays in %s', (country, sign) => {
  organisation({ country })
  expect(getCurrency()).toBe(sign)
})

test.each([
  [' 20 characters long. ', 20, '20 characters long.'],
  ['Cancelled because of illness', 20, 'Cancelled because...'],
  ['Hoitotarvikejakelupalvelu', 10, 'Hoitotarvi...'],
  [null, 10, ''],
])('"%s" shortened to %d', (text, length, short) => {
  expect(truncateString(text, length)).toBe(short)
})

test.each([
  ['a\r\nb\nc', false, '"a b c",'],
  ['say "hi", now', true, '"say ""hi"", now"'],
  ['ä', true, '"\u00c3\u00a4"'],
  [null, false, '"",'],
])('CSV cell of %j', (value, isLast, cell) => {
  expect(wrapCsvValue(value, isLast)).toBe(cell)
})

test.each([
  [[1, 2], ['2', 1], true],
  [[1, 1], [1, 2], false],
  [[1, 2], [1, 1], false],
  [[1], [1, 1], false],
  [null, undefined, true],
  [null, [], false],
])('lists %j and %j are the same: %s', (first, second, same) => {
  expect(compareArrays(first, second)).toBe(same)
})

test('items must have the same type to match', () => {
  expect([containsAny([1, 2], [3, 2]), containsAny([1, 2], 2), containsAny<unknown>([1, 2], '2')]).toEqual([
    true,
    true,
    false,
  ])
})

test.each([
  ['Mäkinen', 'MÄKINEN', [true, true, true, true]],
  ['Mäkinen', 'mäki', [false, true, false, true]],
  ['Mäkinen', 'nen', [false, false, true, true]],
  ['Mäkinen', '', [false, false, false, false]],
  [null, '', [true, true, true, true]],
])('"%s" against "%s": same, begins, ends, contains', (text, part, results) => {
  const tests = [
    compareStringsNoCase,
    compareStringStartsWithNoCase,
    compareStringEndsWithNoCase,
    compareStringContainsNoCase,
  ]
  expect(tests.map((matches) => matches(text, part))).toEqual(results)
})

test.each([
  ["'a, b',c", ["'a, b'", 'c']],
  ['a,, b,', ['a', '', ' b']],
  ["a,'b", undefined],
])('the attribute %s holds %j', (text, items) => {
  expect(splitAttrString(text)).toEqual(items)
})

test('names are in the order that the organisation has chosen', () => {
  expect([
    getFullName('Aino Maria', 'Virtanen'),
    getFullName('Aino', ''),
    getFullName(null, 'Virtanen'),
  ]).toEqual(['Virtanen Aino Maria', 'Aino', 'Virtanen'])
  organisation({ properties: [{ name: 'renderFirstnamesBeforeLastname', value: 'true' }] })
  expect(getFullName('Aino Maria', 'Virtanen')).toBe('Aino Maria Virtanen')
  expect(getFirstAndLastNameFirstLetters({ firstnames: 'aino', lastname: 'Virtanen' })).toBe('aV')
  expect(getFirstAndLastNameFirstLetters({ firstnames: '', lastname: 'Virtanen' })).toBeUndefined()
})
