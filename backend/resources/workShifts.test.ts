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

test('a working time that is moved after its report gives no second shift', async () => {
  const { as, ids } = testOrganisation()
  const slot = {
    nurseId: ids.maeve,
    slotStartTime: at('2026-06-02 07:00'),
    slotEndTime: at('2026-06-02 15:00'),
  }
  const { body: id } = await as('manager').post('workslots', slot)
  const day = `workshifts/range/${ids.maeve}/${at('2026-06-02 00:00')}/${at('2026-06-03 00:00')}`
  const [shift] = (await as('maeve').get(day)).body
  await as('maeve').post('workshifts', { ...shift, status: 'OK' })
  await as('manager').put(`workslots/${id}`, { ...slot, slotStartTime: at('2026-06-02 08:00') })
  expect((await as('maeve').get(day)).body).toHaveLength(1)
})
