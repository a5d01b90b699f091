import { expect, test } from 'vitest'
import { vl } from '../../common/vl'
import { Medicine, MedicineCollection } from '../../model/medicine/Medicine'
import { openOffice } from '../../model/office.fixture'
import { openForm } from './medicineForm'

test('refuses an instruction that is too long instead of cutting it off', async () => {
  await openOffice('manager')
  const [medicine] = (await new MedicineCollection({ clientId: 1 }).fetch()).models
  const form = openForm(medicine!, 1)
  form.set('dosageInstructions', '1 tablet every morning until Thursday, from Friday 2 tablets')
  expect([await form.save(), Object.keys(form.problems)]).toEqual([false, ['dosageInstructions']])
  form.set('dosageInstructions', '1 until Thursday, from Friday 2')
  expect(await form.save()).toBe(true)
})

test('if two users move a dose to different times of day, the second one is asked which counts', async () => {
  const office = await openOffice('manager')
  const { id } = await (
    await office.as('admin')
  )('POST', 'api/v1/medicines', {
    client_id: 9,
    name: 'Aspirin',
    morning: 1,
    medicationId: 1,
  })
  const load = async () => (await new MedicineCollection({ clientId: 9 }).fetch()).get(id)!
  const [own, other, third] = [await load(), await load(), await load()].map((one) => openForm(one, 9))
  own!.set('morning', null)
  own!.set('evening', 1)
  other!.set('morning', null)
  other!.set('night', 1)
  third!.set('additionalInfo', 'With water')
  await other!.save()
  expect([await third!.save(), await own!.save()]).toEqual([true, false])
  expect([...own!.conflicts]).toEqual([['evening', null]])
  own!.takeTheirs('evening')
  expect(await own!.save()).toBe(true)
  expect((await load()).attributes).toMatchObject({ morning: null, evening: null, night: 1 })
})

test('the second user is asked even if both move a dose at the same moment', async () => {
  const office = await openOffice('manager')
  const load = async () => (await new MedicineCollection({ clientId: 9 }).fetch()).at(0)!
  const [own, other] = [openForm(await load(), 9), openForm(await load(), 9)]
  own.set('evening', 2)
  other.set('night', 2)
  office.network = async ({ method }, go) => {
    if (method === 'PUT') {
      office.network = (_request, goOn) => goOn()
      await other.save()
    }
    return go()
  }
  expect([await own.save(), [...own.conflicts.keys()]]).toEqual([false, ['evening']])
})

test('the user corrects a dose without a question after a save whose answer was lost', async () => {
  const office = await openOffice('manager')
  const load = () => new MedicineCollection({ clientId: 9 }).fetch()
  const added = new Medicine({ client_id: 9, name: 'Aspirin', medicationId: 1 })
  for (const medicine of [added, (await load()).at(0)!]) {
    const form = openForm(medicine, 9)
    form.set('morning', 2)
    office.loseAnswers(medicine.isNew() ? 'POST' : 'PUT')
    await expect(form.save()).rejects.toThrow('error 0')
    office.network = (_request, go) => go()
    form.set('morning', null)
    form.set('evening', 2)
    expect([await form.save(), [...form.conflicts.keys()]]).toEqual([true, []])
    expect((await load()).get(medicine.id)!.attributes).toMatchObject({ morning: null, evening: 2 })
  }
})

test("on an organisation's own back end, a dose is corrected without a question as well", async () => {
  const office = await openOffice('manager')
  office.becomeOwn()
  const load = async () => (await new MedicineCollection({ clientId: 9 }).fetch()).at(0)!
  const form = openForm(await load(), 9)
  form.set('morning', 5)
  office.loseAnswers('PUT')
  await expect(form.save()).rejects.toThrow('error 0')
  office.network = (_request, go) => go()
  form.set('morning', 2)
  expect([await form.save(), (await load()).get('morning')]).toEqual([true, 2])
})

test('a dose can be changed on a back end that cannot read a single medicine', async () => {
  const office = await openOffice('manager')
  vl.settings().set('properties', [])
  office.network = async ({ method, path }, go) =>
    method === 'GET' && /medicines\/\d+$/.test(path) ? new Response('{}', { status: 404 }) : go()
  const load = async () => (await new MedicineCollection({ clientId: 9 }).fetch()).at(0)!
  const form = openForm(await load(), 9)
  form.set('evening', 2)
  expect([await form.save(), (await load()).get('evening')]).toEqual([true, 2])
})
