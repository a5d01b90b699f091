import { beforeEach, expect, test } from 'vitest'
import type { VisitRecord } from '../../src/model/visit/VisitRecord'
import { joinContinuedSeries } from './continuedSeries'
import { at, testOrganisation } from './organisation.fixture'

type Organisation = ReturnType<typeof testOrganisation>
let organisation: Organisation

beforeEach(() => {
  organisation = testOrganisation()
})

const slot = (visit: VisitRecord) => visit.recurrenceInfo.slotStartTime!
const written = (instant: number) =>
  new Date(instant + 3_600_000).toISOString().slice(5, 16).replace('T', ' ')

/** The visits of 1 to 11 June. */
async function june() {
  const { as, ids } = organisation
  const range = `${at('2026-06-01 00:00')}/${at('2026-06-12 00:00')}`
  const { body } = await as('manager').get(`api/v2/visits/client/${ids.client}/${range}`)
  return body as VisitRecord[]
}
const list = async () =>
  (await june()).map((visit) =>
    [written(slot(visit)), visit.description, visit.nurse_id && 'carer'].filter(Boolean).join(' '),
  )
const onDay = async (day: string) => (await june()).find((visit) => written(slot(visit)).startsWith(day))!

const allocated = async (day: string, carer: number) => {
  const visit = await onDay(day)
  const { body } = await organisation.as('manager').post('api/v2/visits?updateRecurrence=ONLY_THIS', {
    ...visit,
    nurse_id: carer,
    plannedStartTime: slot(visit) + 600_000,
    plannedEndTime: slot(visit) + 2_400_000,
  })
  return body as VisitRecord
}

/** Saves a day's visit with "all following". Returns what the question says will stay. */
async function following(
  day: string,
  {
    to,
    description,
    ...repetition
  }: { to?: string; description?: string; frequency?: string | null; seriesEndTime?: number | null },
) {
  const { as } = organisation
  const { recurrenceInfo, ...visit } = await onDay(day)
  const changes = description && { description }
  const recurrence = { ...recurrenceInfo.recurrence, ...repetition }
  const slot = to && { slotStartTime: at(to), slotEndTime: at(to) + 3_600_000 }
  const sent = { ...visit, ...changes, recurrenceInfo: { ...recurrenceInfo, recurrence, ...slot } }
  const path = `api/v2/visits${visit.id ? `/${visit.id}` : ''}`
  const send = (scope: string) => as('manager')[visit.id ? 'put' : 'post'](path + scope, sent)
  const { stayingValues } = (await send('')).body
  expect((await send('?updateRecurrence=ALL_RECURRING')).status).toBe(200)
  return Object.entries<number>(stayingValues).map(([what, from]) => `${what} ${written(from)}`)
}

test('a stored occurrence replaces the generated one', async () => {
  const { as, ids, plan } = organisation
  const first = await plan('2026-06-08 08:00', { frequency: 'days: 2' })
  const generated = await onDay('06-10')
  expect(generated).toMatchObject({
    id: null,
    recurrenceInfo: { id: null, recurrenceId: first.recurrenceInfo.recurrenceId },
  })
  const stored = await allocated('06-10', ids.maeve)
  // A colleague who still sees the occurrence without a carer is refused, and saves the visit as it is now.
  const path = 'api/v2/visits?updateRecurrence=ONLY_THIS'
  const { status, body } = await as('manager').post(path, { ...generated, nurse_id: ids.declan })
  expect([status, Object.keys(body.errors)]).toEqual([400, ['2030']])
  expect(JSON.parse(body.data[0])).toEqual(stored)
  await as('manager').put(`api/v2/visits/${stored.id}?updateRecurrence=ONLY_THIS`, {
    ...stored,
    nurse_id: ids.declan,
    recurrenceInfo: {
      ...stored.recurrenceInfo,
      slotStartTime: at('2026-06-11 15:00'),
      slotEndTime: at('2026-06-11 16:00'),
    },
  })
  expect(await list()).toEqual(['06-08 08:00', '06-11 15:00 carer'])
})

test('saving or deleting a visit of a series asks first and changes nothing yet', async () => {
  const { as, ids, plan } = organisation
  const first = await plan('2026-06-08 08:00', { frequency: 'days: 1' })
  await allocated('06-09', ids.maeve)
  const changed = await onDay('06-10')
  await as('manager').post('api/v2/visits?updateRecurrence=ONLY_THIS', { ...changed, description: 'Alone' })
  const before = await june()

  const save = await as('manager').put(`api/v2/visits/${first.id}`, { ...first, description: 'All' })
  expect(save).toMatchObject({
    status: 409,
    body: { modifiedVisits: [{ description: 'Alone' }], hasCriticalChanges: false },
  })
  const { recurrence } = first.recurrenceInfo
  const daily = {
    ...first,
    recurrenceInfo: { ...first.recurrenceInfo, recurrence: { ...recurrence, frequency: 'weeks: 1' } },
  }
  expect((await as('manager').put(`api/v2/visits/${first.id}`, daily)).body.hasCriticalChanges).toBe(true)
  const remove = await as('manager').post('api/v2/visits/delete', first)
  expect(remove).toMatchObject({
    status: 409,
    body: { modifiedVisits: [{ description: 'Alone' }], allocatedVisits: [{ nurse_id: ids.maeve }] },
  })
  expect(await june()).toEqual(before)
})

test('"all following" changes the later visits, stored ones too, and duplicates none', async () => {
  const { as, ids, plan } = organisation
  await plan('2026-06-04 08:00', { frequency: 'days: 1', description: 'Old' })
  const kept = await allocated('06-10', ids.maeve)
  const changed = await onDay('06-09')
  await as('manager').post('api/v2/visits?updateRecurrence=ONLY_THIS', { ...changed, description: 'Alone' })
  await as('manager').post('api/v2/visits/delete?updateRecurrence=ONLY_THIS', await onDay('06-08'))

  const visit = await onDay('06-07')
  const moved = { slotStartTime: at('2026-06-07 09:30'), slotEndTime: at('2026-06-07 10:30'), duration: 40 }
  const { status } = await as('manager').post('api/v2/visits?updateRecurrence=ALL_RECURRING', {
    ...visit,
    description: 'New',
    recurrenceInfo: { ...visit.recurrenceInfo, ...moved },
  })

  expect(status).toBe(200)
  expect(await list()).toEqual([
    '06-04 08:00 Old',
    '06-05 08:00 Old',
    '06-06 08:00 Old',
    '06-07 09:30 New',
    '06-09 09:30 Alone',
    '06-10 09:30 New carer',
    '06-11 09:30 New',
  ])
  expect(await onDay('06-10')).toMatchObject({
    id: kept.id,
    plannedStartTime: at('2026-06-10 09:40'),
    plannedEndTime: at('2026-06-10 10:20'),
  })
})

test('a copy from before a series changed never restores the old plan', async () => {
  const { as, ids, plan } = organisation
  await plan('2026-06-04 08:00', { frequency: 'days: 1', description: 'Old' })
  const shown = await june()
  const { recurrenceInfo, ...visit } = await onDay('06-07')
  const moved = { slotStartTime: at('2026-06-07 09:30'), slotEndTime: at('2026-06-07 10:30') }
  const following = 'api/v2/visits?updateRecurrence=ALL_RECURRING'
  await as('manager').post(following, { ...visit, recurrenceInfo: { ...recurrenceInfo, ...moved } })

  // What an open board and an open editor would send.
  const old = shown.find((one) => written(slot(one)).startsWith('06-10'))!
  for (const change of [{ nurse_id: ids.maeve }, { description: 'New' }]) {
    const { status, body } = await as('manager').post(following, { ...old, ...change })
    expect([status, Object.keys(body.errors)]).toEqual([400, ['2030']])
    expect(JSON.parse(body.data[0])).toEqual(await onDay('06-10'))
  }
  // Visits before the change are unaffected.
  const earlier = shown.find((one) => written(slot(one)).startsWith('06-05'))!
  const path = 'api/v2/visits?updateRecurrence=ONLY_THIS'
  expect((await as('manager').post(path, { ...earlier, nurse_id: ids.maeve })).status).toBe(200)
})

test('a new repetition drops untouched visits that no longer fit and keeps those done or changed', async () => {
  const { as, ids, plan } = organisation
  const first = await plan('2026-06-02 08:00', { frequency: 'days: 1' })
  await allocated('06-03', ids.maeve)
  const done = await allocated('06-05', ids.maeve)
  await as('maeve').put(`visits/${done.id}`, { ...done, status: 'OK', notes: 'Done' })
  const { recurrenceInfo } = first
  const sent = { ...recurrenceInfo, recurrence: { ...recurrenceInfo.recurrence, frequency: 'days: 4' } }
  await as('manager').put(`api/v2/visits/${first.id}?updateRecurrence=ALL_RECURRING`, {
    ...first,
    recurrenceInfo: sent,
  })

  expect(await list()).toEqual(['06-02 08:00', '06-05 08:00 carer', '06-06 08:00', '06-10 08:00'])
  // When it repeats daily again, the day that was done gets no second visit.
  const { recurrence } = (await onDay('06-02')).recurrenceInfo
  await as('manager').put(`api/v2/visits/${first.id}?updateRecurrence=ALL_RECURRING`, {
    id: first.id,
    recurrenceInfo: { recurrence: { ...recurrence, frequency: 'days: 1' } },
  })
  const daily = ['06-02 08:00', '06-03 08:00', '06-04 08:00', '06-05 08:00 carer', '06-06 08:00']
  expect((await list()).slice(0, 5)).toEqual(daily)
  expect(await onDay('06-05')).toMatchObject({ id: done.id, notes: 'Done' })
})

test('a visit changed on its own gets no duplicate when its series is ended before it and then continued', async () => {
  const { as, plan } = organisation
  await plan('2026-06-02 08:00', { frequency: 'days: 2', description: '1 tablet' })
  const { recurrenceInfo, ...visit } = await onDay('06-08')
  await as('manager').post('api/v2/visits?updateRecurrence=ONLY_THIS', {
    ...visit,
    recurrenceInfo: {
      ...recurrenceInfo,
      slotStartTime: at('2026-06-08 10:00'),
      slotEndTime: at('2026-06-08 11:00'),
    },
  })
  await following('06-04', { seriesEndTime: at('2026-06-05 00:00') })
  expect(await list()).toEqual(['06-02 08:00 1 tablet', '06-04 08:00 1 tablet', '06-08 10:00 1 tablet'])
  await following('06-04', { seriesEndTime: null })
  await following('06-06', { description: '2 tablets' })
  expect((await list()).slice(2)).toEqual([
    '06-06 08:00 2 tablets',
    '06-08 10:00 2 tablets',
    '06-10 08:00 2 tablets',
  ])
})

test('when a visit ends its series before its own day, no visit with a carer is left in between', async () => {
  await organisation.plan('2026-06-03 08:00', { frequency: 'days: 1' })
  await allocated('06-05', organisation.ids.maeve)
  await following('06-06', { seriesEndTime: at('2026-06-04 23:59') })
  expect(await list()).not.toContain('06-05 08:00 carer')
})

test('a visit that no longer repeats gets no duplicate when the earlier ones are continued', async () => {
  await organisation.plan('2026-06-04 08:00', { frequency: 'days: 2' })
  await following('06-08', { frequency: null })
  expect(await list()).toEqual(['06-04 08:00', '06-06 08:00', '06-08 08:00'])
  await following('06-04', { seriesEndTime: null })
  expect(await list()).toEqual(['06-04 08:00', '06-06 08:00', '06-08 08:00', '06-10 08:00'])
})

test.each([
  {
    name: 'to another weekday, the other visits on its weekday move too',
    frequency: 'weekdays: 2,4',
    day: '06-02',
    to: '2026-06-03 08:00',
    week: ['06-03 08:00', '06-04 08:00', '06-10 08:00 carer', '06-11 08:00'],
  },
  {
    name: 'to a later day of a full week, the days between keep their visits',
    frequency: 'weekdays: 1,2,3,4,5',
    day: '06-02',
    to: '2026-06-04 08:00',
    week: ['06-03 08:00', '06-04 08:00', '06-05 08:00', '06-08 08:00', '06-10 08:00', '06-11 08:00 carer'],
  },
  {
    name: 'to an earlier day of a full week, the days between have no second visit',
    frequency: 'weekdays: 1,2,3,4,5',
    day: '06-05',
    to: '2026-06-03 12:00',
    week: [
      '06-02 08:00',
      '06-03 08:00',
      '06-03 12:00',
      '06-04 08:00',
      '06-08 12:00',
      '06-09 12:00 carer',
      '06-10 12:00',
      '06-11 12:00',
    ],
  },
  {
    name: 'to the day before, its own day still has a visit',
    frequency: 'days: 1',
    day: '06-08',
    to: '2026-06-07 12:00',
    week: [
      '06-02 08:00',
      '06-03 08:00',
      '06-04 08:00',
      '06-05 08:00',
      '06-06 08:00',
      '06-07 08:00',
      '06-07 12:00',
      '06-08 12:00',
      '06-09 12:00 carer',
      '06-10 12:00',
      '06-11 12:00',
    ],
  },
])('after a move of all following visits $name', async ({ frequency, day, to, week }) => {
  const { ids, plan } = organisation
  await plan('2026-06-02 08:00', { frequency })
  await allocated('06-09', ids.maeve)
  await following(day, { to })
  expect(await list()).toEqual(week)
})

test.each([
  {
    name: 'past midnight',
    from: '23:30',
    to: '2026-06-04 00:15',
    nights: ['06-01 23:30', '06-02 23:30', '06-04 00:15', '06-05 00:15 carer', '06-06 00:15', '06-10 00:15'],
  },
  {
    name: 'back before midnight',
    from: '00:15',
    to: '2026-06-02 23:30',
    nights: ['06-01 00:15', '06-02 00:15', '06-02 23:30', '06-03 23:30 carer', '06-04 23:30', '06-08 23:30'],
  },
])('night visits that all move $name keep their carers, and none is lost', async ({ from, to, nights }) => {
  const { as, ids, plan } = organisation
  const seriesEndTime = at('2026-06-10 00:00') - 1
  const slot = (start: number) => ({ slotStartTime: start, slotEndTime: start + 3_600_000, duration: 30 })
  const recurrence = { frequency: 'weekdays: 1,2,3,4,5', seriesEndTime }
  await plan(`2026-06-01 ${from}`, {
    recurrenceInfo: { ...slot(at(`2026-06-01 ${from}`)), recurrence },
  })
  await allocated('06-04', ids.maeve)
  await as('manager').post('api/v2/visits/delete?updateRecurrence=ONLY_THIS', await onDay('06-08'))
  const [visit, seen] = [await onDay('06-03'), await onDay('06-05')]
  const moved = { ...visit, recurrenceInfo: { ...visit.recurrenceInfo, ...slot(at(to)) } }
  const question = await as('manager').post('api/v2/visits', moved)
  expect(question.body).toMatchObject({ allocatedVisits: [] })
  await as('manager').post('api/v2/visits?updateRecurrence=ALL_RECURRING', moved)
  expect(await list()).toEqual(nights)
  // An outdated calendar means the night that it shows, wherever that is now.
  const cancelled = { ...seen, status: 'CANCELLED' }
  const late = await as('manager').post('api/v2/visits?updateRecurrence=ONLY_THIS', cancelled)
  expect(late.body.errors).toHaveProperty('2030')
  const { recurrenceInfo } = JSON.parse(late.body.data[0]) as VisitRecord
  expect(written(recurrenceInfo.slotStartTime!)).toBe(nights[4])
})

test('night visits that move past midnight keep their carers, even where later ones have another time', async () => {
  const { ids, plan } = organisation
  await plan('2026-06-01 23:30', { frequency: 'days: 1', description: 'Old' })
  await following('06-04', { description: 'New' })
  await following('06-07', { to: '2026-06-07 22:00' })
  for (const day of ['06-03', '06-06', '06-08']) await allocated(day, ids.maeve)
  expect(await following('06-02', { to: '2026-06-03 00:15' })).toEqual(['times 06-07 22:00'])
  expect(await list()).toEqual([
    '06-01 23:30 Old',
    '06-03 00:15 Old',
    '06-04 00:15 Old carer',
    '06-05 00:15 New',
    '06-06 00:15 New',
    '06-07 00:15 New carer',
    '06-07 22:00 New',
    '06-08 22:00 New carer',
    '06-09 22:00 New',
    '06-10 22:00 New',
    '06-11 22:00 New',
  ])
})

test('night visits that move past midnight stay in their weeks', async () => {
  const { as, plan } = organisation
  // Every other week on Monday and Sunday: the morning after that Sunday is in the week without visits.
  const first = await plan('2026-06-01 23:30', { frequency: 'weekdays: 1,7;weeks: 2' })
  const slot = { slotStartTime: at('2026-06-02 00:15'), slotEndTime: at('2026-06-02 01:15') }
  const moved = { ...first, recurrenceInfo: { ...first.recurrenceInfo, ...slot } }
  await as('manager').put(`api/v2/visits/${first.id}?updateRecurrence=ALL_RECURRING`, moved)
  expect(await list()).toEqual(['06-02 00:15', '06-08 00:15'])
})

test('a visit that moves with its series does not fill a day whose visit was deleted', async () => {
  const { as, ids, plan } = organisation
  const first = await plan('2026-06-02 08:00', { frequency: 'weekdays: 1,2,3,4,5' })
  const given = await allocated('06-09', ids.maeve)
  await as('manager').post('api/v2/visits/delete?updateRecurrence=ONLY_THIS', await onDay('06-11'))
  const slot = { slotStartTime: at('2026-06-04 08:00'), slotEndTime: at('2026-06-04 09:00') }
  const moved = { ...first, recurrenceInfo: { ...first.recurrenceInfo, ...slot } }
  const question = await as('manager').put(`api/v2/visits/${first.id}`, moved)
  expect(question.body.allocatedVisits).toMatchObject([{ id: given.id }])
  await as('manager').put(`api/v2/visits/${first.id}?updateRecurrence=ALL_RECURRING`, moved)
  const days = ['06-03', '06-04', '06-05', '06-08', '06-10']
  expect(await list()).toEqual(days.map((day) => `${day} 08:00`))
})

test('when a series moves to another weekday, the week of a deleted or cancelled visit gets no new one', async () => {
  const { as, ids, plan } = organisation
  const manager = as('manager')
  for (const time of ['08:00', '18:00']) await plan(`2026-06-02 ${time}`, { frequency: 'weekdays: 2' })
  const { id } = await allocated('06-09', ids.maeve)
  await manager.put(`api/v2/visits/${id}?updateRecurrence=ONLY_THIS`, { status: 'CANCELLED' })
  const evening = (await june()).at(-1)
  await manager.post('api/v2/visits/delete?updateRecurrence=ONLY_THIS', evening)
  await following('06-02', { to: '2026-06-03 08:00' })
  await following('06-02', { to: '2026-06-03 18:00' })
  expect(await list()).toEqual(['06-03 08:00', '06-03 18:00', '06-09 08:00 carer'])
})

test('a visit that moves with its series does not replace one that was changed on its own', async () => {
  const { as, plan } = organisation
  await plan('2026-06-02 08:00', { frequency: 'weekdays: 1,2,3,4,5' })
  const changed = { ...(await onDay('06-04')), description: 'Changed' }
  await as('manager').post('api/v2/visits?updateRecurrence=ONLY_THIS', changed)
  await following('06-02', { to: '2026-06-04 08:00' })
  expect((await list()).slice(0, 3)).toEqual(['06-03 08:00', '06-04 08:00', '06-04 08:00 Changed'])
})

test('deleting all following visits keeps those started, done or cancelled', async () => {
  const { as, ids, plan } = organisation
  await plan('2026-06-05 08:00', { frequency: 'days: 1' })
  const started = await allocated('06-08', ids.maeve)
  await allocated('06-09', ids.maeve)
  await as('maeve').put(`visits/${started.id}`, { ...started, status: 'STARTED' })
  await as('manager').post('api/v2/visits/delete?updateRecurrence=ALL_RECURRING', await onDay('06-07'))
  expect(await list()).toEqual(['06-05 08:00', '06-06 08:00', '06-08 08:00 carer'])
})

test('a single visit can start to repeat without a question', async () => {
  const { as, plan } = organisation
  const single = await plan('2026-06-08 08:00')
  const { recurrenceInfo } = single
  const repeating = { ...recurrenceInfo, recurrence: { ...recurrenceInfo.recurrence, frequency: 'days: 2' } }
  const { status } = await as('manager').put(`api/v2/visits/${single.id}`, {
    ...single,
    recurrenceInfo: repeating,
  })
  expect(status).toBe(200)
  expect(await list()).toEqual(['06-08 08:00', '06-10 08:00'])
})

test('night visits end at their usual clock time when the clocks change, but one dragged to that night keeps its duration', async () => {
  const { as, ids, plan } = organisation
  const [slotStartTime, slotEndTime] = [at('2026-10-21 22:00'), at('2026-10-22 06:00')]
  const recurrence = { frequency: 'days: 3' }
  const recurrenceInfo = { slotStartTime, slotEndTime, duration: 480, recurrence }
  const first = await plan('2026-10-21 22:00', { recurrenceInfo })
  const nights = async () => {
    const range = `${at('2026-10-23 12:00')}/${at('2026-10-29 12:00')}`
    const { body } = await as('manager').get(`api/v2/visits/client/${ids.client}/${range}`)
    return (body as VisitRecord[]).map((visit) => [
      new Date(visit.recurrenceInfo.slotEndTime!).toISOString().slice(5, 16),
      visit.recurrenceInfo.duration,
    ])
  }
  expect(await nights()).toEqual([
    ['10-25T06:00', 540],
    ['10-28T06:00', 480],
  ])
  const night = { startDate: at('2026-10-23 22:00'), endDate: at('2026-10-24 06:00'), frequency: 'days: 1' }
  const next = await as('manager').post('api/v2/frequency/nextOccurrence', night)
  expect(next.body).toEqual({ startDate: at('2026-10-24 22:00'), endDate: Date.parse('2026-10-25T06:00Z') })
  // Dragged three days ahead, the visit is sent with its old duration.
  const moved = { slotStartTime: at('2026-10-24 22:00'), slotEndTime: at('2026-10-25 06:00') }
  await as('manager').put(`api/v2/visits/${first.id}?updateRecurrence=ALL_RECURRING`, {
    ...first,
    recurrenceInfo: { ...first.recurrenceInfo, ...moved },
  })
  expect(await nights()).toEqual([
    ['10-25T05:00', 480],
    ['10-28T06:00', 480],
  ])
})

test('a short visit keeps its duration in the hour that comes twice', async () => {
  const { as, ids, plan } = organisation
  const times = { slotStartTime: at('2026-10-23 01:30'), slotEndTime: at('2026-10-23 02:15'), duration: 45 }
  await plan('2026-10-23 01:30', { recurrenceInfo: { ...times, recurrence: { frequency: 'days: 1' } } })
  const range = `${at('2026-10-25 00:00')}/${at('2026-10-25 12:00')}`
  const { body } = await as('manager').get(`api/v2/visits/client/${ids.client}/${range}`)
  const [start, end] = [at('2026-10-25 01:30'), at('2026-10-25 02:15')]
  expect(body).toMatchObject([{ recurrenceInfo: { slotStartTime: start, slotEndTime: end, duration: 45 } }])
})

test('a duration set within the hour that the clock repeats applies to the other days', async () => {
  const { as, ids, plan } = organisation
  const times = (start: number, duration: number) => ({
    slotStartTime: start,
    slotEndTime: start + duration * 60_000,
    duration,
  })
  const recurrenceInfo = { ...times(at('2026-10-25 01:45'), 10), recurrence: { frequency: 'days: 1' } }
  const first = await plan('2026-10-25 01:45', { recurrenceInfo })
  await as('manager').put(`api/v2/visits/${first.id}?updateRecurrence=ALL_RECURRING`, {
    ...first,
    recurrenceInfo: { ...first.recurrenceInfo, ...times(at('2026-10-25 01:45'), 30) },
  })
  const range = `${at('2026-10-26 12:00')}/${at('2026-10-27 12:00')}`
  const { body } = await as('manager').get(`api/v2/visits/client/${ids.client}/${range}`)
  expect(body).toMatchObject([{ recurrenceInfo: times(Date.parse('2026-10-27T01:45Z'), 30) }])
})

test.each([
  {
    what: 'another clock time',
    first: '08:00',
    given: '06-07 11:00',
    to: '06-04 09:30',
    kept: '06-07 11:00',
  },
  { what: 'another day', first: '08:00', given: '06-07 11:00', to: '06-05 08:00', kept: '06-08 11:00' },
  {
    what: 'a time past midnight',
    first: '23:30',
    given: '06-07 21:00',
    to: '06-05 00:15',
    kept: '06-07 21:00',
  },
])(
  "a carer's planned clock time stays when all following visits get $what",
  async ({ first, given, to, kept }) => {
    const { as, ids, plan } = organisation
    await plan(`2026-06-01 ${first}`, { frequency: 'days: 3' })
    const plannedStartTime = at(`2026-${given}`)
    await as('manager').post('api/v2/visits?updateRecurrence=ONLY_THIS', {
      ...(await onDay('06-07')),
      nurse_id: ids.maeve,
      plannedStartTime,
      plannedEndTime: plannedStartTime + 3_600_000,
    })
    await following('06-04', { to: `2026-${to}` })
    const visit = (await june()).find(({ nurse_id }) => nurse_id)
    expect(written(visit!.plannedStartTime!)).toBe(kept)
  },
)

test('a new repetition applies to all later visits, even where days had been moved before', async () => {
  await organisation.plan('2026-06-01 08:00', { frequency: 'weekdays: 1,3,5' })
  await following('06-05', { to: '2026-06-06 08:00' })
  await following('06-10', { to: '2026-06-09 08:00' })
  expect(await list()).toEqual(['06-01 08:00', '06-03 08:00', '06-06 08:00', '06-08 08:00', '06-09 08:00'])
  expect(await following('06-03', { frequency: 'days: 1' })).toEqual([])
  const days = ['01', '03', '04', '05', '06', '07', '08', '09', '10', '11']
  expect(await list()).toEqual(days.map((day) => `06-${day} 08:00`))
})

test('carers move to an earlier day with their visits, even if the repetition began with the same visit', async () => {
  const { ids, plan } = organisation
  await plan('2026-06-02 08:00', { frequency: 'days: 1' })
  await following('06-02', { frequency: 'days: 4' })
  await allocated('06-06', ids.maeve)
  await following('06-02', { to: '2026-06-01 08:00' })
  expect(await list()).toEqual(['06-01 08:00', '06-05 08:00 carer', '06-09 08:00'])
})

test('a change that began with a later visit moves to an earlier day with it, and is named in the question when it stays', async () => {
  const { plan } = organisation
  await plan('2026-06-01 08:00', { frequency: 'days: 3', description: '1 tablet' })
  await following('06-07', { description: '2 tablets' })
  await following('06-04', { to: '2026-06-03 08:00' })
  const moved = [
    '06-01 08:00 1 tablet',
    '06-03 08:00 1 tablet',
    '06-06 08:00 2 tablets',
    '06-09 08:00 2 tablets',
  ]
  expect(await list()).toEqual(moved)
  expect(await following('06-03', { description: '3 tablets' })).toEqual(['instructions 06-06 08:00'])
  expect((await list())[2]).toBe(moved[2])
})

test("no visits are planned after the end of a client's service, until that end is removed", async () => {
  const { as, backend, ids, plan } = organisation
  await plan('2026-06-02 08:00', { frequency: 'days: 2' })
  const stored = await plan('2026-06-09 12:00')
  const all = await list()
  const { clientServiceInformation, ...client } = backend.clients.known(ids.client)
  const endService = (serviceEndDate: number | null) =>
    backend.clients.table.update({
      ...client,
      clientServiceInformation: { ...clientServiceInformation, serviceEndDate },
    })
  const later = await onDay('06-06')
  endService(at('2026-06-05 23:59'))
  expect(await list()).toEqual(['06-02 08:00', '06-04 08:00'])
  const given = await as('manager').post('api/v2/visits?updateRecurrence=ONLY_THIS', {
    ...later,
    nurse_id: ids.maeve,
  })
  expect(given.body.errors).toHaveProperty('2019')
  const allocated = await as('manager').put('api/v2/visits/allocate', { ...stored, nurse_id: ids.maeve })
  expect(allocated.body.errors).toHaveProperty('2019')
  endService(null)
  expect(await list()).toEqual(all)
})

test('boards learn that a series has changed, even if its visits are not stored', async () => {
  const { as, ids, plan } = organisation
  await plan('2026-06-02 08:00', { frequency: 'days: 1' })
  const range = `${at('2026-06-10 00:00')}/${at('2026-06-11 00:00')}`
  const changed = async () => (await as('manager').get(`api/v2/ping/manager/${range}`)).body.seriesChanged
  const before = await changed()
  await as('manager').post('api/v2/visits/delete?updateRecurrence=ALL_RECURRING', await onDay('06-05'))
  const afterwards = await changed()
  expect(afterwards).toBeGreaterThan(before)
  const clientServiceInformation = { serviceEndDate: '2026-06-04' }
  await as('manager').put(`clients/${ids.client}`, { clientServiceInformation })
  expect(await changed()).toBeGreaterThan(afterwards)
})

test('a board learns that an occurrence has left its day', async () => {
  const { as, plan } = organisation
  await plan('2026-06-02 23:30', { frequency: 'days: 1' })
  const range = `${at('2026-06-04 00:00')}/${at('2026-06-05 00:00')}`
  const changed = async () => (await as('manager').get(`api/v2/ping/manager/${range}`)).body.seriesChanged
  const before = await changed()
  const { recurrenceInfo, ...visit } = await onDay('06-04')
  const moved = { slotStartTime: at('2026-06-05 00:15'), slotEndTime: at('2026-06-05 01:15') }
  await as('manager').post('api/v2/visits?updateRecurrence=ONLY_THIS', {
    ...visit,
    recurrenceInfo: { ...recurrenceInfo, ...moved },
  })
  expect(await changed()).toBeGreaterThan(before)
})

test('the split series of an older data file are joined again', async () => {
  const { backend, as, plan } = organisation
  const first = await plan('2026-06-02 08:00', { frequency: 'days: 1', description: 'Old' })
  const next = await plan('2026-06-06 14:00', { frequency: 'days: 1', description: 'New' })
  const { visits } = backend
  const series = visits.series.get(first.recurrenceInfo.recurrenceId)!
  const cut = at('2026-06-06 08:00')
  const continuedBy = next.recurrenceInfo.recurrenceId
  visits.series.update({ ...series, seriesEndTime: cut, gone: [cut], continuedBy } as typeof series)
  const before = await list()
  joinContinuedSeries(visits)
  expect(await list()).toEqual(before)
  await as('manager').post('api/v2/visits/delete?updateRecurrence=ALL_RECURRING', await onDay('06-04'))
  expect(await list()).toEqual(['06-02 08:00 Old', '06-03 08:00 Old'])
})
