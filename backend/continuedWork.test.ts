import { expect, it } from 'vitest'
import { joinContinuedWork } from './continuedWork'
import { at, testOrganisation } from './visits/organisation.fixture'
import { dayOf } from './zone'

const day = (date: number) => `2026-06-${String(date).padStart(2, '0')}`

/** Working times of one carer from Monday, 1 June: first day, hours and the day on which each was cut. */
function open(...pieces: [first: number, start: string, end: string, until?: number][]) {
  const { backend, ids } = testOrganisation()
  const { slots } = backend.workTime
  for (const [first, start, end, until] of pieces)
    slots.insert({
      nurseId: ids.maeve,
      slotStartTime: at(`${day(first)} ${start}`),
      slotEndTime: at(`${day(first)} ${end}`),
      frequency: 'weekdays: 1,2,3,4,5',
      seriesStartTime: at(`${day(1)} 00:00`),
      seriesEndTime: until ? at(`${day(until)} 00:00`) : null,
      rootId: null,
      revisionTimestamp: 1,
      revisionUserId: null,
    })
  const planned = () =>
    backend.workTime
      .slotsBetween(at(`${day(1)} 00:00`), at(`${day(30)} 00:00`))
      .map(({ slotStartTime, slotEndTime }) => `${slotStartTime}-${slotEndTime}`)
      .toSorted()
  return { backend, slots, planned }
}

it.each<[string, Parameters<typeof open>, number]>([
  [
    'one of two a day, cut twice',
    [
      [1, '07:00', '11:00', 10],
      [1, '16:00', '20:00'],
      [10, '08:00', '11:00', 17],
      [17, '12:00', '15:00'],
    ],
    2,
  ],
  [
    'both, from one day on',
    [
      [1, '07:00', '11:00', 10],
      [1, '16:00', '20:00', 10],
      [10, '17:00', '21:00'],
      [10, '08:00', '11:00'],
    ],
    2,
  ],
  [
    'both, to hours that tell nothing',
    [
      [1, '07:00', '11:00', 10],
      [1, '16:00', '20:00', 10],
      [10, '12:00', '13:00'],
      [10, '14:00', '15:00'],
    ],
    4,
  ],
])('joins working times that belong together: %s', (_, pieces, count) => {
  const { backend, slots, planned } = open(...pieces)
  const before = planned()
  joinContinuedWork(backend)
  expect(planned()).toEqual(before)
  expect(slots.count).toBe(count)
})

it('keeps changes that were made after the cut', () => {
  const { backend, slots, planned } = open([1, '07:00', '11:00', 10], [10, '08:00', '11:00'])
  const next = slots.get(2)!
  const from = dayOf(next.slotStartTime, 'Europe/Dublin')
  slots.update({
    ...next,
    changes: [{ from: from + 7, plan: { length: 3_600_000 } }],
    ownDays: [{ day: from + 1, times: null }],
  })
  const before = planned()
  joinContinuedWork(backend)
  expect(planned()).toEqual(before)
  expect(slots.count).toBe(1)
})
