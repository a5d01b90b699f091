import { beforeEach, describe, expect, test } from 'vitest'
import { getSoughtNumber, toInternational } from './phoneNumbers'
import { holdsWords } from './search'
import { setTenantSettings } from './tenantSettings.fixture'
import * as validators from './validators'

beforeEach(() => setTenantSettings({ country: 'FI' }))

type Check = (value: never) => validators.CheckResult

const cases: [name: string, check: Check, passing: unknown[], failing: unknown[]][] = [
  [
    'validateEmail',
    validators.validateEmail,
    ['first.last+tag@care.example.com', 'A_b-1@x.fi', 'mary@kerry.health', "s.o'brien@example.ie"],
    ['', null, 'a@b', 'a@b.c', 'a b@c.fi', 'a@b,c.fi', 'a..b@c.fi', 'ä@b.fi', 'a@b.fi\nx'],
  ],
  ['tryValidateEmail', validators.tryValidateEmail, ['', null, 'a+t_g@b.fi'], ['a@b']],
  ['validateNotNullOrEmpty', validators.validateNotNullOrEmpty, ['a', [1]], ['', null, undefined, 5, []]],
  ['validateNotNullOrEmptyIfString', validators.validateNotNullOrEmptyIfString, ['a', 5], ['', null, 0]],
  [
    'validateModelDateTime',
    validators.validateModelDateTime,
    [0, 1_709_600_000_000, '2024-03-05 09:00:00'],
    [null, undefined, '', 'soon'],
  ],
  ['tryValidateModelDateTime', validators.tryValidateModelDateTime, [null, '', 0], ['soon']],
  [
    'tryValidateModelDate',
    validators.tryValidateModelDate,
    ['', '2024-3-5', '2024-02-29 '],
    ['2024-02-30', '24-03-05', '2024-03-05 09:00', '0099-02-31'],
  ],
  [
    'tryValidateModelDateOrDateTime',
    validators.tryValidateModelDateOrDateTime,
    [null, 0, '1709600000000', '2024-3-5'],
    ['2024-02-30', '  ', 9e15],
  ],
  [
    'tryValidateHealthCareId',
    validators.tryValidateHealthCareId,
    ['', '131052-308T', '131052Y308T', '010203A1230', '010203F1230'],
    ['131052-308U', '310252-308T', '131052G308T', '131052-308t', ' 131052-308T'],
  ],
  ['validatePositiveNumber', validators.validatePositiveNumber, [0, '5'], ['', ' 5', '5 ', '-1', 'x', null]],
  ['tryValidatePositiveNumber', validators.tryValidatePositiveNumber, ['', null], ['x']],
  ['validatePassword', validators.validatePassword, ['', 'ab', 'a b'], ['a', ' ab', 'ab ', 'a\nb']],
  [
    'validateTrimmedPostalCode',
    validators.validateTrimmedPostalCode,
    ['', ' 00100 '],
    ['0010', '00000', 'abcde', '1.234'],
  ],
  [
    'tryValidatePhonenumber',
    (value: string) => validators.tryValidatePhonenumber(value),
    ['', '+358401234567', '+447911123456', '+353861234567', '+12025550123'],
    [
      '0401234567',
      '+358 40 1234567',
      'tel +358401234567',
      '+358401234567x',
      '+0401234567',
      '+358401234567890123',
      '+',
    ],
  ],
  [
    'tryValidatePhonenumberAllowLocal',
    validators.tryValidatePhonenumberAllowLocal,
    ['', '040 123/45-67', '+358 (0)40 123'],
    ['(03) 123', '040a'],
  ],
]

test.each(cases)('%s', (_, check, passing, failing) => {
  const run = check as (value: unknown) => validators.CheckResult
  expect(passing.filter((value) => !run(value).isValid)).toEqual([])
  expect(failing.filter((value) => run(value).isValid)).toEqual([])
})

test.each([
  ['FI', '040 123 4567', '+358401234567'],
  ['FI', '00353 86 123 4567', '+353861234567'],
  ['IE', '086-123 4567', '+353861234567'],
  ['IE', 'ask Mary', 'ask Mary'],
  ['IE', '07700 900123', '07700900123'],
  ['GB-NIR', '086 123 4567', '0861234567'],
  ['GB-NIR', '07700 900123', '+447700900123'],
  ['UKIE', '086 123 4567', '0861234567'],
])('in %s a mobile number typed as %s is %s', (country, typed, number) => {
  setTenantSettings({ country })
  expect(toInternational(typed)).toBe(number)
})

test.each(['0861234567', '086 123 4567', '086 12', '+353 86 1234567'])('%s finds the caller', (typed) => {
  setTenantSettings({ country: 'IE' })
  const isFound = holdsWords(typed)
  expect(
    ['+353861234567', '086 123 4567', '+353861234568'].map((stored) => isFound(getSoughtNumber(stored))),
  ).toEqual([true, true, typed === '086 12'])
})

test('a Finnish identity code is changed to capitals, and other texts are not', () => {
  expect(validators.tidyIdentityCode(' 131052-308t')).toBe('131052-308T')
  expect(validators.tidyIdentityCode('gp 12a')).toBe('gp 12a')
})

test("outside Finland the Finnish identity and postal codes aren't required", () => {
  setTenantSettings({ country: 'GB' })
  expect(validators.tryValidateHealthCareId('943 476 5919').isValid).toBe(true)
  expect(validators.validateTrimmedPostalCode('BT1 5GS').isValid).toBe(true)
})

test('a range includes both limits, and the message names them', () => {
  expect(validators.validateNumberBetween('10', 0, 10).isValid).toBe(true)
  expect(validators.validateNumberBetween(11, 0, 10).message).toBe('Enter a number between [0, 10]')
  expect(validators.validateStringLength('abc', 3, 4).isValid).toBe(true)
  expect(validators.validateStringLength(null, 1, 4).isValid).toBe(false)
})

describe('a typed day', () => {
  test.each([
    ['FI', '5.3.2024'],
    ['GB', '05 mar 2024'],
  ])('in %s: %s', (country, typed) => {
    setTenantSettings({ country })
    expect(validators.tryValidateUiDate(typed)).toEqual({ isValid: true, value: new Date(2024, 2, 5) })
  })

  test.each([
    ['FI', '30.2.2024', "Enter a valid date (e.g. '23.08.1927')"],
    ['FI', '5 Mar 2024', "Enter a valid date (e.g. '23.08.1927')"],
    ['GB', '5.3.2024', "Enter a valid date (e.g. '18 Feb 1927')"],
    ['SG', '5 Foo 2024', "Enter a valid date (e.g. '18 Feb 1927')"],
  ])('in %s %s is refused with an example', (country, typed, message) => {
    setTenantSettings({ country })
    expect(validators.tryValidateUiDate(typed)).toEqual({ isValid: false, message })
  })
})

test.each([
  ['', '', undefined],
  ['secret', 'secret', undefined],
  ['', 'secret', 'Retype password'],
  ['Secret', 'secret', 'Passwords do not match'],
])('"%s" retyped for "%s"', (retyped, password, message) => {
  expect(validators.validateMatchingPasswd(retyped, password).message).toBe(message)
  expect(validators.tryValidateMatchingPasswd(retyped, password).message).toBe(message)
})
