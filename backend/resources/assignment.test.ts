import { afterEach, expect, it, vi } from 'vitest'
import { setClock, setTime } from '../../src/common/clock'
import type { VisitRecord } from '../../src/model/visit/VisitRecord'
import { teamTable } from '../catalogueTables'
import { emptyClient } from '../clients'
import { at, testOrganisation } from '../visits/organisation.fixture'

afterEach(() => {
  vi.useRealTimers()
  setClock()
})

/** Maeve works from 7 to 15 on 10 June, Declan all day; it is 06:00 of that day. */
async function aMorning() {
  const organisation = testOrganisation()
  const { ids, as, backend } = organisation
  const manager = as('manager')
  const work = (nurseId: number, from: string, until: string) =>
    manager.post('workslots', {
      nurseId,
      slotStartTime: at(`2026-06-10 ${from}`),
      slotEndTime: at(`2026-06-10 ${until}`),
    })
  await work(ids.maeve, '07:00', '15:00')
  await work(ids.declan, '00:00', '23:00')
  setTime(at('2026-06-10 06:00'))

  const day = [at('2026-06-10 00:00'), at('2026-06-11 00:00')] as const
  /** The visits of the day, each with the hour of its planned start and its carers. */
  const shown = async () => {
    const { body } = await manager.get(`visits/rangeAll/${day.join('/')}`)
    const names = new Map<number | null, string>([
      [ids.maeve, 'maeve'],
      [ids.declan, 'declan'],
    ])
    return (body as VisitRecord[]).map((visit) => {
      const start = visit.plannedStartTime ?? visit.recurrenceInfo.slotStartTime!
      const carers = [visit.nurse_id, ...visit.additionalUsers].map((id) => names.get(id) ?? '-')
      return `${(start - day[0]) / 3_600_000} ${carers.join('+')}`
    })
  }
  const likes = (nurses: number[], unwantedNurses: number[] = []) => {
    const client = backend.clients.table.get(ids.client)!
    backend.clients.table.update({ ...client, nurses, unwantedNurses })
  }
  return { ...organisation, manager, day, shown, likes }
}

const preferred = (day: readonly number[], team: number | 'all' = 'all') =>
  `api/v2/visits/preferredCarerAllocate/${team}/${day[0]}/${day[1]! - 1}?useVisitPreferredCarerOnly=false`

it('gives visits to the first preferred carer who is working, free and welcome', async () => {
  const { manager, day, plan, shown, likes, ids } = await aMorning()
  likes([ids.maeve, ids.declan])
  await plan('2026-06-10 09:00')
  await plan('2026-06-10 09:00')
  await plan('2026-06-10 16:00', { requiredUsers: 2 })
  // A visit that is over stays as it is.
  await plan('2026-06-10 04:00')
  const { status, body } = await manager.get(preferred(day))
  expect([status, body.length]).toEqual([200, 3])
  expect(body[0]).toMatchObject({ status: 'NOT_STARTED', nurse_id: ids.maeve, id: expect.any(Number) })
  // Both nine o'clock visits have a one-hour slot.
  expect(await shown()).toEqual(['4 -', '9 maeve', '9.5 maeve', '16 declan'])

  likes([ids.maeve], [ids.maeve])
  await plan('2026-06-10 11:00')
  expect((await manager.get(preferred(day))).body).toEqual([])
  likes([])
  expect(await manager.get(preferred(day))).toMatchObject({
    status: 400,
    body: { errors: { 2004: expect.any(String) } },
  })
})

it('gives no visits to a carer in the rest of a night shift that began during an illness', async () => {
  const { manager, day, plan, likes, ids } = await aMorning()
  const night = { slotStartTime: at('2026-06-09 22:00'), slotEndTime: at('2026-06-10 07:00') }
  await manager.post('workslots', { nurseId: ids.maeve, ...night })
  const absence = { startTime: at('2026-06-08 08:00'), endTime: at('2026-06-09 23:59'), description: 'Sick' }
  const { body: ill } = await manager.post(`nurses/${ids.maeve}/interruptions`, absence)
  likes([ids.maeve])
  await plan('2026-06-10 06:00')
  expect((await manager.get(preferred(day))).body).toEqual([])
  await manager.del(`nurses/${ids.maeve}/interruptions/${ill.id}`)
  expect((await manager.get(preferred(day))).body).toHaveLength(1)
})

/** A weekly visit at ten. Maeve made last week's, at a quarter past ten. */
async function withPast(organisation: Awaited<ReturnType<typeof aMorning>>) {
  const { ids, backend } = organisation
  const past = await organisation.plan('2026-06-03 10:00', { carers: [ids.maeve], frequency: 'days: 7' })
  const stored = backend.visits.known(past.id)
  backend.visits.plant({
    ...stored,
    status: 'OK',
    plannedStartTime: at('2026-06-03 10:15'),
    plannedEndTime: at('2026-06-03 10:45'),
  })
}

it('gives visits to the carer who made them last, at the same time, and refuses if there are no past visits', async () => {
  const organisation = await aMorning()
  const { manager, day, shown, ids } = organisation
  const path = `api/v2/visits/copyAndOptimiseDay/${day[0]}/60`
  expect(await manager.get(path)).toMatchObject({
    status: 400,
    body: { errors: { 3011: expect.any(String) } },
  })
  await withPast(organisation)
  const among = (carers: string) =>
    manager.get(`api/v2/visits/copyAndOptimiseDayWithCarers/${day[0]}/60/-60/${carers}?team=all`)
  expect((await among('')).body).toEqual([])
  expect((await among(String(ids.declan))).body).toEqual([])
  expect((await manager.get(path)).body).toHaveLength(1)
  expect(await shown()).toEqual(['10.25 maeve'])
})

it('suggests similar past days, and copying one releases the visits that are in the way', async () => {
  const organisation = await aMorning()
  const { manager, day, shown, ids } = organisation
  await withPast(organisation)
  await organisation.plan('2026-06-10 10:42', { carers: [ids.maeve] })
  await organisation.plan('2026-06-10 12:00', { carers: [ids.maeve] })
  const { body } = await manager.get(`api/v2/visits/matchingDays/${day[0]}/90?limit=5`)
  const lastWeek = String(at('2026-06-03 00:00'))
  expect([body.slots, body.matches]).toEqual([3, { [lastWeek]: 1 }])
  expect(await shown()).toEqual(['10 -', '10.7 maeve', '12 maeve'])

  const suggestion = body.matchData[lastWeek]
  expect((await manager.put(`api/v2/visits/releaseAndAllocate/${day.join('/')}/1`, suggestion)).status).toBe(
    200,
  )
  // Visits that don't clash stay.
  expect(await shown()).toEqual(['10.25 maeve', '10.7 -', '12 maeve'])
  // Sent again without consent, the copy would take the visit from its carer.
  expect(await manager.put('api/v2/visits/releaseAndAllocate/', suggestion)).toMatchObject({
    status: 400,
    body: { errors: { 2007: expect.any(String) } },
  })
})

it.each([
  ['called in sick', { startTime: at('2026-06-10 07:00'), endTime: null, description: 'Sick' }],
  ['been archived', { enabled: false }],
])('copies no visits to a carer who has %s since the day was suggested', async (_, news) => {
  const organisation = await aMorning()
  const { manager, day, shown, ids } = organisation
  await withPast(organisation)
  const { body } = await manager.get(`api/v2/visits/matchingDays/${day[0]}/90?limit=5`)
  const suggestion = Object.values(body.matchData).flat() as object[]
  const carer = `nurses/${ids.maeve}`
  const told = 'enabled' in news ? manager.put(carer, news) : manager.post(`${carer}/interruptions`, news)
  expect((await told).status).toBe(200)
  const copied = await manager.put(`api/v2/visits/releaseAndAllocate/${day.join('/')}/1`, suggestion)
  expect(copied.status).toBe(200)
  expect(await shown()).toEqual(['10 -'])
})

it("copies one team's day around its carers' visits to clients of another team", async () => {
  const organisation = await aMorning()
  const { manager, day, shown, backend, ids } = organisation
  await withPast(organisation)
  const { clients, store, teamMembers } = backend
  const join = (client: number, teamName: string) =>
    teamMembers.setMembers('client', teamTable(store).insert({ teamName } as never).id, [client])
  const stranger = clients.table.insert({ ...emptyClient(), lastname: 'Elsewhere' }).id
  join(ids.client, 'North')
  join(stranger, 'South')
  await organisation.plan('2026-06-10 12:00', { carers: [ids.maeve], client_id: stranger })
  const copy = async () => {
    const { body } = await manager.get(`api/v2/visits/matchingDays/${day[0]}/90?limit=5`)
    const suggestion = Object.values(body.matchData).flat() as object[]
    return manager.put(`api/v2/visits/releaseAndAllocate/${day.join('/')}/1`, suggestion)
  }
  const clash = await organisation.plan('2026-06-10 10:00', { carers: [ids.maeve], client_id: stranger })
  expect((await copy()).status).toBe(200)
  expect(await shown()).toEqual(['10 maeve', '10 -', '12 maeve'])

  await manager.put(`api/v2/visits/release/${clash.id}`, clash)
  await copy()
  expect(await shown()).toEqual(['10 -', '10.25 maeve', '12 maeve'])
})

it('suggests a carer for only one visit at a time, around the events of the day', async () => {
  const organisation = await aMorning()
  const { manager, day, backend, ids } = organisation
  const madeAt = async (time: string, past: string) => {
    const { id } = await organisation.plan(`2026-06-03 ${time}`, {
      carers: [ids.maeve],
      frequency: 'days: 7',
    })
    const stored = backend.visits.known(id)
    const plannedStartTime = at(`2026-06-03 ${past}`)
    backend.visits.plant({ ...stored, plannedStartTime, plannedEndTime: plannedStartTime + 1_800_000 })
  }
  await madeAt('08:00', '08:00')
  await madeAt('08:30', '08:30')
  await madeAt('11:00', '11:00')
  const suggested = async () => {
    const { body } = await manager.get(`api/v2/visits/matchingDays/${day[0]}/90?limit=5`)
    const visits = Object.values(body.matchData).flat() as VisitRecord[]
    return visits.map(({ plannedStartTime }) => (plannedStartTime! - day[0]) / 3_600_000)
  }
  expect(await suggested()).toEqual([8, 8.5, 11])

  // Moved for this day only, so that it meets the next one.
  const { body: planned } = await manager.get(`visits/rangeAll/${day.join('/')}`)
  const [early] = planned as VisitRecord[]
  const slot = { slotStartTime: at('2026-06-10 08:15'), slotEndTime: at('2026-06-10 08:45') }
  const moved = { ...early, recurrenceInfo: { ...early!.recurrenceInfo, ...slot } }
  await manager.post('api/v2/visits?updateRecurrence=ONLY_THIS', moved)
  const meeting = { nurse_id: ids.maeve, taskType: { type: 'CARER_TASK' } }
  const times = { plannedStartTime: at('2026-06-10 11:15'), plannedEndTime: at('2026-06-10 12:00') }
  await manager.post('visits/task', { ...meeting, ...times })
  expect(await suggested()).toEqual([8.25])
})

it('copies nothing at all if one of the visits has been started', async () => {
  const organisation = await aMorning()
  const { manager, day, shown, backend, ids } = organisation
  await withPast(organisation)
  const other = await organisation.plan('2026-06-10 12:00')
  const { body } = await manager.get(`api/v2/visits/matchingDays/${day[0]}/90?limit=5`)
  const [suggested] = Object.values(body.matchData).flat() as VisitRecord[]
  const begun = await organisation.plan('2026-06-10 08:00', { carers: [ids.declan] })
  backend.visits.plant({ ...backend.visits.known(begun.id), status: 'STARTED' })
  const copy = [{ ...other, nurse_id: ids.maeve }, suggested, { ...begun, nurse_id: ids.maeve }]
  expect(await manager.put(`api/v2/visits/releaseAndAllocate/${day.join('/')}/1`, copy)).toMatchObject({
    status: 400,
    body: { errors: { 2008: expect.any(String) } },
  })
  expect(await shown()).toEqual(['8 declan', '10 -', '12 -'])
})

it('gives a carer a visit up to the last day of the certification that it requires, and not after', async () => {
  const { manager, day, plan, shown, likes, ids, backend } = await aMorning()
  likes([ids.maeve])
  const certify = (expires: string) => {
    const held = { id: 1, date: null, expires: at(expires), certification: { id: 3, name: 'Lifting' } }
    const account = backend.people.accounts.get(ids.maeve)!
    backend.people.save({ ...account, person: { ...account.person!, certifications: [held] } as never })
  }
  await plan('2026-06-10 09:00', { requiredCompliances: [3] })
  certify('2026-06-09 00:00')
  await manager.get(preferred(day))
  expect(await shown()).toEqual(['9 -'])
  certify('2026-06-10 00:00')
  await manager.get(preferred(day))
  expect(await shown()).toEqual(['9 maeve'])
})

it('finishes a smart assignment by itself and tells the office', async () => {
  const { manager, as, day, plan, shown, likes, ids, backend } = await aMorning()
  likes([ids.declan])
  await plan('2026-06-10 09:00')
  const range = { startDate: new Date(day[0]).toISOString(), endDate: new Date(day[1] - 1).toISOString() }
  expect((await manager.post('api/v1/optimization/optimize/', range)).status).toBe(200)
  // Everybody in the office sees that it is running.
  const running = async () => (await as('coordinator').get('api/v1/optimization/running')).body.optimizations
  expect(await running()).toEqual([
    { startDate: day[0], endDate: day[1] - 1, teamIds: null, startedAtDate: expect.any(Number) },
  ])
  backend.minute()
  expect(await shown()).toEqual(['9 -'])
  setTime(at('2026-06-10 06:01'))
  backend.minute()
  expect([await shown(), await running()]).toEqual([['9 declan'], []])
  const { notifications } = (await manager.get('api/v2/notifications')).body
  expect(notifications).toMatchObject([{ type: 'AUTOMATED_OPTIMIZATION_RUN', note: String(day[0]) }])
  await backend.app.close()
})

it('finishes the other smart assignments if one fails, and that one as soon as it can', async () => {
  const { manager, day, plan, shown, likes, ids, backend } = await aMorning()
  likes([ids.declan])
  await plan('2026-06-10 09:00')
  const [startDate, endDate] = day
  await manager.post('api/v1/optimization/optimize/', { startDate, endDate })
  await manager.post('api/v1/optimization/optimize/', { startDate, endDate: endDate + 1 })
  const running = async () => (await manager.get('api/v1/optimization/running')).body.optimizations.length
  setTime(at('2026-06-10 06:01'))
  vi.spyOn(backend.notifications, 'raise').mockImplementationOnce(() => {
    throw new Error('No room')
  })
  const logged = vi.spyOn(console, 'error').mockImplementation(() => {})
  backend.minute()
  logged.mockRestore()
  expect([await shown(), await running()]).toEqual([['9 declan'], 1])
  backend.minute()
  expect(await running()).toBe(0)
  await backend.app.close()
})
