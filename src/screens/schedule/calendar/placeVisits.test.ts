import { expect, test } from 'vitest'
import { Visit } from '../../../model/visit/Visit'
import { getFirstHour, getSides, placeVisits } from './placeVisits'

const first = new Date(2026, 2, 23)
let lastId = 0

/** Takes times in March 2026, such as "24 22:00" and "25 02:00". */
function visit(from: string, to: string, carer: number | null = 7) {
  const at = (text: string) => new Date(`2026-03-${text.replace(' ', 'T')}`).getTime()
  const made = new Visit({ id: ++lastId, nurse_id: carer })
  if (carer) made.set({ plannedStartTime: at(from), plannedEndTime: at(to) })
  made.set({ 'recurrenceInfo.slotStartTime': at(from), 'recurrenceInfo.slotEndTime': at(to) })
  return made
}
const places = (visits: Visit[], size = 7) =>
  placeVisits(visits, { first, size }).map(({ day, from, to }) => [day, from / 60, to / 60])

test.each([
  [
    'an early visit also below the day before',
    visit('24 02:00', '24 04:00'),
    [
      [1, 2, 4],
      [0, 26, 28],
    ],
  ],
  [
    'one that ends at ten too',
    visit('24 08:00', '24 10:00'),
    [
      [1, 8, 10],
      [0, 32, 34],
    ],
  ],
  ['a later one only on its day', visit('24 07:00', '24 10:30'), [[1, 7, 10.5]]],
  ['none before the first day', visit('23 02:00', '23 04:00'), [[0, 2, 4]]],
  [
    'a night goes on above the next day',
    visit('24 22:00', '25 02:00'),
    [
      [1, 22, 26],
      [2, 0, 2],
    ],
  ],
  ['the last night has no next day', visit('29 22:00', '30 02:00'), [[6, 22, 26]]],
  ['a night that began before the first day', visit('22 22:00', '23 02:00'), [[0, 0, 2]]],
  ['but not one that waits for a carer', visit('22 22:00', '23 02:00', null), []],
  ['the morning after the last day', visit('30 02:00', '30 04:00'), [[6, 26, 28]]],
  ['by the clock on the day of the change', visit('29 12:00', '29 13:00'), [[6, 12, 13]]],
])('%s', (_what, one, result) => {
  expect(places([one])).toEqual(result)
})

test('boxes at the same time are side by side, and the next one starts at the first place again', () => {
  const visits = [
    ...Array.from({ length: 6 }, () => visit('24 12:00', '24 13:00')),
    visit('24 13:00', '24 14:00'),
  ]
  const boxes = placeVisits(visits, { first, size: 7 })
  expect(boxes.map((box) => box.place)).toEqual([0, 1, 2, 3, 4, 5, 0])
  expect([1, 5].map(getSides)).toEqual([
    { left: 17, width: 73 },
    { left: 70, width: 20 },
  ])
})

test.each([
  ['a morning', [visit('24 08:00', '24 09:00'), visit('24 22:00', '25 06:00')], 7],
  ['nights alone', [visit('25 02:00', '25 03:00'), visit('25 21:30', '25 22:00')], 21],
  ['the small hours alone', [visit('25 05:00', '25 05:45'), visit('26 04:00', '26 04:45')], 4],
  ['the end of a night before the week', [visit('23 02:00', '23 03:00')], 2],
  ['nothing', [], 7],
])('a week with %s opens at the first hour that matters', (_what, visits, hour) => {
  expect(getFirstHour(placeVisits(visits, { first, size: 7 }))).toBe(hour)
})

test('lists each visit only once, on the day on which it begins', () => {
  const visits = [
    visit('22 22:00', '23 06:00'),
    visit('24 02:00', '24 04:00'),
    visit('24 22:00', '25 02:00'),
    visit('30 02:00', '30 04:00'),
  ]
  const listed = placeVisits(visits, { first, size: 7 }).filter((box) => box.isListed)
  expect(listed.map(({ day, from }) => [day, from / 60])).toEqual([
    [0, 0],
    [1, 2],
    [1, 22],
  ])
})
