import { beforeEach, expect, test, vi } from 'vitest'
import { setClock } from '../common/clock'
import { vent } from '../common/events'
import { setSessionRefused } from '../common/session'
import { vl } from '../common/vl'
import { Collection } from './Collection'
import { Model } from './Model'
import { getClient, getClientSummaries, getClientWithoutFetch, loadSharedAnew } from './sharedData'

interface Person {
  id: number | null
  lastname?: string
}
class Client extends Model<Person> {}
class Clients extends Collection<Client> {
  protected make(values: Partial<Person>) {
    return new Client(values)
  }
  override url() {
    return 'clients'
  }
}

const fetch = vi.fn<(url: string) => Promise<Response>>()
const answerWith = (body: unknown, status = 200) =>
  fetch.mockImplementation(async () => new Response(JSON.stringify(body), { status }))
let time = 0

beforeEach(() => {
  fetch.mockReset()
  vi.stubGlobal('fetch', fetch)
  time = 1_000_000
  setClock({ now: () => time, setTimeout: () => 0, clearTimeout: () => undefined })
  vent.fire('logout')
  signIn()
})

function signIn() {
  const list = new Clients()
  Object.assign(vl, { clientCollection: list })
  return list
}

test('screens that ask at the same time share one request, and later ones get the fresh list', async () => {
  answerWith([{ id: 1 }])
  const lists = await Promise.all([getClientSummaries(), getClientSummaries(), getClientSummaries()])
  expect(new Set([...lists, await getClientSummaries(), vl.clientCollection]).size).toBe(1)
  expect(fetch).toHaveBeenCalledOnce()
})

test('a failed load fails for every caller, and the next call tries again', async () => {
  answerWith({}, 500)
  const failed = await Promise.allSettled([getClientSummaries(), getClientSummaries()])
  expect(failed.map(({ status }) => status)).toEqual(['rejected', 'rejected'])
  answerWith([{ id: 1 }])
  expect(await getClientSummaries()).toHaveLength(1)
  expect(fetch).toHaveBeenCalledTimes(2)
})

/** The returned function ends all waits, and returns how many seconds they took. */
function followTimers() {
  const timers = new Map<symbol, { run: () => void; ms: number }>()
  setClock({
    now: () => time,
    setTimeout(run, ms) {
      const timer = Symbol('timer')
      timers.set(timer, { run, ms })
      return timer
    },
    clearTimeout: (timer) => timers.delete(timer as symbol),
  })
  return async () => {
    const ended = [...timers.values()]
    timers.clear()
    for (const { run } of ended) run()
    await new Promise((resolve) => setTimeout(resolve))
    return ended.map(({ ms }) => ms / 1000)
  }
}

test('a list that could not be loaded is tried again until it is there, unless it was refused', async () => {
  const passTime = followTimers()
  answerWith({}, 503)
  await Promise.allSettled([getClientSummaries(), getClientSummaries()])
  await getClientSummaries().catch(() => undefined)
  localStorage.setItem('user', '{}')
  setSessionRefused(true)
  await passTime()
  expect(fetch).toHaveBeenCalledTimes(2)
  setSessionRefused(false)
  await passTime()
  expect(fetch).toHaveBeenCalledTimes(3)
  answerWith([{ id: 1 }])
  await passTime()
  expect(vl.clientCollection).toHaveLength(1)

  signIn()
  answerWith({}, 403)
  await getClientSummaries().catch(() => undefined)
  fetch.mockClear()
  await passTime()
  expect(fetch).not.toHaveBeenCalled()
})

test('a back end that keeps failing is asked less and less often', async () => {
  const passTime = followTimers()
  localStorage.setItem('user', '{}')
  answerWith({}, 503)
  await getClientSummaries().catch(() => undefined)
  const waits: number[] = []
  for (let tries = 0; tries < 6; tries++) waits.push(...(await passTime()))
  expect(waits).toEqual([20, 40, 80, 160, 300, 300])
})

test("the next user's list isn't loaded because the previous user's load fails late", async () => {
  const passTime = followTimers()
  let fail!: (reason: Error) => void
  fetch.mockImplementationOnce(() => new Promise((_resolve, reject) => (fail = reject)))
  const first = getClientSummaries()
  vent.fire('logout')
  signIn()
  localStorage.setItem('user', '{}')
  fail(new TypeError('Failed to fetch'))
  await expect(first).rejects.toThrow('error 0')
  await passTime()
  expect(fetch).toHaveBeenCalledOnce()
})

test('a list that could not be refreshed stays but remains out of date, so the next call tries again', async () => {
  answerWith([{ id: 1 }])
  const list = await getClientSummaries()
  time += 16 * 60_000
  answerWith({}, 500)
  await expect(getClientSummaries()).rejects.toThrow('500')
  expect([list.length, list.fetchTime]).toEqual([1, 1_000_000])
  answerWith([{ id: 1 }, { id: 2 }])
  expect(await getClientSummaries()).toHaveLength(2)
})

test('null counts as an empty list, and anything else that isn’t a list as a failure', async () => {
  answerWith({})
  await expect(getClientSummaries()).rejects.toThrow('no list')
  answerWith(null)
  expect(await getClientSummaries()).toHaveLength(0)
})

test('the next user never gets the list that the previous user was waiting for', async () => {
  let answerFirst!: (response: Response) => void
  fetch.mockImplementationOnce(() => new Promise((resolve) => (answerFirst = resolve)))
  const first = getClientSummaries()
  vent.fire('logout')
  const ownList = signIn()
  answerWith([{ id: 2 }])
  const second = getClientSummaries()
  answerFirst(new Response('[{"id":1}]'))
  expect((await first).get(1)).toBeDefined()
  expect(await second).toBe(ownList)
  expect(ownList.map(({ id }) => id)).toEqual([2])
})

test('a slow load undoes nothing that was saved, added or deleted in the meantime', async () => {
  const old = [{ id: 1, lastname: 'Old' }, { id: 2 }, { id: 3, lastname: 'Other' }]
  answerWith(old)
  const list = await getClientSummaries()
  time += 16 * 60_000
  let answer = () => {}
  fetch.mockImplementation(
    () => new Promise((resolve) => (answer = () => resolve(new Response(JSON.stringify(old))))),
  )
  const load = getClientSummaries()
  list.get(1)!.set({ lastname: 'New' } as never, { fromBackend: true })
  list.remove(list.get(2)!)
  list.add({ id: 4, lastname: 'Added' })
  answer()
  await load
  expect(list.toJSON().map(({ id, lastname }) => [id, lastname])).toEqual([
    [1, 'New'],
    [3, 'Other'],
    [4, 'Added'],
  ])
})

test('if a list is loaded twice at the same time, the later load counts', async () => {
  const answers: ((lastname: string) => void)[] = []
  fetch.mockImplementation(
    () => new Promise((resolve) => answers.push((lastname) => resolve(Response.json([{ id: 1, lastname }])))),
  )
  const list = vl.clientCollection!
  const loads = [list.refresh(), list.refresh()]
  answers[0]!('Old')
  await loads[0]
  answers[1]!('New')
  await loads[1]
  expect(list.toJSON()).toMatchObject([{ lastname: 'New' }])
})

test('a request for the list as it is now doesn’t reuse a load that began earlier', async () => {
  const answers: ((people: Person[]) => void)[] = []
  fetch.mockImplementation(
    () => new Promise((resolve) => answers.push((people) => resolve(new Response(JSON.stringify(people))))),
  )
  const earlier = getClientSummaries()
  const now = loadSharedAnew('clientCollection')
  answers[0]!([{ id: 1 }])
  await earlier
  await vi.waitFor(() => expect(answers).toHaveLength(2))
  answers[1]!([{ id: 1 }, { id: 2 }])
  expect(await now).toHaveLength(2)
})

test('a client is available at once and refreshed in the background, at most once in 15 minutes', async () => {
  answerWith({ id: 12, lastname: 'Virtanen' })
  const client = getClient('12abc')!
  expect(getClient(12)).toBe(client)
  await vi.waitFor(() => expect(client.get('lastname')).toBe('Virtanen'))
  time += 15 * 60_000
  getClient(12)
  expect(fetch).toHaveBeenCalledOnce()
  time += 1
  getClient(12)
  expect(fetch).toHaveBeenCalledTimes(2)
  expect(getClient('abc')).toBeNull()
})

test.each([
  ['{"errors":{"2003":"No such client"}}', false],
  ['', true],
])('after a 404 with the body "%s" the list still has the client: %s', async (body, stays) => {
  fetch.mockImplementation(async () => new Response(body, { status: 404 }))
  const client = getClient(5)!
  await vi.waitFor(() => {
    getClient(5)
    expect(fetch).toHaveBeenCalledTimes(2)
  })
  expect(vl.clientCollection!.has(client)).toBe(stays)
  expect(getClientWithoutFetch(5) === client).toBe(stays)
})
