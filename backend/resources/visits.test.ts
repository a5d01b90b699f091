import { beforeEach, expect, test } from 'vitest'
import type { ClientRecord } from '../../src/model/client/ClientRecord'
import type { VisitRecord } from '../../src/model/visit/VisitRecord'
import { at, elements, says, testOrganisation } from '../visits/organisation.fixture'

type Organisation = ReturnType<typeof testOrganisation>
let organisation: Organisation

const timesFrom = (time: string) => ({
  plannedStartTime: at(`2026-06-02 ${time}`),
  plannedEndTime: at(`2026-06-02 ${time}`) + 1_800_000,
})

beforeEach(() => {
  organisation = testOrganisation()
})

test('a range and its poll list exactly the same visits, even across midnight', async () => {
  const { as, ids, plan } = organisation
  const own = { carers: [ids.maeve] }
  const night = (start: string, end: string) => ({
    ...own,
    plannedStartTime: at(start),
    plannedEndTime: at(end),
  })
  const visits = {
    before: await plan('2026-06-01 09:00', own),
    intoTheDay: await plan('2026-06-01 22:00', night('2026-06-01 22:00', '2026-06-02 07:00')),
    additional: await plan('2026-06-02 08:00', { carers: [ids.declan, ids.maeve] }),
    unallocated: await plan('2026-06-02 09:00', { frequency: 'days: 1' }),
    outOfTheDay: await plan('2026-06-02 23:00', night('2026-06-02 23:00', '2026-06-03 01:00')),
    after: await plan('2026-06-03 09:00', own),
  }
  await as('manager').put('api/v2/visits/release/' + visits.after.id, visits.after)
  const range = `${at('2026-06-02 00:00')}/${at('2026-06-03 00:00')}`
  const stamps = (records: VisitRecord[]) => records.map((visit) => [visit.id, visit.revisionTimestamp])

  const { body: day } = await as('maeve').get(`visits/rangeForNurse/${ids.maeve}/${range}`)
  const { body: poll } = await as('maeve').get(`api/v2/ping/nurse/${ids.maeve}/${range}?visibleIds=`)
  const wanted = [visits.intoTheDay, visits.additional, visits.outOfTheDay]
  expect(stamps(day)).toEqual(stamps(wanted))
  expect(poll.pingData).toEqual(wanted.map(({ id, revisionTimestamp: timestamp }) => ({ id, timestamp })))

  const { body: board } = await as('manager').get(`visits/rangeAll/${range}`)
  const { body: boardPoll } = await as('manager').get(`api/v2/ping/manager/${range}`)
  const stored = (board as VisitRecord[]).filter((visit) => visit.id)
  expect(stored).toHaveLength(4)
  expect(new Set(boardPoll.pingData.map((entry: { id: number }) => entry.id))).toEqual(
    new Set(stored.map((visit) => visit.id)),
  )
  const { body: ofClient } = await as('manager').get(`api/v2/visits/client/${ids.client}/${range}`)
  expect(stamps(ofClient)).toEqual(stamps(board))
})

test('new visits are refused if nobody could make them', async () => {
  const { as, ids, plan, backend } = organisation
  const visit = await plan('2026-06-02 08:00', { carers: [ids.maeve] })
  const client = backend.clients.known(ids.client)
  const serviceEndDate = at('2026-06-20 23:59')
  backend.clients.table.update({
    ...client,
    clientServiceInformation: { ...client.clientServiceInformation, serviceEndDate },
  })
  const { body: absence } = await as('manager').post(`nurses/${ids.declan}/interruptions`, {
    description: 'Holiday',
    startTime: at('2026-06-05 00:00'),
    endTime: null,
  })
  const refusal = async (start: string, more = {}) =>
    plan(start, more).then(
      () => null,
      (error: Error) => JSON.parse(error.message),
    )

  expect(await refusal('2026-06-02 08:10', { carers: [ids.maeve] })).toMatchObject({
    errors: { 2006: expect.anything() },
  })
  expect(await refusal('2026-06-21 08:00')).toMatchObject({
    errors: { 2012: expect.anything() },
    data: [serviceEndDate],
  })
  expect((await refusal('2026-06-07 08:00', { carers: [ids.declan] })).data.map(JSON.parse)).toEqual([
    { description: 'Holiday', startTime: absence.startTime },
  ])
  expect(await refusal('2026-06-03 08:00', { client_id: null })).toMatchObject({
    errors: { 2004: expect.anything() },
  })
  expect(await refusal('2026-06-03 08:00', { frequency: 'hourly' })).toMatchObject({
    errors: { 2004: expect.anything() },
  })

  const held = await as('manager').post(`nurses/${ids.maeve}/interruptions`, {
    description: '',
    startTime: at('2026-06-01 00:00'),
    endTime: null,
  })
  expect(held.body.data.map(JSON.parse)).toMatchObject([{ id: visit.id }])
  expect(backend.absences.of('nurseId', ids.maeve)).toEqual([])
})

test.each([
  { taskName: { text: 'Meeting' } },
  { visitPlannedLocation: { addressRoad: ['Mill Lane'] } },
  { visitPlannedLocation: { latitude: 'north' } },
])('a task that no screen could show is refused: %j', async (wrong) => {
  const { as, ids, plan } = organisation
  const visit = await plan('2026-06-02 08:00', { carers: [ids.maeve] })
  const { status } = await as('manager').put(`api/v2/visits/${visit.id}?updateRecurrence=ONLY_THIS`, {
    ...visit,
    taskType: { ...visit.taskType, ...wrong },
  })
  expect(status).toBe(400)
})

test('a list is saved whole or not at all', async () => {
  const { as, ids, plan } = organisation
  await plan('2026-06-02 08:00', { carers: [ids.declan] })
  const free = await plan('2026-06-02 12:00', { carers: [ids.maeve] })
  const taken = await plan('2026-06-02 08:00', { carers: [ids.maeve] })
  const toDeclan = [free, taken].map((visit) => ({ ...visit, nurse_id: ids.declan }))
  const refused = await as('manager').put(
    'api/v2/visits?checkAllFirst=true&updateRecurrence=ONLY_THIS',
    toDeclan,
  )
  expect(refused.body.errors).toHaveProperty('2006')
  expect((await as('manager').get(`visits/${free.id}`)).body).toEqual(free)
  const { body } = await as('manager').put('api/v2/visits?allowOverlap=true', toDeclan)
  expect(body.map((visit: VisitRecord) => visit.nurse_id)).toEqual([ids.declan, ids.declan])
})

test('a carer takes over a visit from the colleague whose day is shown', async () => {
  const { as, ids, plan } = organisation
  const visit = await plan('2026-06-02 08:00', { carers: [ids.maeve] })
  const take = { visitId: visit.id, carerId: ids.maeve }
  expect(await as('declan').post('api/v2/visits/assignToSelf', take)).toEqual({ status: 200, body: {} })
  expect(await as('declan').post('api/v2/visits/assignToSelf', take)).toEqual({ status: 200, body: {} })
  expect((await as('maeve').post('api/v2/visits/assignToSelf', take)).body.errors).toHaveProperty('2007')
  expect((await as('maeve').get(`visits/${visit.id}`)).body).toMatchObject({
    nurse_id: ids.declan,
    plannedStartTime: visit.plannedStartTime,
  })
  await as('declan').put(`visits/${visit.id}`, { status: 'STARTED' })
  const late = await as('maeve').post('api/v2/visits/assignToSelf', {
    visitId: visit.id,
    carerId: ids.declan,
  })
  expect(late.body.errors).toHaveProperty('2008')
  expect((await as('manager').put(`api/v2/visits/release/${visit.id}`, visit)).body.errors).toHaveProperty(
    '2008',
  )
})

test('when the office changes one field of a visit, all others stay', async () => {
  const { as, ids, plan } = organisation
  const carers = [ids.maeve, ids.declan]
  const visit = await plan('2026-06-02 08:00', { carers, requiredUsers: 2, requiredCompliances: [3] })
  const description = 'Ring the bell'
  const { body } = await as('manager').put(`api/v2/visits/${visit.id}`, { description })
  const { recurrenceInfo, revisionTimestamp } = body
  expect(body).toEqual({ ...visit, description, recurrenceInfo, revisionTimestamp })
})

test('an old copy undoes neither the carer that a colleague has set nor a start', async () => {
  const { as, ids, plan } = organisation
  const old = await plan('2026-06-02 08:00', { carers: [ids.maeve] })
  const path = `api/v2/visits/${old.id}`
  const { body: given } = await as('manager').put(path, { ...old, nurse_id: ids.declan })
  const stale = await as('manager').put(path, { ...old, description: 'Ring the bell' })
  expect(stale.body.errors).toHaveProperty('2030')
  expect(JSON.parse(stale.body.data[0])).toMatchObject({ id: old.id, nurse_id: ids.declan })

  await as('declan').put(`visits/${old.id}`, { ...given, status: 'STARTED' })
  const cancelled = { ...given, status: 'CANCELLED', cancellation: { cancellationReason: 'OTHER' } }
  const late = await as('manager').put(path, cancelled)
  expect(late.body.errors).toHaveProperty('2008')
  expect(JSON.parse(late.body.data[0])).toMatchObject({ status: 'STARTED' })
  expect((await as('manager').put('api/v2/visits/allocate', old)).body.errors).toHaveProperty('2008')
  expect((await as('manager').post('api/v2/visits/delete', given)).body.errors).toHaveProperty('2008')
  const later = { plannedStartTime: at('2026-06-02 09:00'), plannedEndTime: at('2026-06-02 09:30') }
  expect((await as('manager').put(path, { ...given, ...later })).body.errors).toHaveProperty('2008')
  const { body: seen } = await as('manager').get(path)
  const handedOver = await as('manager').put(path, { ...seen, ...later, nurse_id: ids.maeve })
  expect(handedOver.body.errors).toHaveProperty('2008')
  const { body } = await as('manager').put(path, { ...given, description: 'Ring the bell' })
  expect(body).toMatchObject({ status: 'STARTED', description: 'Ring the bell' })
})

test('a drop on an older board undoes neither the time nor the series that a colleague has changed', async () => {
  const { as, ids, plan } = organisation
  const old = await plan('2026-06-02 12:00', { carers: [ids.maeve], frequency: 'days: 1' })
  const allocate = (sent: object) => as('manager').put('api/v2/visits/allocate', { ...old, ...sent })
  await allocate(timesFrom('13:00'))
  expect((await allocate(timesFrom('11:00'))).body.errors).toHaveProperty('2030')
  expect((await allocate({ nurse_id: ids.declan })).body.errors).toHaveProperty('2030')
  const left = { plannedStartTime: undefined, plannedEndTime: undefined }
  expect((await allocate({ nurse_id: ids.declan, ...left })).body).toMatchObject({
    nurse_id: ids.declan,
    ...timesFrom('13:00'),
  })

  for (const slot of [
    { slotStartTime: at('2026-06-02 16:00'), slotEndTime: at('2026-06-02 17:00') },
    { slotEndTime: at('2026-06-02 18:00'), duration: 120 },
  ]) {
    const { body: seen } = await as('manager').get(`api/v2/visits/${old.id}`)
    const changed = { ...seen, recurrenceInfo: { ...seen.recurrenceInfo, ...slot } }
    await as('manager').put(`api/v2/visits/${old.id}?updateRecurrence=ALL_RECURRING`, changed)
    const late = await as('manager').put('api/v2/visits/allocate', { ...seen, nurse_id: ids.maeve, ...left })
    expect(late.body.errors).toHaveProperty('2030')
  }
})

test.each([
  ['given to somebody else', ({ declan }: Organisation['ids']) => ({ nurse_id: declan }), true],
  ['released', () => ({ nurse_id: null }), true],
  ['moved, before anything was logged', () => timesFrom('13:00'), false],
])('a new time for a visit that a colleague has %s is refused', async (_name, change, isLogged) => {
  const { as, ids, plan, backend } = organisation
  const old = await plan('2026-06-02 12:00', { carers: [ids.maeve] })
  if (!isLogged)
    for (const { id } of backend.visits.logs.where('visitId = ?', old.id)) backend.visits.logs.delete(id)
  const allocate = (sent: object) =>
    as('manager').put('api/v2/visits/allocate', {
      id: old.id,
      revisionTimestamp: old.revisionTimestamp,
      ...sent,
    })
  const { body: changed } = await allocate(change(ids))
  const late = await allocate(timesFrom('15:00'))
  expect(late.body.errors).toHaveProperty('2030')
  expect((await as('manager').get(`api/v2/visits/${old.id}`)).body).toEqual(changed)
})

test('a free place on a visit under way can be filled, but nothing else about it can change', async () => {
  const { as, ids, plan } = organisation
  const visit = await plan('2026-06-02 08:00', { carers: [ids.maeve], requiredUsers: 2 })
  await as('maeve').put(`visits/${visit.id}`, { ...visit, status: 'STARTED' })
  const allocate = (sent: object) => as('manager').put('api/v2/visits/allocate', { ...visit, ...sent })
  const helped = { additionalUsers: [ids.declan] }
  const refused = [
    { nurse_id: ids.declan },
    { ...helped, plannedStartTime: at('2026-06-02 08:10') },
    { nurse_id: ids.declan, additionalUsers: [ids.maeve] },
  ]
  for (const change of refused) expect((await allocate(change)).body.errors).toHaveProperty('2008')
  expect((await allocate(helped)).body).toMatchObject({ status: 'STARTED', nurse_id: ids.maeve, ...helped })
  expect((await allocate({})).body.errors).toHaveProperty('2008')
})

test('the change log names the second carer who was added, not the first one again', async () => {
  const { as, ids, plan } = organisation
  const visit = await plan('2026-06-02 08:00', { carers: [ids.maeve], requiredUsers: 2 })
  await as('manager').put('api/v2/visits/allocate', { ...visit, additionalUsers: [ids.declan] })
  const { docs } = (await as('manager').get(`api/v2/visits/${visit.id}/logs`)).body
  expect(docs).toMatchObject([
    { type: 'VISIT_ASSIGN', data: { nurse_id: ids.declan } },
    { type: 'VISIT_CREATE_AND_ASSIGN', data: { nurse_id: ids.maeve } },
  ])
})

test('a carer can create a visit for a new client, and events that do not repeat', async () => {
  const { as, ids, backend } = organisation
  const times = { plannedStartTime: at('2026-06-02 08:00'), plannedEndTime: at('2026-06-02 08:45') }
  const { body } = await as('maeve').post('visits/createClientAndVisitAndSlot', {
    id: null,
    client_id: null,
    newClientInfo: { firstnames: 'Una', lastname: 'Carrowkeel' },
    nurse_id: null,
    ...times,
  })
  expect(body.client).toMatchObject({ id: body.visit.client_id, lastname: 'Carrowkeel' })
  expect(body.visit).toMatchObject({
    nurse_id: null,
    plannedStartTime: null,
    recurrenceInfo: {
      slotStartTime: times.plannedStartTime,
      slotEndTime: times.plannedEndTime,
      duration: 45,
    },
  })
  const event = {
    nurse_id: ids.maeve,
    taskType: { type: 'CARER_TASK', taskName: 'Meeting', visitPlannedLocation: {} },
    ...times,
  }
  const { body: task } = await as('maeve').post('visits/task', {
    ...event,
    recurrenceInfo: { duration: 30, recurrence: { frequency: 'weeks: 1' } },
  })
  expect(task).toMatchObject({
    client_id: null,
    taskType: { type: 'CARER_TASK', taskName: 'Meeting', visitPlannedLocation: null },
    recurrenceInfo: { duration: 45, recurrence: { frequency: null } },
  })
  expect((await as('declan').post('visits/task', event)).status).toBe(403)
  expect((await as('maeve').post('visits/task', event)).body.errors).toHaveProperty('2006')
  expect(backend.visits.table.count).toBe(2)
})

test('what a carer plans is stored once, even if the answer was lost and the plan has changed since', async () => {
  const { as, ids, backend } = organisation
  const names = { firstnames: 'Una', lastname: 'Carrowkeel' }
  const times = { plannedStartTime: at('2026-06-02 08:00'), plannedEndTime: at('2026-06-02 08:45') }
  const draft = { newClientInfo: names, nurse_id: null, draftedAt: 1000, ...times }
  const plan = async (sent: object) =>
    (await as('maeve').post('visits/createClientAndVisitAndSlot', sent)).body as {
      visit: VisitRecord
      client: ClientRecord
    }
  const { visit, client } = await plan(draft)
  expect(await plan(draft)).toEqual({ visit, client })

  // The office has corrected the name meanwhile; the carer hasn't touched it.
  backend.clients.table.update({ ...backend.clients.known(client.id), lastname: 'Carrowkeale' })
  const later = { ...draft, plannedEndTime: at('2026-06-02 09:00') }
  expect((await plan(later)).client).toMatchObject({ id: client.id, lastname: 'Carrowkeale' })
  const renamed = { ...later, newClientInfo: { ...names, firstnames: 'Oona' } }
  expect((await plan(renamed)).client).toMatchObject({ id: client.id, firstnames: 'Oona' })
  const range = `${at('2026-06-02 00:00')}/${at('2026-06-03 00:00')}`
  const planned = async () => (await as('manager').get(`visits/rangeAll/${range}`)).body as VisitRecord[]
  expect((await planned()).map((one) => one.recurrenceInfo.slotEndTime)).toEqual([later.plannedEndTime])

  const event = { nurse_id: ids.maeve, draftedAt: 2000, ...times }
  const name = (taskName: string) => ({ ...event, taskType: { type: 'CARER_TASK', taskName } })
  for (const sent of [name('Meeting'), name('Meeting'), name('Training')])
    expect((await as('maeve').post('visits/task', sent)).status).toBe(200)
  expect((await planned()).map((one) => one.taskType.taskName)).toEqual([null, 'Training'])
  // A new plan, although everything in it is the same.
  await plan({ ...draft, draftedAt: 3000 })
  expect(
    backend.clients.table.where('1').filter(({ lastname }) => lastname.startsWith('Carrow')),
  ).toHaveLength(2)
})

test('pages begin with the newest visits and end with an empty one', async () => {
  const { as, ids, plan } = organisation
  for (const day of [2, 3, 4, 5]) await plan(`2026-06-0${day} 08:00`, { carers: [ids.maeve] })
  const page = async (query: string) => {
    const range = `${at('2026-06-01 00:00')}/${at('2026-06-30 00:00')}`
    const { body } = await as('contact').get(
      `visits/range/${ids.client}/${range}?sort=plannedStartTime&limit=2&${query}`,
    )
    return body.map((visit: VisitRecord) => new Date(visit.plannedStartTime!).getUTCDate())
  }
  expect([await page('page=0'), await page('page=1'), await page('page=2')]).toEqual([[5, 4], [3, 2], []])
  expect(await page('page=1&fromStart=true')).toEqual([5, 4, 3, 2])
})

test('contacts are not told where the carers have been', async () => {
  const { as, ids, plan } = organisation
  const { id } = await plan('2026-06-02 08:00', { carers: [ids.maeve] })
  const visitLocation = { startLocationLat: 53.27, startLocationLon: -9.05 }
  await as('maeve').put(`visits/${id}`, { nurse_id: ids.maeve, status: 'STARTED', visitLocation })
  const range = `${at('2026-06-01 00:00')}/${at('2026-06-30 00:00')}`
  for (const path of [
    `visits/${id}`,
    `visits/range/${ids.client}/${range}`,
    `api/v2/visits/client/${ids.client}/${range}`,
    `api/v2/visits/client/${range}`,
  ]) {
    const read = async (reader: 'manager' | 'contact') => {
      const [visit] = [(await as(reader).get(path)).body].flat()
      return (visit as VisitRecord).visitLocation.startLocationLat
    }
    expect([path, await read('manager'), await read('contact')]).toEqual([path, 53.27, 0])
  }
})

test('a report with an impossible value arrives without that value', async () => {
  const { as, ids, plan } = organisation
  const visit = await plan('2026-06-02 08:00', { carers: [ids.maeve] })
  const value = { id: null, visitId: visit.id, serviceElementId: elements.number, timestamp: 5 }
  const serviceValues = [{ ...value, value: '1'.repeat(2_000_000) }]
  const { status, body } = await as('maeve').put(
    `visits/${visit.id}`,
    says(visit, { notes: 'Tea', serviceValues }),
  )
  expect([status, body.notes]).toEqual([200, 'Tea'])
  expect(JSON.stringify(body).length).toBeLessThan(10_000)
})
