import { beforeEach, expect, it, vi } from 'vitest'
import { Client } from '../../../model/client/Client'
import { Certification } from '../../../model/user/Certification'
import { openOffice } from '../../../model/office.fixture'
import { Form } from '../Form'
import { AddressPlace } from './AddressPlace'

type Office = Awaited<ReturnType<typeof openOffice>>
let office: Office
let form: Form<Client>
let place: AddressPlace
let before: { latitude: number; longitude: number }

const present = () => ({ latitude: place.latitude, longitude: place.longitude })

beforeEach(async () => {
  office = await openOffice('manager')
  form = new Form(await new Client({ id: 9 }).fetch())
  place = new AddressPlace(form, 'clientAddress')
  before = present() as typeof before
  const stop = place.follow()
  return stop
})

it('looks up a changed street before it is saved, and restores the old place if the street is typed back', async () => {
  const road = form.get('clientAddress.addressRoad')
  form.set('clientAddress.addressRoad', '5 Weaver Row')
  await place.settle()
  expect(present()).not.toEqual(before)
  expect(place.latitude).toBeGreaterThan(0)
  form.set('clientAddress.addressRoad', road)
  await place.settle()
  expect([present(), form.changes]).toEqual([before, []])
})

it('looks up an address without a place when its record is saved', async () => {
  const ask = await office.as('admin')
  const client = await ask('GET', 'clients/9')
  const clientAddress = { ...client.clientAddress, latitude: 0, longitude: 0 }
  await ask('PUT', 'clients/9', { ...client, clientAddress })
  form = new Form(await new Client({ id: 9 }).fetch())
  place = new AddressPlace(form, 'clientAddress')
  await place.settle()
  expect(await form.save()).toBe(true)
  expect((await ask('GET', 'clients/9')).clientAddress).toMatchObject(before)
})

it('leaves a record without an address alone', async () => {
  const certification = new Form(new Certification({ name: 'First aid' }))
  await new AddressPlace(certification, '').settle()
  expect(certification.changes).toEqual([])
})

it("has no place for an address that isn't found, until the user sets one", async () => {
  office.network = ({ path }, go) =>
    path.startsWith('outside/geocode')
      ? Promise.resolve(Response.json({ status: 'ZERO_RESULTS', results: [] }))
      : go()
  form.set('clientAddress.addressRoad', '5 Nowhere')
  await place.settle()
  expect(present()).toEqual({ latitude: 0, longitude: 0 })
  place.set({ latitude: 53.8, longitude: -9.1 })
  await place.settle()
  expect(present()).toEqual({ latitude: 53.8, longitude: -9.1 })
})

it('ignores a late answer for an address that has changed since', async () => {
  const held: (() => void)[] = []
  office.network = async ({ path }, go) => {
    const answer = await go()
    if (path.includes('Weaver')) await new Promise<void>((resolve) => void held.push(resolve))
    return answer
  }
  form.set('clientAddress.addressRoad', '5 Weaver Row')
  const first = place.settle()
  await vi.waitFor(() => expect(held).toHaveLength(1))
  form.set('clientAddress.addressRoad', '7 Kiln Park')
  await place.settle()
  const found = present()
  held[0]!()
  await first
  expect(present()).toEqual(found)
})

it('stops searching if the street is typed back during the search', async () => {
  const road = form.get('clientAddress.addressRoad')
  form.set('clientAddress.addressRoad', '5 Weaver Row')
  const search = place.settle()
  form.set('clientAddress.addressRoad', road)
  await search
  expect([present(), place.isSearching]).toEqual([before, false])
})
