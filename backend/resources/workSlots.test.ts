import { expect, it } from 'vitest'
import { testBackend } from '../backend.fixture'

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
