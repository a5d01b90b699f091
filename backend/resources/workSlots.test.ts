import { expect, it } from 'vitest'
import type { WorkShiftRecord } from '../../src/model/work/WorkRecord'
import { testBackend } from '../backend.fixture'
import { at as inSummer, testOrganisation } from '../visits/organisation.fixture'

// Winter in Dublin, where the organisation is.
const at = (text: string) => Date.parse(`${text.replace(' ', 'T')}:00Z`)

const span = (day: string, start: string, end: string) => ({
  slotStartTime: at(`${day} ${start}`),
  slotEndTime: at(`${day} ${end}`),
})

/** Creates a working time on Mondays and Wednesdays from 5 January, for a carer who has no other. */
async function open(more: object = {}) {
  const manager = await testBackend().as('manager')
  const slot = { nurseId: 32, ...span('2026-01-05', '07:00', '15:00'), frequency: 'weekdays: 1,3', ...more }
  const { body: id } = await manager('POST', 'workslots', slot)
  const times = async (from = '2026-01-05', to = '2026-01-26') => {
    const range = [from, to].map((day) => at(`${day} 00:00`)).join('/')
    const { body } = await manager('GET', `api/v2/workSlots/${range}?nurseId=32`)
    return (body.workSlots as { slotStartTime: number; slotEndTime: number }[])
      .toSorted((one, other) => one.slotStartTime - other.slotStartTime)
      .map(({ slotStartTime, slotEndTime }) =>
        [slotStartTime, slotEndTime]
          .map((time, place) =>
            new Date(time)
              .toISOString()
              .slice(place ? 11 : 8, 13)
              .replace('T', ' '),
          )
          .join('-'),
      )
  }
  const path = (day: string, scope = 'ALL_RECURRING') =>
    `workslots/${id}?from=${at(`${day} 00:00`)}&updateRecurrence=${scope}`
  return {
    manager,
    times,
    change: (day: string, body: object, scope?: string) => manager('PUT', path(day, scope), body),
    end: (day: string, scope?: string) => manager('DELETE', path(day, scope)),
  }
}

const whole = ['05 07-15', '07 07-15', '12 07-15', '14 07-15', '19 07-15', '21 07-15']

it('changes a repeating working time from a day on, and leaves earlier days as they were', async () => {
  const { times, change } = await open()
  expect(await times()).toEqual(whole)
  await change('2026-01-14', { frequency: 'weekdays: 3,5' })
  // A colleague whose screen still shows the old weekdays only sends what was changed there.
  await change('2026-01-14', span('2026-01-14', '14:00', '22:00'))
  expect(await times()).toEqual([...whole.slice(0, 3), '14 14-22', '16 14-22', '21 14-22', '23 14-22'])
})

it('ends a working time from a day on, with all changes to later days', async () => {
  const { times, change, end } = await open()
  await change('2026-01-14', span('2026-01-14', '09:00', '17:00'))
  await change('2026-01-21', span('2026-01-21', '10:00', '12:00'), 'ONLY_THIS')
  await end('2026-01-12')
  expect(await times('2026-01-05', '2026-06-01')).toEqual(whole.slice(0, 2))
  await end('2026-01-05')
  expect(await times()).toEqual([])
})

it('changes a single day or makes it a day off, which stays so when the others change', async () => {
  const { times, change, end } = await open()
  await change('2026-01-12', span('2026-01-12', '09:00', '12:00'), 'ONLY_THIS')
  await end('2026-01-14', 'ONLY_THIS')
  expect(await times()).toEqual([...whole.slice(0, 2), '12 09-12', ...whole.slice(4)])
  await change('2026-01-07', span('2026-01-07', '08:00', '16:00'))
  expect(await times()).toEqual(['05 07-15', '07 08-16', '12 09-12', '19 08-16', '21 08-16'])
})

it('changes a day with hours of its own together with all later ones', async () => {
  const { times, change } = await open()
  await change('2026-01-12', span('2026-01-12', '09:00', '12:00'), 'ONLY_THIS')
  await change('2026-01-12', { frequency: 'weekdays: 1' })
  expect(await times()).toEqual([...whole.slice(0, 2), '12 09-12', '19 07-15'])
  await change('2026-01-12', span('2026-01-12', '10:00', '12:00'))
  expect(await times()).toEqual([...whole.slice(0, 2), '12 10-12', '19 10-12'])
})

it('begins earlier if it is changed from a day before the first one', async () => {
  const { times, change } = await open(span('2026-01-12', '07:00', '15:00'))
  expect(await times()).toEqual(whole.slice(2))
  await change('2026-01-06', span('2026-01-12', '08:00', '15:00'))
  expect(await times()).toEqual(['07 08-15', '12 08-15', '14 08-15', '19 08-15', '21 08-15'])
})

it('ends at its usual clock time in the night when the clock skips its start', async () => {
  const { times } = await open({ ...span('2026-03-27', '01:30', '09:00'), frequency: 'days: 1' })
  // The clocks go forward at 01:00 on the 29th; these are hours of winter time.
  expect(await times('2026-03-28', '2026-03-31')).toEqual(['28 01-09', '29 01-08', '30 00-08'])
})

it('plans nothing after the last day', async () => {
  const { manager, times, change } = await open({ seriesEndTime: at('2026-01-13 00:00') })
  expect(await times()).toEqual(whole.slice(0, 3))
  await change('2026-01-07', { frequency: 'weekdays: 3' })
  expect(await times()).toEqual(whole.slice(0, 2))
  const friday = { frequency: 'weekdays: 5', seriesEndTime: at('2026-01-08 00:00') }
  const slot = { nurseId: 32, ...span('2026-01-05', '16:00', '20:00'), ...friday }
  expect((await manager('POST', 'workslots', slot)).status).toBe(400)
})

it('joins what two colleagues change on a day, and refuses changes that come too late', async () => {
  const { times, change, end } = await open()
  const { slotStartTime, slotEndTime } = span('2026-01-12', '09:00', '17:00')
  await change('2026-01-12', { slotStartTime }, 'ONLY_THIS')
  await change('2026-01-12', { slotEndTime }, 'ONLY_THIS')
  expect(await times('2026-01-12', '2026-01-13')).toEqual(['12 09-17'])
  await end('2026-01-14', 'ONLY_THIS')
  await end('2026-01-19')
  const left = await times()
  expect((await change('2026-01-14', span('2026-01-14', '09:00', '17:00'), 'ONLY_THIS')).status).toBe(404)
  expect((await change('2026-01-19', span('2026-01-19', '09:00', '17:00'), 'ONLY_THIS')).status).toBe(404)
  expect((await change('2026-01-21', span('2026-01-21', '09:00', '17:00'))).status).toBe(404)
  expect(await times()).toEqual(left)
})

it('can be continued after a break', async () => {
  const { times, change, end } = await open()
  await end('2026-01-08')
  await change('2026-01-19', { seriesEndTime: at('2026-01-21 00:00') })
  expect(await times()).toEqual(['05 07-15', '07 07-15', '19 07-15'])
})

it('keeps its rhythm of every second week', async () => {
  const { times, change } = await open({ frequency: 'weekdays: 1;weeks: 2' })
  await change('2026-01-12', span('2026-01-12', '08:00', '15:00'))
  expect(await times('2026-01-05', '2026-02-03')).toEqual(['05 07-15', '19 08-15', '02 08-15'])
})

it('asks before a carer is planned twice at the same time', async () => {
  const { manager, times, change } = await open()
  const evening = { nurseId: 32, ...span('2026-01-21', '15:00', '20:00') }
  const post = (slot: object) => manager('POST', 'workslots?allowOverlap=false', slot)
  expect((await post(evening)).status).toBe(200)
  const clash = await post({ ...evening, ...span('2026-01-14', '14:00', '20:00') })
  expect(clash).toMatchObject({ status: 409, body: { workSlots: [span('2026-01-14', '07:00', '15:00')] } })
  expect(await times()).toEqual([...whole, '21 15-20'])
  await change('2026-01-07', span('2026-01-07', '07:00', '16:00'))
  expect(await times()).toContain('21 07-16')
})

it('ends the working times of an archived carer, but keeps shifts that have begun, so that they can be reported', async () => {
  const { as, ids } = testOrganisation()
  // It is noon there.
  for (const [start, end, frequency] of [
    ['2026-06-16 08:00', '2026-06-16 16:00', 'days: 1'],
    ['2026-06-16 22:00', '2026-06-17 06:00', 'days: 1'],
    ['2026-06-19 08:00', '2026-06-19 16:00', null],
  ] as const) {
    const times = { slotStartTime: inSummer(start), slotEndTime: inSummer(end) }
    await as('manager').post('workslots', { nurseId: ids.maeve, frequency, ...times })
  }
  // Today, an evening shift was moved to the morning, and a morning shift to the evening.
  for (const [planned, today] of [
    ['18:00', '09:30'],
    ['10:00', '18:30'],
  ] as const) {
    const times = (start: string) => ({
      slotStartTime: inSummer(start),
      slotEndTime: inSummer(start) + 3_600_000,
    })
    const slot = { nurseId: ids.maeve, frequency: 'days: 1', ...times(`2026-06-17 ${planned}`) }
    const { body: id } = await as('manager').post('workslots', slot)
    await as('manager').put(`workslots/${id}?updateRecurrence=ONLY_THIS`, times(`2026-06-17 ${today}`))
  }
  await as('manager').put(`nurses/${ids.maeve}`, { enabled: false })
  const range = `${inSummer('2026-06-16 00:00')}/${inSummer('2026-06-26 00:00')}`
  const { body } = await as('manager').get(`api/v2/workShifts/range/${range}`)
  expect(body.map((shift: WorkShiftRecord) => shift.plannedStartTime)).toEqual(
    ['2026-06-16 08:00', '2026-06-16 22:00', '2026-06-17 08:00', '2026-06-17 09:30'].map(inSummer),
  )
})

it('refuses working times if they come from another system', async () => {
  const backend = testBackend()
  const [manager, admin] = [await backend.as('manager'), await backend.as('admin')]
  const slot = { nurseId: 32, ...span('2026-01-05', '07:00', '15:00') }
  const { body: id } = await manager('POST', 'workslots', slot)
  await admin('PUT', 'settings/1', { disableNurseSchedule: true })
  for (const answer of [
    await manager('POST', 'workslots', { ...slot, ...span('2026-01-06', '07:00', '15:00') }),
    await manager('PUT', `workslots/${id}`, span('2026-01-05', '09:00', '17:00')),
    await manager('DELETE', `workslots/${id}`),
  ])
    expect([answer.status, Object.keys(answer.body.errors)]).toEqual([400, ['2010']])
  const range = [at('2026-01-05 00:00'), at('2026-01-12 00:00')].join('/')
  const { body } = await manager('GET', `api/v2/workSlots/${range}?nurseId=32`)
  expect(body.workSlots).toMatchObject([slot])
})
