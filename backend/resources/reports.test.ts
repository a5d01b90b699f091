import { expect, test, vi } from 'vitest'
import { dayColumns, type DayColumn } from '../../src/model/settings/SettingsRecord'
import { holidayTable, teamTable, visitTypeTable } from '../catalogueTables'
import { sharesBetween } from '../reports/shares'
import type { Store } from '../store'
import { at, testOrganisation } from '../visits/organisation.fixture'

const june = '2026-06-01/2026-07-01'

/** `add` plans a visit. If it gets more than a visit type, it also saves the visit as done. */
async function testMonth() {
  const organisation = testOrganisation()
  const { backend, plan, as, ids } = organisation
  const manager = as('manager')
  async function add(start: string, carers: number[], more: Record<string, unknown> = {}) {
    const { visitTypeId, ...done } = more
    const visit = await plan(start, { carers, visitTypeId })
    if (!Object.keys(done).length) return visit
    const { body } = await manager.put(`api/v2/visits/${visit.id}?updateRecurrence=ONLY_THIS`, {
      status: 'OK',
      additionalNurseActivities: visit.additionalNurseActivities.map(({ id }) => ({ id, status: 'OK' })),
      ...done,
    })
    return body
  }
  const get = async (path: string) => (await manager.get(path)).body
  return { ...organisation, manager, add, get, carers: [ids.maeve, ids.declan], backend }
}

test('a visit by two carers counts once for the client and once for each carer, with the same billed time', async () => {
  const { add, get, ids, carers } = await testMonth()
  await add('2026-06-02 08:00', carers, { notes: 'Done' })
  await add('2026-06-03 08:00', [ids.maeve], { notes: 'Done', billableTime: 45 })
  expect(await get(`api/v2/reports/visits/summary/${june}`)).toMatchObject({
    rows: [{ clientId: ids.client, visits: 2, cancelled: 0, planned: 90, billed: 105 }],
  })
  const { rows } = await get(`api/v2/reports/visits/summary/forCarer/${june}`)
  expect(rows).toMatchObject([
    { nurseId: ids.maeve, visits: 2, billed: 75 },
    { nurseId: ids.declan, visits: 1, billed: 30 },
  ])
})

test('a visit counts entirely on the day on which it is planned to begin, even across the end of a month', async () => {
  const { add, get, ids } = await testMonth()
  await add('2026-06-30 23:50', [ids.maeve], { notes: 'Night' })
  await add('2026-05-31 23:50', [ids.maeve], { notes: 'Night' })
  expect((await get(`api/v2/reports/visits/summary/${june}`)).rows).toMatchObject([{ visits: 1, billed: 30 }])
  expect((await get('api/v2/reports/visits/summary/2026-07-01/2026-08-01')).rows).toEqual([])
})

test.each([
  ['later', '2026-06-02 08:00', '2026-06-20 08:00'],
  ['earlier', '2026-06-20 08:00', '2026-06-02 08:00'],
])('a visit that is moved %s while a month is read counts once', async (_name, from, to) => {
  const { add, backend, manager, ids } = await testMonth()
  const { id } = await add(from, [ids.maeve])
  const steps = sharesBetween(backend, at('2026-06-01 00:00'), at('2026-07-01 00:00'))
  for (let day = 1; day <= 10; day++) steps.next()
  const times = { plannedStartTime: at(to), plannedEndTime: at(to) + 1_800_000 }
  await manager.put(`api/v2/visits/${id}?updateRecurrence=ONLY_THIS`, times)
  let step = steps.next()
  while (!step.done) step = steps.next()
  expect(step.value).toMatchObject([{ visitId: id, plannedStartTime: at(to) }])
})

test('the day on which the clocks go back lasts until its own midnight', async () => {
  const { add, get, ids } = await testMonth()
  // 23:30 by winter time.
  await add('2026-10-26 00:30', [ids.maeve], { notes: 'Night' })
  expect((await get('api/v2/reports/visits/summary/2026-10-25/2026-10-26')).rows).toMatchObject([
    { visits: 1 },
  ])
  expect((await get('api/v2/reports/visits/summary/2026-10-26/2026-10-27')).rows).toEqual([])
})

test('unfinished visits are counted apart until they are done, cancelled or settled by hand', async () => {
  const { add, get, ids, manager } = await testMonth()
  const missed = await add('2026-06-02 08:00', [ids.maeve])
  await add('2026-06-02 10:00', [ids.maeve], { status: 'STARTED' })
  await add('2026-06-02 12:00', [])
  const summary = () => get(`api/v2/reports/visits/summary/${june}`)
  expect(await summary()).toEqual({ rows: [], leftOut: { notDone: 1, running: 1, unallocated: 1 } })
  // A visit without a carer is in nobody's pay.
  const ofCarers = (query: string) => get(`api/v2/reports/visits/summary/forCarer/${june}${query}`)
  expect((await ofCarers('')).leftOut.unallocated).toBe(1)
  expect((await ofCarers(`?nurseId=${ids.maeve}`)).leftOut.unallocated).toBe(0)
  const { visits } = await get(`api/v2/reports/visits/rangeAll/${june}?status=NOT_STARTED`)
  expect(visits).toMatchObject([{ visitId: missed.id, billed: 0 }])
  const unknown = await manager.get(`api/v2/reports/visits/rangeAll/${june}?status=__proto__`)
  expect(unknown.status).toBe(400)
  await manager.put(`api/v2/visits/${missed.id}?updateRecurrence=ONLY_THIS`, { billableTime: 20 })
  expect(await summary()).toMatchObject({ rows: [{ billed: 20 }], leftOut: { notDone: 0 } })
  // Nobody pays for a visit whose carer has been taken off.
  await manager.put(`api/v2/visits/${missed.id}?updateRecurrence=ONLY_THIS`, { nurse_id: null })
  expect(await summary()).toEqual({ rows: [], leftOut: { notDone: 0, running: 1, unallocated: 2 } })
})

test('an additional carer who was at a visit that the main carer cancelled has worked, but the visit is not billed', async () => {
  const { add, get, as, ids, carers } = await testMonth()
  const { id, additionalNurseActivities } = await add('2026-06-02 08:00', carers)
  const [start, end] = [at('2026-06-02 08:00'), at('2026-06-02 08:20')]
  const part = { visitId: id, nurseId: ids.declan, status: 'OK', startTime: start, endTime: end }
  await as('declan').put(`api/v1/additionalNurseActivity/${additionalNurseActivities[0].id}`, part)
  const cancellation = { cancellationReason: 'CLIENT_NOT_PRESENT' }
  await as('maeve').put(`visits/${id}`, { nurse_id: ids.maeve, status: 'CANCELLED', cancellation })

  const none = { visits: 0, cancelled: 1, planned: 0, reported: 0, billed: 0 }
  const byCarer = await get(`api/v2/reports/visits/summary/forCarer/${june}`)
  expect(byCarer.rows).toEqual([
    { nurseId: ids.maeve, ...none },
    { nurseId: ids.declan, ...none, reported: 20 },
  ])
  expect((await get(`api/v2/reports/visits/summary/${june}`)).rows).toEqual([
    { clientId: ids.client, ...none },
  ])
})

test('the bills of all invoice contacts, plus those without one, add up to the month', async () => {
  const { add, get, ids } = await testMonth()
  await add('2026-06-02 08:00', [ids.maeve], { notes: 'Done', serviceFormId: 1, billableTime: 20 })
  await add('2026-06-03 08:00', [ids.maeve], { notes: 'Done', billableTime: 45 })
  const billed = async (contact: string) =>
    (await get(`api/v2/reports/visits/summary/${june}?serviceFormId=${contact}`)).rows[0].billed as number
  expect([await billed('1'), await billed('none'), await billed('')]).toEqual([20, 45, 65])
})

test('a visit done by one of the two carers that it needs still lacks a carer, but is billed', async () => {
  const { add, get, ids, manager } = await testMonth()
  const { id } = await add('2026-06-02 08:00', [ids.maeve], { notes: 'Done', requiredUsers: 2 })
  const summary = () => get(`api/v2/reports/visits/summary/${june}`)
  expect(await summary()).toMatchObject({ rows: [{ visits: 1, billed: 30 }], leftOut: { unallocated: 1 } })
  const { visits } = await get(`api/v2/reports/visits/rangeAll/${june}?status=UNALLOCATED`)
  expect(visits).toMatchObject([{ visitId: id, nurseId: null, billed: 0 }])
  await manager.put(`api/v2/visits/${id}?updateRecurrence=ONLY_THIS`, { requiredUsers: 1 })
  expect((await summary()).leftOut.unallocated).toBe(0)
})

test('untouched visits of a series count as unallocated, but not while the client is away', async () => {
  const { backend, plan, get, ids } = await testMonth()
  await plan('2026-06-28 08:00', { frequency: 'days: 1' })
  const unallocated = async () =>
    (await get(`api/v2/reports/visits/summary/${june}`)).leftOut.unallocated as number
  expect(await unallocated()).toBe(3)
  const absence = { client: ids.client, description: 'Hospital', endTime: null }
  backend.absences.table.insert({ ...absence, startTime: at('2026-06-30 00:00') })
  expect(await unallocated()).toBe(2)
})

test('deleted visits, and carers who were taken off, no longer count', async () => {
  const { add, get, backend, manager, ids, carers } = await testMonth()
  const [deleted, changed] = [
    await add('2026-06-02 08:00', [ids.maeve], { notes: 'Done' }),
    await add('2026-06-03 08:00', carers, { notes: 'Done' }),
  ]
  backend.visits.hide(backend.visits.known(deleted.id))
  await manager.put(`api/v2/visits/${changed.id}?updateRecurrence=ONLY_THIS`, { additionalUsers: [] })
  const { rows } = await get(`api/v2/reports/visits/summary/forCarer/${june}`)
  expect(rows).toMatchObject([{ nurseId: ids.maeve, visits: 1, billed: 30 }])
})

/** Adds a visit type with two rates: 1 costs 30 an hour, 2 costs 41. `cells` are day, hour and rate. */
function addRates(
  store: Store,
  cells: [day: DayColumn, hour: string, priceId: number][],
  splitTimeGroups = true,
) {
  const noDay = Object.fromEntries(dayColumns.map((day) => [day, false])) as Record<DayColumn, boolean>
  visitTypeTable(store).insert({
    id: 1,
    identifier: null,
    integrationInfo: null,
    nameFI: 'Hoito',
    nameEN: 'Care',
    vat: 13.5,
    roundingMethod: 15,
    splitTimeGroups,
    prices: [
      { id: 1, productId: 1, name: 'Day', price: 30 },
      { id: 2, productId: 1, name: 'Evening', price: 41 },
    ],
    timeTypes: cells.map(([day, hour, priceId]) => ({
      ...noDay,
      [day]: true,
      visitTypeId: 1,
      hour,
      priceId,
    })),
  })
}

test("a bill has a line for each rate, by the organisation's clock", async () => {
  const { add, get, ids, backend } = await testMonth()
  addRates(backend.store, [
    ['isTuesday', '17:00:00', 1],
    ['isTuesday', '18:00:00', 2],
  ])
  // Summer time: 16:50 UTC.
  await add('2026-06-02 17:50', [ids.maeve], { visitTypeId: 1, notes: 'Done', billableTime: 40 })
  const { rows } = await get(`api/v2/reports/product/${june}`)
  expect(rows).toMatchObject([
    { visitTypeId: 1, priceId: 1, billed: 10, price: 30, sum: 5, vat: 0.68 },
    { visitTypeId: 1, priceId: 2, billed: 30, price: 41, sum: 20.5, vat: 2.77 },
  ])
})

test.each([
  [
    'all rates, each for its own minutes',
    true,
    '17:00',
    [
      { priceId: 1, billed: 15 },
      { priceId: 2, billed: 15 },
    ],
  ],
  ['one rate, that of its planned hour', false, '18:00', [{ priceId: 2, billed: 30 }]],
])('reported time that is billed has %s', async (_rates, isSplit, planned, rows) => {
  const { add, get, ids, backend } = await testMonth()
  const { organisation, store } = backend
  const isOn = { name: 'visitsUseActualTimeAsBilled', type: 'boolean', value: 'true' }
  organisation.save({ ...organisation.record, properties: [isOn] })
  const cells: Parameters<typeof addRates>[1] = [
    ['isTuesday', '17:00:00', 1],
    ['isTuesday', '18:00:00', 2],
  ]
  addRates(store, cells, isSplit)
  const times = { actualStartTime: at('2026-06-02 17:45'), actualEndTime: at('2026-06-02 18:15') }
  await add(`2026-06-02 ${planned}`, [ids.maeve], { visitTypeId: 1, ...times })
  expect((await get(`api/v2/reports/product/${june}`)).rows).toMatchObject(rows)
})

test('a public holiday has its own rate, unless the office has removed it', async () => {
  const { add, get, ids, backend } = await testMonth()
  addRates(backend.store, [
    ['isMonday', '10:00:00', 1],
    ['isHoliday', '10:00:00', 2],
  ])
  await add('2026-06-01 10:00', [ids.maeve], { visitTypeId: 1, notes: 'Done' })
  const rates = async () =>
    (await get(`api/v2/reports/product/${june}`)).rows.map(({ priceId }: { priceId: number }) => priceId)
  expect(await rates()).toEqual([2])
  const holidays = holidayTable(backend.store)
  const holiday = holidays.all().find(({ date }) => date === at('2026-06-01 12:00'))!
  holidays.update({ ...holiday, removed: true })
  expect(await rates()).toEqual([1])
})

test('a manager who is limited to teams finds nobody from other teams, whatever the address asks for', async () => {
  const { add, get, ids, backend } = await testMonth()
  const mark = { medicineId: 1, name: 'Burana', nurseId: ids.declan }
  const serviceValues = [{ serviceElementId: 15, value: JSON.stringify([mark]) }]
  await add('2026-06-02 08:00', [ids.declan, ids.maeve], { notes: 'Done', serviceValues })
  const { organisation, people, teamMembers, store } = backend
  const team = teamTable(store).insert({ teamName: 'South', description: '', uicolor: null }).id
  teamMembers.setTeams('carer', ids.maeve, [team])
  const account = people.accounts.get(ids.manager)!
  people.accounts.update({ ...account, person: { ...account.person!, allowedTeams: [team] } })
  // A manager's teams limit nothing until the organisation turns that on.
  expect((await get(`api/v2/reports/visits/summary/${june}`)).rows).toHaveLength(1)
  organisation.save({
    ...organisation.record,
    properties: [{ name: 'enableManagerLimitedTeams', type: 'boolean', value: 'true' }],
  })

  expect((await get(`api/v2/reports/visits/summary/${june}`)).rows).toEqual([])
  const { rows } = await get(`api/v2/reports/visits/summary/forCarer/${june}`)
  expect(rows).toMatchObject([{ nurseId: ids.maeve }])
  const { visits } = await get(`api/v2/reports/visits/rangeAll/${june}?by=carer&includeServiceValues=true`)
  expect(visits).toMatchObject([{ clientId: 0, nurseId: ids.maeve }])
  const given = visits[0].serviceValues.find(({ value }: { value: string }) => value.includes('Burana'))
  expect(JSON.parse(given.value)).toEqual([{ ...mark, nurseId: 0 }])
  expect((await get(`api/v2/reports/visits/rangeAll/${june}?by=carer&nurseId=${ids.declan}`)).visits).toEqual(
    [],
  )
  const notes = await get(`api/v1/diaryNoteReport/client/${ids.client}/${june}`)
  expect(notes.errors['2016']).toBeDefined()
})

test('notes about a client name their authors, from the office as well as carers', async () => {
  const { add, get, ids, backend } = await testMonth()
  await add('2026-06-02 08:00', [ids.maeve], { notes: 'Slept well' })
  backend.diary.table.insert({
    value: 'Called the daughter',
    timestamp: at('2026-06-02 12:00'),
    client_id: ids.client,
    targetUser_id: null,
    user_id: ids.manager,
    taggedClients: [],
    taggedUsers: [],
  })
  expect(await get(`api/v1/diaryNoteReport/client/${ids.client}/${june}`)).toMatchObject([
    { type: 'MESSAGE', userId: ids.manager, text: 'Called the daughter' },
    { type: 'VISIT', userId: ids.maeve, text: 'Slept well' },
  ])
})

test("a visit's notes name the carers who wrote them, even if a colleague has the visit now", async () => {
  const { get, ids, plan, as } = await testMonth()
  const give = (id: number, carer: number) =>
    as('manager').put(`api/v2/visits/${id}?updateRecurrence=ONLY_THIS`, { nurse_id: carer })
  const report = (name: 'maeve' | 'declan', visit: object & { id: number }, notes: string) =>
    as(name).put(`visits/${visit.id}`, { ...visit, nurse_id: ids[name], status: 'OK', notes })
  const [early, late, helped] = [
    await plan('2026-06-17 08:00', { carers: [ids.maeve] }),
    await plan('2026-06-17 10:00', { carers: [ids.maeve] }),
    await plan('2026-06-16 08:00', { carers: [ids.maeve, ids.declan], requiredUsers: 2 }),
  ]
  await report('maeve', early, 'Slept well')
  await give(early.id, ids.declan)
  // Maeve's phone was offline when the visit was given to Declan, and both went.
  await give(late.id, ids.declan)
  await report('maeve', late, 'Ate well')
  await report('declan', late, 'Sang a song')
  // Declan came to help, has the visit now, and only says when he was there.
  await report('maeve', helped, 'Fell')
  await give(helped.id, ids.declan)
  const [part] = helped.additionalNurseActivities
  await as('declan').put(`api/v1/additionalNurseActivity/${part!.id}`, { ...part, status: 'OK' })
  const notes = await get(`api/v1/diaryNoteReport/client/${ids.client}/${june}`)
  expect(notes.map((note: { userId: number; text: string }) => [note.userId, note.text])).toEqual([
    [ids.maeve, 'Ate well'],
    [ids.declan, 'Sang a song'],
    [ids.maeve, 'Slept well'],
    [ids.maeve, 'Fell'],
  ])
})

test('each planned working time gives one shift: reported, still open, or not expected because the carer is away', async () => {
  const { backend, get, ids } = await testMonth()
  const { workTime, absences } = backend
  const slot = workTime.slots.insert({
    nurseId: ids.maeve,
    slotStartTime: at('2026-06-28 22:00'),
    slotEndTime: at('2026-06-29 07:00'),
    frequency: 'days: 1',
    seriesStartTime: null,
    seriesEndTime: null,
    rootId: null,
    revisionTimestamp: 0,
    revisionUserId: null,
  })
  const shift = {
    nurseId: ids.maeve,
    plannedStartTime: at('2026-06-28 22:00'),
    plannedEndTime: at('2026-06-29 07:00'),
    actualStartTime: at('2026-06-28 22:00'),
    actualEndTime: at('2026-06-29 07:20'),
    status: 'OK',
    notes: null,
    travelReport: { distance: 1200, additionalPassengers: 0, travelTime: 600_000 },
    recurrenceInfo: { recurrenceId: slot.id, origSlotStart: at('2026-06-28 22:00') },
    revisionTimestamp: 1,
  } as const
  workTime.shifts.insert(shift)
  const absence = { nurseId: ids.maeve, description: '' }
  const midnight = at('2026-07-01 00:00')
  absences.table.insert({ ...absence, startTime: at('2026-06-30 12:00'), endTime: midnight })
  absences.table.insert({ ...absence, startTime: midnight, endTime: null })
  const shifts = await get(`api/v2/workShifts/range/${june}`)
  expect(shifts.map((shift: Record<string, unknown>) => [shift.status, shift.isAbsent ?? false])).toEqual([
    ['OK', false],
    ['NOT_STARTED', false],
    ['NOT_STARTED', true],
  ])
  // A night counts on the day on which it begins.
  expect(await get('api/v2/workShifts/range/2026-06-30/2026-07-01')).toHaveLength(1)
  // Travel is paid by the month, so the kilometres of all shifts add up.
  workTime.shifts.insert({ ...shift, plannedStartTime: at('2026-06-02 08:00') })
  const { travel } = await get(`api/v2/reports/visits/rangeAll/${june}?by=carer`)
  expect(travel).toEqual([{ nurseId: ids.maeve, distance: 2400, travelTime: 1_200_000 }])
})

test('a long list is sent in parts, complete and in order, so that nobody has to wait for all of it', async () => {
  const { backend, get, plan, ids } = await testMonth()
  const { visits } = backend
  const { id: _, ...stored } = visits.known((await plan('2026-06-02 08:00', { carers: [ids.maeve] })).id)
  backend.store.transaction(() => {
    for (let number = 1; number < 2500; number++) visits.table.insert({ ...stored, notes: `Visit ${number}` })
  })
  const written = vi.spyOn(JSON, 'stringify')
  const list = await get(`api/v2/reports/visits/rangeAll/${june}?includeServiceValues=true`)
  const lengths = written.mock.calls.map(([value]) => (Array.isArray(value) ? value.length : 0))
  written.mockRestore()
  expect(Math.max(...lengths)).toBe(1000)
  expect(list.visits.map(({ notes }: { notes: string | null }) => notes)).toEqual([
    null,
    ...Array.from({ length: 2499 }, (_one, index) => `Visit ${index + 1}`),
  ])
  expect(list.leftOut).toEqual({ notDone: 2500, running: 0, unallocated: 0 })
})
