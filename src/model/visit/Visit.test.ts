import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { setTenantSettings } from '../../common/tenantSettings.fixture'
import { vl } from '../../common/vl'
import { ServiceCollection } from '../service/ServiceCollection'
import { ServiceValue } from '../service/ServiceValue'
import { Task } from './Task'
import { Visit, type VisitOptions } from './Visit'
import { VisitCollection, type VisitCollectionOptions } from './VisitCollection'
import { getTaskAddress } from './visitLines'
import type { RecurrenceInfoRecord, VisitRecord } from './VisitRecord'

const fetch = vi.fn<(url: string, call: RequestInit) => Promise<Response>>()
const answerWith = (body: unknown, status = 200) =>
  fetch.mockImplementation(async () => new Response(JSON.stringify(body), { status }))
const requests = () =>
  fetch.mock.calls.map(([url, { method }]) => `${method} ${url.replace(/^.*?(?=api\/|visits)/, '')}`)
const body = () => JSON.parse(fetch.mock.lastCall![1].body as string) as VisitRecord

beforeEach(() => {
  fetch.mockReset()
  vi.stubGlobal('fetch', fetch)
  answerWith({})
  setTenantSettings({})
})
afterEach(() => vi.unstubAllGlobals())

const measured = (value: string, timestamp: number) =>
  ({
    serviceValues: [{ id: 5, visitId: 1, serviceElementId: 1, value, timestamp }],
    features: [{ featureType: 'SLEEP_IN', checked: timestamp > 1000, wakingHours: null }],
  }) as Partial<VisitRecord>

test('a newer measurement is not overwritten by the one that was shown before', () => {
  const visit = new Visit({ id: 1, revisionTimestamp: 1, ...measured('120', 1000) })
  visit.updateElements()
  visit.set(measured('135', 2000))
  expect(visit.checkPingResults({ id: 1, timestamp: 1, newestServiceValueTimestamp: 2000 })).toBe(false)
  visit.updateElements()
  expect(visit.toJSON()).toMatchObject(measured('135', 2000))
})

test('a series begins on the day of its first slot', () => {
  const slotStartTime = new Date(2024, 2, 5, 14, 30).getTime()
  const build = (recurrence: object) =>
    new Visit({ recurrenceInfo: { recurrence } as RecurrenceInfoRecord }).getRecurrence()?.seriesStartTime
  expect(build({ slotStartTime, frequency: 'weeks: 1' })).toBe(new Date(2024, 2, 5).getTime())
  expect(build({ slotStartTime: null, frequency: 'weeks: 1' })).toBeUndefined()
  expect(new Visit().get('features')).toEqual([])
})

test('services keep the order of the catalogue, and services missing from it are never lost', () => {
  Object.assign(vl, {
    serviceCollection: new ServiceCollection([
      { id: 1, nameEN: 'Washing' },
      { id: 2, nameEN: 'Breakfast' },
    ]),
  })
  const visit = new Visit({ services: [77] })
  expect([visit.addService('1'), visit.addService(2), visit.addService(2)]).toEqual([true, true, false])
  expect(visit.get('services')).toEqual([2, 1, 77])
  expect(visit.getServices().map(({ id }) => id)).toEqual([2, 1])
  expect([visit.removeService(1), visit.removeService(1)]).toEqual([true, false])
  expect(visit.get('services')).toEqual([2, 77])
})

test('values are written into the visit when they are added, changed ones by updateElements', () => {
  const visit = new Visit({
    serviceValues: [{ id: 5, serviceElementId: 1, value: '1' }] as VisitRecord['serviceValues'],
  })
  visit.addServiceValue(new ServiceValue({ serviceElementId: 2, value: '' }))
  visit.getServiceValuesForElementId('2')[0]!.set('value', 'Slept well')
  expect(visit.get('serviceValues')!.map(({ value }) => value)).toEqual(['1', ''])
  visit.updateElements()
  expect(visit.get('serviceValues')!.map(({ value }) => value)).toEqual(['1', 'Slept well'])
  visit.removeServiceValue(5)
  expect(visit.get('serviceValues')!.map(({ value }) => value)).toEqual(['Slept well'])
})

test('a malformed repetition stops a save before anything is sent', async () => {
  const visit = new Visit({ frequency: 'weekdays: 0' } as Partial<VisitRecord>)
  await expect(visit.save()).rejects.toMatchObject({ messages: { frequency: expect.any(String) as string } })
  expect(fetch).not.toHaveBeenCalled()
})

test.each<
  [what: string, act: (options: VisitOptions) => Promise<unknown>, options: VisitOptions, sent: string]
>([
  ['load', (o) => new Visit({ id: 5 }).fetch(o), { useVersion2: true }, 'GET api/v2/visits/5'],
  ['create', (o) => new Visit().save(null, o), { onlyThis: true }, 'POST visits?updateRecurrence=ONLY_THIS'],
  [
    'change',
    (o) => new Visit({ id: 5 }).save(null, o),
    { useVersion2: true, onlyThis: true, allFollowing: true },
    'PUT api/v2/visits/5?updateRecurrence=ALL_RECURRING',
  ],
  ['allocate', (o) => new Visit({ id: 5 }).allocate(o), { onlyThis: true }, 'PUT api/v2/visits/allocate'],
  [
    'delete',
    (o) => new Visit({ id: 5 }).destroyV2(o),
    { allFollowing: true },
    'POST api/v2/visits/delete?updateRecurrence=ALL_RECURRING',
  ],
  ['create task', (o) => new Task().save(null, o), { useVersion2: true, onlyThis: true }, 'POST visits/task'],
  ['change task', (o) => new Task({ id: 5 }).save(null, o), { useVersion2: true }, 'PUT visits/5'],
])('sends the request to the right address: %s', async (_, act, options, sent) => {
  await act(options)
  expect(requests()).toEqual([sent])
})

test.each<[VisitCollectionOptions, string]>([
  [{}, 'visits?allowOverlap=false'],
  [{ allowOverlap: true, useVersion2: true }, 'api/v2/visits?allowOverlap=true'],
  [
    { checkAllFirst: true, useVersion2: true, updateRecurrence: 'ONLY_THIS' },
    'api/v2/visits?checkAllFirst=true&updateRecurrence=ONLY_THIS',
  ],
])('a list with %j is saved at %s', (options, address) => {
  expect(new VisitCollection([], options).url()).toBe(address)
})

const allocated = { id: 5, nurse_id: 3, additionalUsers: [4], plannedStartTime: 1000, plannedEndTime: 2000 }
const carersAndTimes = ({ attributes: visit }: Visit) => [
  visit.nurse_id,
  visit.additionalUsers,
  visit.plannedStartTime,
  visit.plannedEndTime,
]

test('a release shows at once, and is undone if it is refused', async () => {
  const visit = new Visit(allocated)
  const released = visit.releaseNurse()
  expect(carersAndTimes(visit)).toEqual([null, [], null, null])
  await released
  expect(body().nurse_id).toBe(3)

  answerWith({ errors: { 2008: 'started' } }, 400)
  const refused = new Visit(allocated)
  await expect(refused.releaseNurse()).rejects.toMatchObject({ status: 400 })
  expect(carersAndTimes(refused)).toEqual([3, [4], 1000, 2000])
})

test.each([false, true])('only a refused delete leaves the visit in its list (wait: %s)', async (wait) => {
  const list = new VisitCollection([{ id: 4 }, { id: 5 }, { id: 6 }])
  answerWith({ modifiedVisits: [], allocatedVisits: [] }, 409)
  const deleted = list.get(5)!.destroyV2({ wait })
  expect(list.length).toBe(wait ? 3 : 2)
  await expect(deleted).rejects.toMatchObject({ status: 409 })
  expect(list.map(({ id }) => id)).toEqual([4, 5, 6])

  answerWith({})
  await list.get(5)!.destroyV2({ wait })
  expect(list.map(({ id }) => id)).toEqual([4, 6])

  // An earlier try has deleted it, but its answer was lost.
  answerWith({ errors: { 2019: 'There is no such visit' } }, 404)
  await list.get(4)!.destroyV2({ wait })
  expect(list.map(({ id }) => id)).toEqual([6])
})

test.each([
  ['a newer revision', { timestamp: 101 }, true],
  ['nothing new', { timestamp: 100 }, false],
  ['a newer value', { timestamp: 100, newestServiceValueTimestamp: 1000 }, true],
  ['a value that is already here', { timestamp: 100, newestServiceValueTimestamp: 900 }, false],
])('recognises changes in a poll with %s', (_, ping, isChanged) => {
  const visit = new Visit({
    id: 1,
    revisionTimestamp: 100,
    serviceValues: [{ timestamp: 900 }, { timestamp: null }] as VisitRecord['serviceValues'],
  })
  expect(visit.checkPingResults({ id: 1, ...ping })).toBe(isChanged)
})

test('two visits are the same if they share their id, or their series and day, whatever the time', () => {
  const occurrence = (id: number | null, slotStart: string) =>
    new Visit({
      id,
      recurrenceInfo: { recurrenceId: 8, origSlotStart: +new Date(slotStart) } as RecurrenceInfoRecord,
    })
  const seen = occurrence(null, '2026-06-01T10:00')
  expect(seen.matchesToVisit(occurrence(7, '2026-06-01T14:00').toJSON())).toBe(true)
  expect(seen.matchesToVisit(occurrence(null, '2026-06-02T10:00'))).toBe(false)
  expect(occurrence(7, '2026-06-01T10:00').matchesToVisit(occurrence(7, '2026-06-02T10:00'))).toBe(true)
})

test.each([
  ['FI', 'Esimerkkitie 4, 41999 Esimerkkilä'],
  ['IE', 'Esimerkkitie 4, Esimerkkilä, 41999'],
])("a task's address is written as is usual in %s", (country, address) => {
  setTenantSettings({ country })
  const place = {
    addressRoad: 'Esimerkkitie 4',
    addressPostalCode: '41999',
    addressPostOffice: 'Esimerkkilä',
  }
  const taskType = { visitPlannedLocation: place } as VisitRecord['taskType']
  expect(getTaskAddress(new Task({ taskType }))).toBe(address)
})
