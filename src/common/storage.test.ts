import { afterEach, beforeEach, expect, test } from 'vitest'
import { setClock } from './clock'
import { TIME_DAY } from './constants'
import { pageEvents, reqres, vent } from './events'
import { storage } from './storage'
import { vl } from './vl'

let time: number
beforeEach(() => {
  time = 1_000_000
  setClock({ now: () => time, setTimeout: () => 0, clearTimeout: () => undefined })
  storage.write({ id: 'day', value: 5 })
  storage.write({
    id: 'choice',
    value: 'a',
    resetOnLogout: false,
    resetOnRefresh: true,
    maxAge: 7 * TIME_DAY,
  })
  storage.write({ id: 'layout', value: 'b', resetOnLogout: false, resetOnUserChange: false })
})
afterEach(() => setClock())

const held = () => ['day', 'choice', 'layout'].filter((id) => storage.read(id))

test.each<[string, number, () => unknown, string[]]>([
  ['locking the phone', 6, () => vent.fire('login:lockScreenActive'), ['day', 'choice', 'layout']],
  ['locking the phone', 8, () => vent.fire('login:lockScreenActive'), ['day', 'layout']],
  ['signing out', 0, () => vent.fire('logout'), ['choice', 'layout']],
  ['the request to clean up', 8, () => reqres.request('cache:clear'), ['layout']],
  ['another user', 0, () => vent.fire('login', { userChanged: true }), ['layout']],
  ['the same user', 8, () => vent.fire('login'), ['day', 'choice', 'layout']],
  ['a refresh', 0, () => storage.clear(), ['day', 'layout']],
])('after %s on day %d', (_, days, happen, left) => {
  time += days * TIME_DAY
  happen()
  expect(held()).toEqual(left)
})

test('writing a value again resets its age and its rules', () => {
  time += 5
  storage.write({ id: 'choice', value: 'c' })
  expect(storage.read('choice')).toEqual({
    id: 'choice',
    value: 'c',
    resetOnLogout: true,
    resetOnUserChange: true,
    resetOnRefresh: false,
    createdAt: time,
  })
})

test("a draft survives the end of its author's session, but not a sign-out by hand", () => {
  const openAs = (id: number) => void Object.assign(vl, { user: { get: () => id } })
  const signIn = (id: number) => {
    openAs(id)
    vent.fire('login')
  }
  signIn(3)
  storage.writeDraft('note', 'The lock sticks')
  vent.fire('logout')
  signIn(3)
  expect(storage.read('note')?.value).toBe('The lock sticks')
  // The app was closed during the sign-in.
  openAs(4)
  expect(storage.read('note')).toBeUndefined()
  signIn(4)
  openAs(3)
  expect(storage.read('note')).toBeUndefined()
  storage.writeDraft('note', 'Another one')
  storage.forgetDrafts()
  expect([storage.read('note'), held()]).toEqual([undefined, ['choice', 'layout']])
})

test("a full device makes room and stores a cached record, but doesn't retry a remembered choice", async () => {
  const setItem = localStorage.setItem
  let isFull = true
  localStorage.setItem = (key, value) => {
    if (isFull) throw new DOMException('full', 'QuotaExceededError')
    setItem(key, value)
  }
  const stop = pageEvents.on('storage:quotaExceeded', () => (isFull = false))
  try {
    storage.write({ id: 'day', value: 6 })
    expect(storage.read('day')?.value).toBe(5)
    isFull = true
    storage.cacheModel('visit', 'visits/5', { id: 5 })
    expect(await storage.fetchModel('visits/5')).toMatchObject({ model: { id: 5 }, updatedAt: time })
    storage.destroyModel('visit', 'visits/5')
    await expect(storage.fetchModel('visits/5')).rejects.toBeUndefined()
  } finally {
    stop()
    localStorage.setItem = setItem
  }
})

test('a full device without stored values can be locked', () => {
  localStorage.clear()
  const { setItem } = localStorage
  localStorage.setItem = () => {
    throw new DOMException('full', 'QuotaExceededError')
  }
  expect(() => vent.fire('login:lockScreenActive')).not.toThrow()
  localStorage.setItem = setItem
})

test('a draft that only just fitted on the device can be removed', () => {
  const { setItem } = localStorage
  let isFull = false
  localStorage.setItem = (key, value) => {
    if (isFull) throw new DOMException('full', 'QuotaExceededError')
    setItem(key, value)
    isFull = true
  }
  storage.writeDraft('note', 'The lock sticks')
  localStorage.setItem = setItem
  storage.remove('note')
  expect(storage.read('note')).toBeUndefined()
})

test('on request, managers write the data that they hold back', () => {
  let dirty = true
  const manager = {
    _isDirty: () => dirty,
    _isSaveDirty: () => dirty,
    _doCacheData: () => void (dirty = false),
  }
  storage.registerManager('plan', manager)
  expect(storage.testIfClean()).toBe(false)
  expect(reqres.request('storage:cache')).toEqual({ managers: 1, dirty: ['plan'] })
  expect(reqres.request('storage:cache')).toEqual({ managers: 1, dirty: [] })
  storage.unRegisterManager('plan')
  expect(storage.testIfClean()).toBe(true)
})

test('the status bar is told when loading starts and ends', () => {
  const heard: string[] = []
  const stops = (['data:fetchStarted', 'data:fetchCleared'] as const).map((name) =>
    vent.on(name, () => heard.push(name)),
  )
  expect(reqres.request('data:beginFetch', 2)).toBe(2)
  expect(reqres.request('data:endFetch', 3)).toBe(0)
  expect(heard).toEqual(['data:fetchStarted', 'data:fetchCleared'])
  for (const stop of stops) stop()
})
