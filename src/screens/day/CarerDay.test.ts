import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { TIME_HOUR, TIME_MINUTE } from '../../common/constants'
import { TestBackEnd } from '../../offline/backEnd.fixture'
import { settle } from '../../offline/device.fixture'
import { startPhone, type TestPhone } from '../../offline/phone.fixture'

const today = new Date(2027, 0, 4).getTime()
const at = (hours: number) => ({
  plannedStartTime: today + hours * 3_600_000,
  plannedEndTime: today + (hours + 1) * 3_600_000,
})

let backEnd: TestBackEnd
let phone: TestPhone

beforeEach(async () => {
  backEnd = new TestBackEnd()
  backEnd.plan(5, at(10))
  phone = await startPhone(backEnd)
})
afterEach(() => vi.unstubAllGlobals())

async function openDay(options = {}) {
  const { CarerDay } = await import('./CarerDay')
  const day = new CarerDay(options)
  const close = day.open()
  await settle()
  await phone.clock.pass(500)
  return { day, close }
}

test('the day is shown from the phone, and says how old it is while there is no network', async () => {
  const { day } = await openDay()
  await phone.clock.pass(2000)
  expect(day.shown?.length).toBe(1)
  expect(day.warning).toBeNull()

  backEnd.network = 'off'
  await phone.clock.pass(TIME_MINUTE)
  expect(day.warning).toMatch(/^No connection\. Updated: \d\d:\d\d/)
  expect(day.isRefreshing).toBe(false)
  await phone.clock.pass(11 * TIME_MINUTE)
  expect(day.warning).toBe('Last refreshed 12 min ago.')

  // Tapping "Refresh" removes nothing.
  day.refreshVisits()
  expect(day.shown?.length).toBe(1)
  await phone.clock.pass(500)
  expect(day.shown?.length).toBe(1)

  backEnd.network = 'on'
  await phone.clock.pass(TIME_MINUTE)
  expect(day.warning).toBeNull()
})

test('a day that is not on the phone is not taken for one without visits', async () => {
  backEnd.network = 'off'
  const { day } = await openDay()
  expect(day.shown?.length).toBe(0)
  expect(day.isMissing).toBe(true)
  backEnd.network = 'on'
  await phone.clock.pass(TIME_MINUTE)
  expect(day.shown?.length).toBe(1)
  expect(day.isMissing).toBe(false)
})

test('a day without visits stays one without network, but not overnight or for another carer', async () => {
  backEnd.plan(5, { nurse_id: 8 })
  const open = async () => {
    const { day, close } = await openDay()
    await phone.clock.pass(3000)
    close()
    return [day.shown?.length, day.isMissing]
  }
  expect(await open()).toEqual([0, false])
  backEnd.network = 'off'
  expect(await open()).toEqual([0, false])
  phone.clock.offset += 7 * TIME_HOUR
  expect(await open()).toEqual([0, true])

  backEnd.network = 'on'
  expect(await open()).toEqual([0, false])
  backEnd.network = 'off'
  phone.handOverTo(8)
  expect(await open()).toEqual([0, true])
})

test('tomorrow is on the phone before anybody has opened it', async () => {
  backEnd.plan(6, at(34))
  const { day } = await openDay()
  await phone.clock.pass(10_000)
  backEnd.network = 'off'
  await phone.clock.pass(TIME_MINUTE)
  day.nextDay()
  await phone.clock.pass(3000)
  expect([day.shown?.map(({ id }) => id), day.isMissing]).toEqual([[6], false])
})

test('a service catalogue that could not be loaded with the day is on the phone before the first visit opens', async () => {
  let failures = 1
  vi.stubGlobal('fetch', (url: string, options: RequestInit) => {
    if (!url.includes('/services')) return backEnd.fetch(url, options)
    if (backEnd.network === 'off' || failures-- > 0) return Promise.reject(new TypeError('Failed to fetch'))
    return Promise.resolve(Response.json([{ id: 4, nameEN: 'Medication' }]))
  })
  const { getServices } = await import('../../offline/ServiceFactory')
  await expect(getServices()).rejects.toThrow('services')
  await openDay()
  await phone.clock.pass(3000)
  backEnd.network = 'off'
  expect((await getServices()).map(({ id }) => id)).toEqual([4])
})

test('the next carer on a phone has tomorrow on it too', async () => {
  backEnd.plan(6, { ...at(34), nurse_id: 8 })
  for (const carer of [7, 8]) {
    phone.handOverTo(carer)
    const { close } = await openDay()
    await phone.clock.pass(10_000)
    close()
  }
  backEnd.network = 'off'
  const { day } = await openDay()
  day.nextDay()
  await phone.clock.pass(3000)
  expect([day.shown?.map(({ id }) => id), day.isMissing]).toEqual([[6], false])
})

test('the list keeps its day during a night over midnight, and opens at today in the morning', async () => {
  phone.clock.offset += 13 * TIME_HOUR
  const evening = await openDay()
  expect(evening.day.startDate.getTime()).toBe(today)
  evening.close()
  phone.clock.offset += 4 * TIME_HOUR
  const night = await openDay()
  expect(night.day.startDate.getTime()).toBe(today)
  phone.clock.offset += 3 * TIME_HOUR
  phone.vent.fire('global:focus')
  expect(night.day.startDate.getTime()).toBe(today)
  phone.clock.offset += 4 * TIME_HOUR
  // A list that stays open goes on to today as well.
  phone.vent.fire('global:focus')
  expect(night.day.startDate).toEqual(new Date(2027, 0, 5))
  night.day.prevDay()
  night.close()
  phone.clock.offset += 7 * TIME_HOUR
  expect((await openDay()).day.startDate).toEqual(new Date(2027, 0, 5))
})

test('a refusal by the back end does not count as a lost connection', async () => {
  const { day } = await openDay()
  await phone.clock.pass(2000)
  backEnd.network = 'refused'
  await phone.clock.pass(TIME_MINUTE)
  expect(day.warning).toBe('Update unsuccessful')
})

test('the chosen day stays until a sign-in asks for today', async () => {
  const first = await openDay()
  first.day.nextDay()
  expect(first.day.isToday).toBe(false)
  await phone.clock.pass(500)
  expect(first.day.shown?.length).toBe(0)
  first.close()

  const again = await openDay()
  expect(again.day.startDate).toEqual(new Date(2027, 0, 5))
  again.close()
  const { day } = await openDay({ resetDay: true })
  expect(day.isToday).toBe(true)
  expect(day.shown?.length).toBe(1)
})

test('a visit that reaches into the next day does not make that day complete', async () => {
  backEnd.plan(6, { plannedStartTime: today + 22 * 3_600_000, plannedEndTime: today + 30 * 3_600_000 })
  backEnd.plan(7, at(33))
  const { day } = await openDay()
  backEnd.network = 'off'
  day.nextDay()
  await phone.clock.pass(3000)
  expect([day.shown?.length, day.isMissing]).toEqual([1, true])
  backEnd.network = 'on'
  await phone.clock.pass(TIME_MINUTE)
  expect(day.shown?.get(7)).toBeDefined()
  expect(day.isMissing).toBe(false)
})
