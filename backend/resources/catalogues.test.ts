import { afterEach, describe, expect, it } from 'vitest'
import { setClock, setTime } from '../../src/common/clock'
import { holidaysOf } from '../holidays'
import { noon, testBackend } from '../backend.fixture'

afterEach(() => setClock())

it('gives new prices of a visit type their ids, also in the cells that refer to them', async () => {
  const admin = await testBackend().as('admin')
  const { visitType } = (await admin('GET', 'api/v1/visitType/2')).body
  const cell = { hour: '-04:00:00', isHoliday: true, priceId: null, priceUIID: 'new-1' }
  const prices = [{ UIID: 'new-1', name: 'Night', price: '12.5' }]
  const saved = await admin('PUT', 'api/v1/visitType/2', {
    visitType: { ...visitType, prices, timeTypes: [cell] },
  })
  const [price] = saved.body.visitType.prices
  expect(price).toEqual({ id: expect.any(Number), productId: 2, name: 'Night', price: 12.5, color: '' })
  expect(saved.body.visitType.timeTypes).toMatchObject([
    { hour: '-04:00:00', isHoliday: true, priceId: price.id },
  ])
})

it('keeps a deleted service for the visits that refer to it, and never gives an element id twice', async () => {
  const admin = await testBackend().as('admin')
  const all = async () =>
    (await admin('GET', 'services')).body as {
      id: number
      removed?: boolean
      serviceElements: { id: number; uiType: string; removed?: boolean }[]
    }[]
  const [first] = await all()
  const elements = [
    ...first!.serviceElements,
    { uiType: 'NUMBER', minValue: 1 },
    { id: 5, uiType: 'CHECKBOX' },
  ]
  await admin('PUT', 'services/1', { serviceElements: elements })
  const ids = (await all()).flatMap(({ serviceElements }) => serviceElements.map(({ id }) => id))
  expect(new Set(ids).size).toBe(ids.length)
  await admin('DELETE', 'services/1')
  expect((await all()).filter(({ removed }) => removed).map(({ id }) => id)).toEqual([1])
  expect((await admin('GET', 'services/1')).status).toBe(200)
  const search = await admin('GET', 'services/?nameEN=BLOOD&x=3')
  expect(search.body).toEqual([{ id: 2, nameFI: 'Verenpaine', nameEN: 'Blood pressure', hasImage: true }])
})

it('hides an element that is removed from a service, and never changes its type', async () => {
  const system = await testBackend().as('system')
  const { serviceElements } = (await system('GET', 'services/2')).body
  const [upper, lower] = serviceElements
  const sent = [{ ...lower, uiType: 'TEXTFIELD' }]
  const { body } = await system('PUT', 'services/2', { serviceElements: sent })
  expect(body.serviceElements).toEqual([lower, { ...upper, removed: true }])
  const back = await system('PUT', 'services/2', {
    serviceElements: [{ ...upper, removed: false }, lower],
  })
  expect(back.body.serviceElements).toEqual([{ ...upper, removed: false }, lower])
})

it('keeps country and time zone once there is a client or carer', async () => {
  const { as, backend } = testBackend()
  const admin = await as('admin')
  expect((await admin('PUT', 'settings/1', { timezone: 'Europe/Helsinki' })).body.errors).toHaveProperty(
    '2004',
  )
  expect((await admin('PUT', 'settings/1', { timezone: 'Europe/Dublin', country: 'IE' })).status).toBe(200)
  expect(backend.organisation.zone).toBe('Europe/Dublin')
})

it('leaves out deleted reasons unless they are asked for', async () => {
  const ask = await testBackend().as('carer1')
  const path = 'api/v1/Medication/medicine-administration-reason-codes'
  expect((await ask('GET', path)).body).toHaveLength(6)
  expect((await ask('GET', `${path}?includeDeleted=true`)).body).toHaveLength(7)
})

describe('holidays', () => {
  const isoDay = (day: number) => new Date(day * 86_400_000).toISOString().slice(0, 10)
  it.each([
    ['IE', 2026, 'Easter Monday', '2026-04-06'],
    ['IE', 2030, "St Brigid's Day", '2030-02-01'],
    ['GB', 2027, 'Boxing Day', '2027-12-28'],
    ['FI', 2026, 'Juhannuspäivä', '2026-06-20'],
    ['FI', 2025, 'Helatorstai', '2025-05-29'],
  ] as const)('%s %i %s', (country, year, name, date) => {
    const found = holidaysOf(country, year).find(({ description }) => description === name)
    expect(isoDay(found!.day)).toBe(date)
  })

  it('are added for each new year, and deleted ones stay deleted', async () => {
    const { as } = testBackend()
    const path = 'settings/global/publicHolidays'
    const list = async () =>
      (await (await as('admin'))('GET', `${path}/null`)).body as { id: number; date: number }[]
    const first = await list()
    expect([first.length, new Date(first[0]!.date).toISOString()]).toEqual([30, '2025-01-01T12:00:00.000Z'])
    await (
      await as('admin')
    )('DELETE', `${path}/${first[12]!.id}`)
    expect(await list()).toHaveLength(29)
    setTime(noon + 365 * 24 * 60 * 60_000)
    expect(new Date((await list()).at(-1)!.date).getUTCFullYear()).toBe(2028)
  })

  it('are added to those that the organisation has already entered', async () => {
    const { as } = testBackend()
    const path = 'settings/global/publicHolidays'
    const admin = await as('admin')
    for (const date of ['2028-03-01', '2028-03-17'])
      await admin('POST', path, { date, description: 'Founding day' })
    setTime(noon + 365 * 24 * 60 * 60_000)
    const later = await as('admin')
    const { body } = await later('GET', `${path}/IE`)
    const dates = (body as { date: number }[]).map(({ date }) => new Date(date).toISOString().slice(0, 10))
    expect(dates.filter((date) => date.startsWith('2028'))).toHaveLength(11)
    expect(new Set(dates).size).toBe(dates.length)
  })
})

it('accepts the service password of the settings, and never sends it', async () => {
  const admin = await testBackend().as('admin')
  const secret = { name: 'PSOPPassword', type: 'text', value: 'hush' }
  await admin('PUT', 'settings/properties/1', [secret, { name: 'lateWindowAlarm', type: 'text', value: 20 }])
  const { body } = await admin('GET', 'settings/1')
  expect(JSON.stringify(body)).not.toContain('hush')
  expect(body.properties).toContainEqual({ name: 'lateWindowAlarm', type: 'text', value: '20' })
  expect(body.properties.length).toBeGreaterThan(60)
})

it('overwrites a preference of the same name, but never another user’s', async () => {
  const { as } = testBackend()
  const [one, other] = [await as('carer1'), await as('carer2')]
  const preference = { name: 'helper.1', type: 'helper', value: 'true' }
  const { id } = (await one('POST', 'prefs', preference)).body
  expect((await one('POST', 'prefs', { ...preference, value: 'false' })).body.id).toBe(id)
  expect((await one('GET', 'prefs')).body).toEqual([{ ...preference, id, value: 'false' }])
  expect((await other('PUT', `prefs/${id}`, preference)).status).toBe(403)
})
