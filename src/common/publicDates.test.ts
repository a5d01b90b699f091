import { afterEach, beforeEach, expect, test } from 'vitest'
import { setClock } from './clock'
import { getAge, getDateStringPublic, getDateStringYearIfNeededPublic } from './publicDates'
import { setLanguage } from './texts'

let today: Date
beforeEach(() => {
  today = new Date(2024, 5, 1)
  setClock({ now: () => today.getTime(), setTimeout: () => 0, clearTimeout: () => undefined })
})
afterEach(() => {
  setClock()
  setLanguage('en-US')
})

test.each([
  ['fi-FI', '5.3.2024', '5.3.', '5.3.2023'],
  ['en-US', '5 Mar 2024', '5 Mar', '5 Mar 2023'],
] as const)('dates in %s', (language, full, thisYear, lastYear) => {
  setLanguage(language)
  expect([
    getDateStringPublic(new Date(2024, 2, 5)),
    getDateStringYearIfNeededPublic(new Date(2024, 2, 5)),
    getDateStringYearIfNeededPublic(new Date(2023, 2, 5)),
  ]).toEqual([full, thisYear, lastYear])
})

test.each([
  [new Date(2000, 1, 29), new Date(2023, 1, 28), 22],
  [new Date(2000, 1, 29), new Date(2023, 2, 1), 23],
  [new Date(1940, 4, 7), new Date(2024, 4, 7), 84],
])('born %s, on %s', (birth, day, age) => {
  today = day
  expect(getAge(birth.getTime())).toBe(age)
})
