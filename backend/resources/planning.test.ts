import { beforeEach, expect, test } from 'vitest'
import type { VisitRecord } from '../../src/model/visit/VisitRecord'
import { at, testOrganisation } from '../visits/organisation.fixture'

let office: ReturnType<typeof testOrganisation>
beforeEach(() => {
  office = testOrganisation()
})

const day = `${at('2026-06-18 00:00')}/${at('2026-06-19 00:00')}`

test('a board gets its whole day: stored visits, occurrences, night shifts, absences of carers and counts of done visits', async () => {
  const { as, ids, plan } = office
  const { get, post, put } = as('manager')
  const { maeve: nurseId, declan, client } = ids
  const first = await plan('2026-06-18 09:00', { carers: [nurseId] })
  await plan('2026-06-17 14:00', { frequency: 'days: 1' })
  await plan('2026-06-19 09:00')
  // The second time, the additional carer never came.
  for (const [start, status] of [
    ['2026-06-10 09:00', 'OK'],
    ['2026-06-11 09:00', 'NOT_STARTED'],
  ] as const) {
    const done = await plan(start, { carers: [declan, nurseId] })
    const additionalNurseActivities = done.additionalNurseActivities.map((one) => ({ ...one, status }))
    await put(`api/v2/visits/${done.id}`, { ...done, status: 'OK', additionalNurseActivities })
  }
  await post('workslots', {
    nurseId,
    slotStartTime: at('2026-06-17 22:00'),
    slotEndTime: at('2026-06-18 07:00'),
  })
  await post(`nurses/${declan}/interruptions`, { description: 'Sick', startTime: at('2026-06-16 00:00') })
  await post(`clients/${client}/interruptions`, { description: 'Away', startTime: at('2026-06-18 20:00') })

  const { body } = await get(`api/v3/workDataRange/${day}`)
  expect(body).toMatchObject({
    visits: [{ id: first.id, recurrenceInfo: { recurrence: { duration: 30 } } }, { id: null }],
    workSlots: [{ nurseId }],
    absences: [{ nurseId: declan, description: 'Sick' }],
  })
  expect(body.absences).toHaveLength(1)
  expect(body.visitCounts).toEqual([
    { nurseId: declan, clientId: client, visitCount: 2 },
    { nurseId, clientId: client, visitCount: 1 },
  ])
  const poll = await get(`api/v2/ping/manager/${day}`)
  expect(poll.body.pingData).toEqual([{ id: first.id, timestamp: first.revisionTimestamp }])
})

test('visits of a week view hold only what its cells show', async () => {
  const { as, ids, plan } = office
  const { id } = await plan('2026-06-18 09:00', { carers: [ids.maeve], description: 'Ring twice' })
  const { body } = await as('manager').get(`api/v3/workDataRange/partial/${day}`)
  const [visit] = body.visits as VisitRecord[]
  expect(visit).toMatchObject({ id, nurse_id: ids.maeve, plannedStartTime: at('2026-06-18 09:00') })
  expect([visit!.description, visit!.recurrenceInfo.recurrence]).toEqual([undefined, undefined])
  expect((await as('maeve').get(`api/v3/workDataRange/${day}`)).status).toBe(403)
})

test('open boards learn of new, changed and deleted absences and working times, but not of those that begin later', async () => {
  const { as, ids } = office
  const { get, post, put, del } = as('manager')
  const marks = async () => [
    (await get(`api/v2/ping/manager/${day}`)).body.seriesChanged,
    (await get(`api/v3/workDataRange/${day}`)).body.seriesChanged,
  ]
  let [mark] = await marks()
  async function isTold(change: () => Promise<{ status: number }>) {
    const before = mark
    expect((await change()).status).toBe(200)
    const [polled, loaded] = await marks()
    expect(loaded).toBe(polled)
    mark = polled
    return polled > before
  }
  const [today, tomorrow] = [at('2026-06-18 08:00'), at('2026-06-19 08:00')]
  const hours = (start: number) => ({
    nurseId: ids.maeve,
    slotStartTime: start,
    slotEndTime: start + 3_600_000,
  })
  for (const path of [`clients/${ids.client}/interruptions`, `nurses/${ids.maeve}/interruptions`]) {
    expect(await isTold(() => post(path, { startTime: tomorrow }))).toBe(false)
    expect(await isTold(() => post(path, { startTime: today }))).toBe(true)
    const [later, absence] = (await get(path)).body
    expect(await isTold(() => put(`${path}/${absence.id}`, { ...absence, endTime: tomorrow }))).toBe(true)
    expect(await isTold(() => del(`${path}/${absence.id}`))).toBe(true)
    expect(await isTold(() => put(`${path}/${later.id}`, { ...later, startTime: today }))).toBe(true)
    expect(await isTold(() => put(`${path}/${later.id}`, later))).toBe(true)
  }
  expect(await isTold(() => post('workslots', hours(tomorrow)))).toBe(false)
  expect(await isTold(() => post('workslots', hours(today)))).toBe(true)
  const [slot] = (await get(`api/v2/workSlots/${day}`)).body.workSlots
  expect(await isTold(() => del(`workslots/${slot.id}`))).toBe(true)
})

test('a board of many years is refused before anything is read', async () => {
  const { status, body } = await office.as('manager').get(`api/v3/workDataRange/0/${at('2026-06-18 00:00')}`)
  expect([status, body.visits]).toEqual([400, undefined])
})
