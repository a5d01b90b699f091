import { afterEach, expect, test, vi } from 'vitest'
import { TIME_HOUR, TIME_MINUTE } from '../../common/constants'
import type { Client } from '../../model/client/Client'
import { TestBackEnd } from '../../offline/backEnd.fixture'
import { settle } from '../../offline/device.fixture'
import { startPhone } from '../../offline/phone.fixture'

afterEach(() => vi.unstubAllGlobals())

const day = new Date(2027, 0, 4).getTime()

let time = day + 10 * TIME_HOUR

/** Opens the page, a minute after the one before: what came with a draft must not look like the present. */
async function open({ isFirstAnswerLost = false, knowsContract = 'true' } = {}) {
  const bodies: [path: string, body: Record<string, unknown>][] = []
  const answer = {
    visit: { id: 90, nurse_id: 7, plannedStartTime: day + 12 * TIME_HOUR },
    client: { id: 60 },
  }
  const backEnd = new TestBackEnd()
  const fetch = (url: string, call: RequestInit) => {
    if (call.method !== 'POST') return backEnd.fetch(url, call)
    bodies.push([url.replace('http://home/', ''), JSON.parse(call.body as string) as Record<string, unknown>])
    if (isFirstAnswerLost && bodies.length === 1) return Promise.reject(new TypeError('Connection lost'))
    return Promise.resolve(Response.json(answer))
  }
  time += TIME_MINUTE
  const phone = await startPhone({ fetch }, { time, properties: { knowsContract } })
  const { Client } = await import('../../model/client/Client')
  const { NewVisit } = await import('./NewVisit')
  const client = new Client({
    id: 5,
    firstnames: 'Una',
    lastname: 'Kelly',
    clientServiceInformation: {
      serviceEndDate: day + 20 * TIME_HOUR,
      serviceForm: { id: 3 },
      defaultVisitType: { id: 2 },
    } as Client['attributes']['clientServiceInformation'],
  })
  return { phone, bodies, client, visit: new NewVisit(day) }
}

test('a visit is sent only once, and is on the phone at once', async () => {
  const { phone, bodies, client, visit } = await open()
  await visit.create()
  expect(visit.creation.failure).toEqual(['Select client'])
  visit.selectClient(client)
  visit.change({ description: `${'Ring the bell. '.repeat(70)}No sugar!` })
  await visit.create()
  expect(visit.creation.failure).toEqual(['Visit instructions: Too long: 1000 characters at most'])
  visit.change({ description: 'No sugar!' })
  await Promise.all([visit.create(), visit.create()])
  expect(bodies).toEqual([
    [
      'visits/createVisitAndSlotForClientId/5',
      expect.objectContaining({ client_id: 5, nurse_id: 7, visitTypeId: 2, serviceFormId: 3 }),
    ],
  ])
  await settle()
  expect(await phone.pouchManager.copies('visits/')).toMatchObject([{ id: 90, before: {} }])
})

test('a visit whose answer was lost is sent again as the same one, and its new client is on the phone', async () => {
  const { phone, bodies, visit } = await open({ isFirstAnswerLost: true })
  visit.setNewClient(true)
  visit.change({ firstnames: 'Ailbhe', lastname: 'Brook' })
  await visit.create()
  expect(visit.creation.failure[0]).toBe('Connection error')
  await phone.clock.pass(TIME_MINUTE)
  await visit.create()
  expect([visit.creation.failure, bodies.length]).toEqual([[], 2])
  expect(bodies[0]![1]).toMatchObject({ draftedAt: expect.any(Number) })
  expect(bodies[1]).toEqual(bodies[0])
  await settle()
  expect(await phone.pouchManager.copies('visits/')).toMatchObject([{ id: 90 }])
  const { getClient } = await import('../../offline/ClientFactory')
  expect((await getClient(60)).getFullName()).toBe('Brook Ailbhe')
})

test('a back end that knows no drafts gets none, and the carer is told to look when its answer was lost', async () => {
  const { bodies, client, visit } = await open({ isFirstAnswerLost: true, knowsContract: 'false' })
  visit.selectClient(client)
  await visit.create()
  expect(bodies[0]![1]).not.toHaveProperty('draftedAt')
  expect(visit.creation.failure.join()).toContain('This may already be saved')
})

test('a slow answer takes the carer to the day only from the page of its own visit', async () => {
  const { visit } = await open()
  const { vl } = await import('../../common/vl')
  const { hashHistory } = await import('../../common/navigation/HashHistory')
  const { notifications } = await import('@mantine/notifications')
  const { NewVisit } = await import('./NewVisit')
  const navigate = vi.fn<() => Promise<void>>()
  Object.assign(vl, { router: { navigate } })
  const times = { plannedStartTime: day, plannedEndTime: day + TIME_HOUR }
  await visit.creation.run(times, () => Promise.resolve(null))
  expect(navigate).toHaveBeenCalledOnce()

  // The page of the next visit on that day has the same address.
  await visit.creation.run(times, async () => {
    await settle()
    hashHistory.run()
    new NewVisit(day).change({ description: 'Ring twice' })
    return null
  })
  expect(navigate).toHaveBeenCalledOnce()
  expect(new NewVisit(day).description).toBe('Ring twice')
  const show = vi.spyOn(notifications, 'show')
  await visit.creation.run(times, () => Promise.reject(new Error('Refused')))
  expect(show).toHaveBeenCalledOnce()
})

test('an event is created even if the back end returns nothing about it', async () => {
  const { visit } = await open()
  const { Task } = await import('../../model/visit/Task')
  const times = { plannedStartTime: day, plannedEndTime: day + TIME_HOUR }
  await visit.creation.run(times, () => Promise.resolve(new Task(times)))
  expect(visit.creation.failure).toEqual([])
})

test('the names of a new client stay when the start moves past the service of the client chosen before', async () => {
  const { bodies, client, visit } = await open()
  visit.selectClient(client)
  visit.setNewClient(true)
  visit.change({ firstnames: 'Ailbhe', lastname: 'Brook' })
  visit.setTimes({ plannedStartTime: day + 21 * TIME_HOUR, plannedEndTime: day + 22 * TIME_HOUR })
  await visit.create()
  expect(bodies[0]).toEqual([
    'visits/createClientAndVisitAndSlot',
    expect.objectContaining({
      client_id: null,
      newClientInfo: { firstnames: 'Ailbhe', lastname: 'Brook' },
      visitTypeId: null,
    }),
  ])
  visit.setNewClient(false)
  expect([visit.client, visit.clientLabel]).toEqual([null, '-- New client --'])
})

test('what is typed survives a reload, and is dropped when the page is left', async () => {
  const { client, visit } = await open()
  visit.selectClient(client)
  visit.change({ description: 'Ring twice' })
  const { Service } = await import('../../model/service/Service')
  visit.addService(new Service({ id: 4 }))

  const { visit: again } = await open()
  expect([again.clientLabel, again.visitTypeId, again.description]).toEqual(['Kelly Una', 2, 'Ring twice'])
  expect(again.addedServices.map(({ id }) => id)).toEqual([4])
  const { hashHistory } = await import('../../common/navigation/HashHistory')
  // The page is built again after a sign-in.
  again.creation.leave()
  expect((await open()).visit.description).toBe('Ring twice')
  hashHistory.fragment = 'visit/5'
  hashHistory.run()
  again.creation.leave()
  again.change({ description: 'Too late' })
  expect((await open()).visit).toMatchObject({ client: null, description: '' })
})

test('a visit whose answer was lost is still the same one after a reload', async () => {
  const { client, visit, bodies } = await open({ isFirstAnswerLost: true })
  visit.selectClient(client)
  await visit.create()
  const again = await open()
  expect(again.visit.creation.failure).toEqual(['This may already be saved. Check before you save again.'])
  await again.visit.create()
  expect(again.bodies).toEqual(bodies)
  expect((await open()).visit).toMatchObject({ client: null, creation: { failure: [] } })
})
