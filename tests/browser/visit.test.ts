import { addUser, expect, test, typePin } from './organisation'

test('a visit is documented through a reload and without network, and the office gets it once', async ({
  phone,
  organisation,
}) => {
  await addUser(phone, 'carer1')
  await typePin(phone)

  await phone.getByText('Carrowmoyle Teresa').click()
  await phone.getByRole('button', { name: 'Start visit' }).dblclick()
  // The last one: services may have notes of their own.
  const notes = phone.getByRole('textbox', { name: 'Notes' }).last()
  await notes.fill('Ate well, slept badly')
  await phone.reload()
  await expect(notes).toHaveValue('Ate well, slept badly')

  const id = phone.url().split('/').at(-1)
  const atOffice = () => organisation.ask('GET', `visits/${id}`)
  // What the reload has cut off is sent again after a while.
  await phone.clock.fastForward('02:00')
  await expect.poll(atOffice).toMatchObject({ status: 'STARTED' })
  await phone.context().setOffline(true)
  await phone.getByRole('checkbox', { name: 'All is well' }).click()
  await phone.getByRole('button', { name: 'End & Save' }).click()
  await phone.getByRole('button', { name: 'Yes' }).click()
  await expect(phone.getByText('Visit time')).toBeHidden()
  expect(await atOffice()).toMatchObject({ status: 'STARTED' })

  await phone.context().setOffline(false)
  await phone.clock.fastForward('02:00')
  await expect.poll(atOffice).toMatchObject({ status: 'OK', notes: 'Ate well, slept badly' })
  const { serviceValues } = await atOffice()
  expect(serviceValues.filter(({ value }: { value: unknown }) => Number(value) === 1)).toHaveLength(1)
  const { docs } = await organisation.ask('GET', `api/v2/visits/${id}/logs`)
  expect(docs.map(({ type }: { type: string }) => type).slice(0, 2)).toEqual(['VISIT_END', 'VISIT_START'])
})
