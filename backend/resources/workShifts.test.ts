import { expect, test } from 'vitest'
import type { WorkShiftRecord } from '../../src/model/work/WorkRecord'
import { at, testOrganisation } from '../visits/organisation.fixture'

test('each planned working time gives one shift, however often it is reported', async () => {
  const { as, ids, backend } = testOrganisation()
  const { body: slotId } = await as('manager').post('workslots', {
    nurseId: ids.maeve,
    slotStartTime: at('2026-03-26 22:00') + 3_600_000,
    slotEndTime: at('2026-03-27 07:00') + 3_600_000,
    frequency: 'days: 1',
  })
  const day = `${at('2026-06-02 00:00')}/${at('2026-06-03 00:00')}`
  const shifts = async () =>
    (await as('maeve').get(`workshifts/range/${ids.maeve}/${day}`)).body as WorkShiftRecord[]
  // Planned in winter time: night shifts begin and end at the same clock time in summer.
  expect((await shifts()).map((shift) => [shift.plannedStartTime, shift.plannedEndTime])).toEqual([
    [at('2026-06-01 22:00'), at('2026-06-02 07:00')],
    [at('2026-06-02 22:00'), at('2026-06-03 07:00')],
  ])

  const [shift] = await shifts()
  const report = {
    ...shift,
    status: 'OK',
    actualStartTime: at('2026-06-01 22:05'),
    travelReport: { distance: 4200 },
  }
  const { body: first } = await as('maeve').post('workshifts', report)
  const { body: second } = await as('declan').post('workshifts', { ...report, notes: 'Snow' })
  expect(second).toMatchObject({
    id: first.id,
    nurseId: ids.maeve,
    notes: 'Snow',
    travelReport: { distance: 4200, travelTime: 0 },
  })
  expect(backend.workTime.shifts.get(first.id)?.senderId).toBe(ids.declan)
  expect(second).not.toHaveProperty('senderId')
  expect((await as('maeve').post('workshifts', { ...report, nurseId: 4711 })).body.nurseId).toBe(ids.maeve)
  expect((await shifts()).map(({ id, status }) => [id, status])).toEqual([
    [first.id, 'OK'],
    [null, 'NOT_STARTED'],
  ])

  const { body: poll } = await as('maeve').get(`workshifts/pingForNurse/${ids.maeve}/${day}`)
  expect(poll).toEqual(
    (await shifts()).map(({ id, recurrenceInfo, revisionTimestamp: timestamp }) => ({
      id,
      ...recurrenceInfo,
      timestamp,
    })),
  )
  const named = await as('maeve').get(`workshifts/${slotId}/at/${at('2026-06-02 22:00')}`)
  expect(named.body).toEqual((await shifts())[1])
})

const statesOf = (shifts: WorkShiftRecord[]) => shifts.map(({ status }) => status)

/** Plans a working time for Maeve from 18 June, and reads the shifts of 18 and 19 June as the phones and the office see them. */
async function shiftsOfJune(frequency: string | null) {
  const { as, ids, backend } = testOrganisation()
  const range = `${at('2026-06-18 00:00')}/${at('2026-06-20 00:00')}`
  const shiftsOf = async (name: 'maeve' | 'declan') =>
    (await as(name).get(`workshifts/range/${ids[name]}/${range}`)).body as WorkShiftRecord[]
  const inOffice = async () => statesOf((await as('manager').get(`api/v2/workShifts/range/${range}`)).body)
  const times = (start: string, end: string) => ({ slotStartTime: at(start), slotEndTime: at(end) })
  const slot = { nurseId: ids.maeve, frequency, ...times('2026-06-18 08:00', '2026-06-18 16:00') }
  const { body: id } = await as('manager').post('workslots', slot)
  return { as, ids, shiftsOf, inOffice, times, id, slots: backend.workTime.slots }
}

test('a shift that was reported with its old times is not asked for again', async () => {
  const { as, shiftsOf, inOffice, times, id } = await shiftsOfJune('weekdays: 1,2,3,4,5')
  const [, friday] = await shiftsOf('maeve')
  const from = `from=${at('2026-06-19 00:00')}`
  await as('manager').put(`workslots/${id}?${from}`, times('2026-06-18 09:00', '2026-06-18 17:00'))
  const [, changed] = await shiftsOf('maeve')
  await as('maeve').post('workshifts', { ...friday, status: 'OK' })
  expect(statesOf(await shiftsOf('maeve'))).toEqual(['NOT_STARTED', 'OK'])
  expect(await inOffice()).toEqual(['NOT_STARTED', 'OK'])
  // Until its next poll, the phone also shows the new times.
  await as('maeve').post('workshifts', { ...changed, status: 'OK', notes: 'Once' })
  expect(await shiftsOf('maeve')).toMatchObject([{}, { status: 'OK', notes: 'Once' }])
  expect(await inOffice()).toEqual(['NOT_STARTED', 'OK'])
})

test('a reported shift is not asked for again when it is moved, but it is when a colleague gets it', async () => {
  const { as, ids, shiftsOf, inOffice, times, id } = await shiftsOfJune(null)
  const [reported] = await shiftsOf('maeve')
  await as('maeve').post('workshifts', { ...reported, status: 'OK' })
  await as('manager').put(`workslots/${id}`, times('2026-06-18 09:00', '2026-06-18 17:00'))
  expect(statesOf(await shiftsOf('maeve'))).toEqual(['OK'])
  expect(await inOffice()).toEqual(['OK'])

  await as('manager').put(`workslots/${id}`, {
    nurseId: ids.declan,
    ...times('2026-06-18 08:00', '2026-06-18 16:00'),
  })
  expect(statesOf(await shiftsOf('maeve'))).toEqual(['OK'])
  const [given] = await shiftsOf('declan')
  expect(given).toMatchObject({ status: 'NOT_STARTED', nurseId: ids.declan })
  // Declan's phone reads the shift by its working time, without Maeve's report.
  const named = await as('declan').get(`workshifts/${id}/at/${given!.recurrenceInfo!.origSlotStart}`)
  expect(named.body).toEqual(given)
  expect(await inOffice()).toEqual(['OK', 'NOT_STARTED'])
})

test('two shifts that overlap each need a report, as long as both are planned', async () => {
  const { as, ids, shiftsOf, inOffice, times, id } = await shiftsOfJune(null)
  // A colleague has entered the first one a second time.
  for (const [start, end] of [
    ['08:00', '16:00'],
    ['15:30', '20:00'],
  ])
    await as('manager').post('workslots', {
      nurseId: ids.maeve,
      ...times(`2026-06-18 ${start}`, `2026-06-18 ${end}`),
    })
  const [day] = await shiftsOf('maeve')
  await as('maeve').post('workshifts', { ...day, status: 'OK' })
  expect(statesOf(await shiftsOf('maeve'))).toEqual(['OK', 'NOT_STARTED'])
  expect(await inOffice()).toEqual(['OK', 'NOT_STARTED'])
  await as('manager').put(`workslots/${id}`, { nurseId: ids.declan })
  expect(statesOf(await shiftsOf('maeve'))).toEqual(['OK'])
})

test('two planned shifts that overlap for hours are both kept when they are reported', async () => {
  const { as, ids, shiftsOf, times } = await shiftsOfJune(null)
  const late = times('2026-06-18 10:00', '2026-06-18 18:00')
  await as('manager').post('workslots', { nurseId: ids.maeve, ...late })
  for (const shift of await shiftsOf('maeve'))
    await as('maeve').post('workshifts', { ...shift, status: 'OK' })
  expect(statesOf(await shiftsOf('maeve'))).toEqual(['OK', 'OK'])
})

test('a later shift is still asked for when the office deletes the plan of a reported one', async () => {
  const { as, ids, shiftsOf, times, id, slots } = await shiftsOfJune(null)
  const late = times('2026-06-18 17:00', '2026-06-18 20:00')
  await as('manager').post('workslots', { nurseId: ids.maeve, ...late })
  const [day] = await shiftsOf('maeve')
  await as('maeve').post('workshifts', { ...day, status: 'OK' })
  slots.delete(id)
  expect(statesOf(await shiftsOf('maeve'))).toEqual(['OK', 'NOT_STARTED'])
})

test.each([
  ['the old one first', [0, 1]],
  ['the new one first', [1, 0]],
])('a shift that was deleted and entered again is reported once: %s', async (_, order) => {
  const { as, ids, shiftsOf, inOffice, times, id, slots } = await shiftsOfJune(null)
  const [old] = await shiftsOf('maeve')
  slots.delete(id)
  const anew = { nurseId: ids.maeve, ...times('2026-06-18 08:30', '2026-06-18 16:00') }
  await as('manager').post('workslots', anew)
  const evening = { nurseId: ids.maeve, ...times('2026-06-18 15:30', '2026-06-18 22:00') }
  await as('manager').post('workslots', evening)
  const [now, late] = await shiftsOf('maeve')
  // The phone was offline, and shows both.
  for (const place of order)
    await as('maeve').post('workshifts', { ...[old, now][place], status: 'OK', notes: `${place}` })
  await as('maeve').post('workshifts', { ...late, status: 'OK', notes: 'Evening' })
  expect(await shiftsOf('maeve')).toMatchObject([{ notes: `${order[1]}` }, { notes: 'Evening' }])
  expect(await inOffice()).toEqual(['OK', 'OK'])
})

test('a moved night shift and the early shift that it overlaps are both asked for and kept', async () => {
  const { as, shiftsOf, inOffice, times, id } = await shiftsOfJune('days: 1')
  const only = `workslots/${id}?updateRecurrence=ONLY_THIS&from=${at('2026-06-18 00:00')}`
  await as('manager').put(only, times('2026-06-18 23:00', '2026-06-19 08:30'))
  const [night, early] = await shiftsOf('maeve')
  await as('maeve').post('workshifts', { ...night, status: 'OK', notes: 'Night' })
  expect(await inOffice()).toEqual(['OK', 'NOT_STARTED'])
  await as('maeve').post('workshifts', { ...early, status: 'OK', notes: 'Early' })
  expect(await shiftsOf('maeve')).toMatchObject([{ notes: 'Night' }, { notes: 'Early' }])
})
