import { expect, it } from 'vitest'
import type { WorkShiftRecord } from '../../src/model/work/WorkRecord'
import { testBackend } from '../backend.fixture'
import { at as inSummer, testOrganisation } from '../visits/organisation.fixture'

// Winter in Dublin, where the organisation is.
const at = (text: string) => Date.parse(`${text.replace(' ', 'T')}:00Z`)

async function open() {
  const manager = await testBackend().as('manager')
  const times = async (from: string, to: string) => {
    const { body } = await manager('GET', `api/v2/workSlots/${at(`${from} 00:00`)}/${at(`${to} 00:00`)}`)
    return (body.workSlots as { nurseId: number; slotStartTime: number }[])
      .filter(({ nurseId }) => nurseId === 32)
      .map(({ slotStartTime }) => new Date(slotStartTime).toISOString().slice(5, 16).replace('T', ' '))
  }
  return { manager, times }
}

const early = {
  nurseId: 32,
  slotStartTime: at('2026-01-05 07:00'),
  slotEndTime: at('2026-01-05 15:00'),
  frequency: 'weekdays: 1,3',
}

it('changes a repeating working time from a day on, and leaves the weeks before as they were', async () => {
  const { manager, times } = await open()
  const { body: id } = await manager('POST', 'workslots', early)
  const before = await times('2026-01-05', '2026-01-19')
  const late = {
    ...early,
    slotStartTime: at('2026-01-05 14:00'),
    slotEndTime: at('2026-01-05 22:00'),
    frequency: 'weekdays: 2',
  }
  const { body } = await manager('PUT', `workslots/${id}?from=${at('2026-01-19 00:00')}`, late)
  expect(body.id).not.toBe(id)
  expect(await times('2026-01-05', '2026-01-19')).toEqual(before)
  expect(await times('2026-01-19', '2026-02-02')).toEqual(['01-20 14:00', '01-27 14:00'])

  await manager('DELETE', `workslots/${body.id}?from=${at('2026-01-26 00:00')}`)
  expect(await times('2026-01-05', '2026-02-09')).toEqual([...before, '01-20 14:00'])
})

it('keeps the turn of every second week', async () => {
  const { manager, times } = await open()
  const { body: id } = await manager('POST', 'workslots', { ...early, frequency: 'weekdays: 1;weeks: 2' })
  await manager('PUT', `workslots/${id}?from=${at('2026-01-12 00:00')}`, {
    ...early,
    slotStartTime: at('2026-01-05 08:00'),
    frequency: 'weekdays: 1;weeks: 2',
  })
  expect(await times('2026-01-05', '2026-02-09')).toEqual(['01-05 07:00', '01-19 08:00', '02-02 08:00'])
})

it('ends the working times of a carer who is archived, and leaves what has begun to be reported', async () => {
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
  await as('manager').put(`nurses/${ids.maeve}`, { enabled: false })
  const range = `${inSummer('2026-06-16 00:00')}/${inSummer('2026-06-26 00:00')}`
  const { body } = await as('manager').get(`api/v2/workShifts/range/${range}`)
  expect(body.map((shift: WorkShiftRecord) => shift.plannedStartTime)).toEqual(
    ['2026-06-16 08:00', '2026-06-16 22:00', '2026-06-17 08:00'].map(inSummer),
  )
})
