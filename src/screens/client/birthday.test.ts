import { expect, test } from 'vitest'
import { getNextBirthday } from './birthday'

const day = (text: string) => new Date(`${text}T00:00`)

test.each([
  { born: '1950-03-10', today: '2024-03-10', days: 0, years: 74 },
  { born: '1950-03-10', today: '2024-03-02', days: 8, years: 74 },
  { born: '1940-01-02', today: '2023-12-28', days: 5, years: 84 },
  { born: '1960-12-31', today: '2023-12-28', days: 3, years: 63 },
  // The clocks go forward on 31 March 2024, and back on 27 October.
  { born: '1944-04-01', today: '2024-03-31', days: 1, years: 80 },
  { born: '1944-10-28', today: '2024-10-27', days: 1, years: 80 },
  { born: '1944-02-29', today: '2023-02-28', days: 1, years: 79 },
  { born: '1944-02-29', today: '2024-02-28', days: 1, years: 80 },
])('born $born: on $today it is $days days until they turn $years', ({ born, today, ...next }) => {
  expect(getNextBirthday(day(born), day(today))).toEqual(next)
})
