import { beforeEach, describe, expect, it } from 'vitest'
import { openOffice } from '../office.fixture'
import { Interruption } from './Interruption'
import { InterruptionCollection } from './InterruptionCollection'

const at = (day: number, hours = 0) => new Date(2027, 2, day, hours).getTime()

it.each([
  ['until further notice', { startTime: at(1) }, {}],
  ['an end at the start', { startTime: at(1), endTime: at(1) }, { endTime: /must end after/ }],
  ['an end before the start', { startTime: at(2), endTime: at(1) }, { endTime: /must end after/ }],
  ['no start', { startTime: null, endTime: at(1) }, { startTime: /valid date/ }],
  ['an invalid end', { startTime: at(1), endTime: NaN }, { endTime: /valid date/ }],
])('checks the times of an absence: %s', (_, values, faults) => {
  const { messages = {} } = new Interruption(values).validate() ?? {}
  expect(messages).toEqual(
    Object.fromEntries(Object.entries(faults).map(([field, text]) => [field, expect.stringMatching(text)])),
  )
})

describe('on the back end', () => {
  let office: Awaited<ReturnType<typeof openOffice>>
  beforeEach(async () => {
    office = await openOffice('manager')
  })

  it('saves an absence below its client, also from a list, which is sorted by start', async () => {
    const absences = new InterruptionCollection(
      [
        { id: null, description: 'Later', startTime: at(300) },
        { id: null, description: 'Earlier', startTime: at(200), endTime: at(201) },
      ],
      { clientId: 3 },
    )
    expect(absences.map((absence) => absence.getDescription())).toEqual(['Earlier', 'Later'])
    const [earlier] = absences.models
    await earlier!.save()
    await earlier!.save({ description: 'Training' })
    const stored = () => new InterruptionCollection([], { clientId: 3 }).fetch()
    expect((await stored()).get(earlier!.id)?.toJSON()).toMatchObject({
      description: 'Training',
      client: 3,
      endTime: at(201),
    })
    await earlier!.destroy()
    expect((await stored()).get(earlier!.id)).toBeUndefined()
  })

  it('accepts an answer that is only the new id', async () => {
    office.network = () => Promise.resolve(new Response('77'))
    expect((await new Interruption({}, { clientId: 1 }).save()).url()).toBe('clients/1/interruptions/77')
  })
})
