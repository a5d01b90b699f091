import { expect, test } from 'vitest'
import { vl } from '../../common/vl'
import { MedicineCollection } from '../../model/medicine/Medicine'
import { openOffice } from '../../model/office.fixture'
import { loadClient } from './useClient'

test('a contact gets only their own clients, whatever address is typed', async () => {
  const office = await openOffice('contact')
  expect((await loadClient(1))?.get('firstnames')).toBe('Kathleen')
  await expect(new MedicineCollection({ clientId: 1 }).fetch()).resolves.toHaveLength(9)

  expect(await loadClient(6)).toBeNull()
  expect(vl.clientCollection!.map(({ id }) => id)).toEqual([2, 1])
  await expect(new MedicineCollection({ clientId: 6 }).fetch()).rejects.toMatchObject({ status: 403 })

  const manager = await office.as('manager')
  await manager('DELETE', `contacts/${vl.user.id}?clientId=1`)
  expect(await loadClient(1)).toBeNull()
})

test('an unknown client leaves no nameless entry in the list', async () => {
  const office = await openOffice()
  expect(await loadClient(999)).toBeNull()
  expect(await loadClient(NaN)).toBeNull()
  expect(vl.clientCollection).toHaveLength(0)

  office.network = () => Promise.reject(new TypeError('No network'))
  await expect(loadClient(1)).rejects.toMatchObject({ status: 0 })
  office.network = (_request, go) => go()
  const client = await loadClient(1)
  expect(vl.clientCollection!.get(1)).toBe(client)
})

test("opening a client loads a colleague's pinned note, and removes a client who no longer exists", async () => {
  const office = await openOffice()
  const client = (await loadClient(1))!
  const carer = await office.as('carer1')
  const note = { clientId: 1, note: 'Door code has changed' }
  await carer('POST', 'api/v1/clientnotes/addNewNote', note)
  expect((await loadClient(1))!.get('customerNotes').map((one) => one.note)).toContain(note.note)
  expect(vl.clientCollection!.get(1)).toBe(client)

  office.network = async () => Response.json({ errors: { 2003: '' } }, { status: 404 })
  expect(await loadClient(1)).toBeNull()
  expect(vl.clientCollection!.get(1)).toBeUndefined()
})
