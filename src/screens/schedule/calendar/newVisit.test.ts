import { expect, test } from 'vitest'
import { now } from '../../../common/clock'
import { getDateTimeString, getDayAfter } from '../../../common/dates'
import { openOffice } from '../../../model/office.fixture'
import { Visit } from '../../../model/visit/Visit'
import { sendVisit } from '../saving'
import { makeClientVisit, makeDuplicate } from './newVisit'

const at = (text: string) => new Date(text).getTime()
const timesOf = (visit: Visit) =>
  [visit.getSlotStartTime(), visit.getSlotEndTime()].map((time) => getDateTimeString(time!).slice(0, -3))

test('a new visit takes an hour and doesn’t repeat', () => {
  const visit = makeClientVisit(7, at('2026-03-29T10:45'))
  expect(timesOf(visit)).toEqual(['29 Mar 2026 10:45', '29 Mar 2026 11:45'])
  expect(visit.getRecurrence()).toMatchObject({ frequency: null, seriesStartTime: at('2026-03-29T00:00') })
  // The clocks go back from 04:00 to 03:00.
  expect(timesOf(makeClientVisit(7, at('2026-10-25T03:30')))).toEqual(Array(2).fill('25 Oct 2026 03:30'))
})

test.each([
  ['after it', '2026-05-04T08:00', '2026-05-04T10:00', ['4 May 2026 10:00', '4 May 2026 12:00']],
  [
    'before a window over midnight',
    '2026-05-04T22:00',
    '2026-05-05T02:00',
    ['4 May 2026 18:00', '4 May 2026 22:00'],
  ],
])('a duplicate is placed %s', (_what, start, end, times) => {
  const visit = new Visit({ id: 4 }).set({
    'recurrenceInfo.slotStartTime': at(start),
    'recurrenceInfo.slotEndTime': at(end),
  })
  expect(timesOf(makeDuplicate(visit))).toEqual(times)
})

test("the duplicate of a cancelled visit isn't cancelled, and has a series of its own", () => {
  const features = [{ featureType: 'SLEEP_IN', checked: true, wakingHours: '2' }]
  const visit = new Visit({
    id: 4,
    notes: 'Not at home',
    actualStartTime: 5,
    features,
    billableTime: 60,
  }).set({
    'recurrenceInfo.id': 4,
    'recurrenceInfo.recurrenceId': 9,
    'recurrenceInfo.recurrence.id': 9,
    'recurrenceInfo.slotStartTime': at('2026-05-04T08:00'),
    'recurrenceInfo.slotEndTime': at('2026-05-04T09:00'),
  })
  visit.setAsCancelled('OTHER', 'Away')
  const copy = makeDuplicate(visit)
  const untouched = { status: 'NOT_STARTED', notes: null, actualStartTime: null, features: null }
  expect(copy.toJSON()).toMatchObject({ id: null, ...untouched, billableTime: null })
  expect(copy.getCancellationReason()).toBeNull()
  expect([copy.get('recurrenceInfo.recurrenceId'), copy.getRecurrence().id]).toEqual([null, null])
})

test('a duplicate also lacks what was removed from the visit on that day alone', async () => {
  await openOffice()
  const plan = { description: 'Dress the wound', services: [6], requiredCompliances: [1], visitTypeId: 1 }
  const planned = makeClientVisit(3, getDayAfter(now(), 1)).set(plan)
  planned.set({
    'recurrenceInfo.preferredCarerId': 21,
    'recurrenceInfo.recurrence.frequency': 'weeks: 1',
  })
  const visit = (await sendVisit(planned))!
  const removed = { description: '', services: [], requiredCompliances: [], visitTypeId: null }
  const changed = visit.clone().set(removed).set('recurrenceInfo.preferredCarerId', null)
  const stored = await sendVisit(changed, { onlyThis: true, since: visit.toJSON() })
  const copy = await sendVisit(makeDuplicate(stored!))
  expect(copy!.toJSON()).toMatchObject({ ...removed, recurrenceInfo: { preferredCarerId: null } })
})
