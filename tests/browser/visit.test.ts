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

test('a tap on a dose that a note of the office has just moved under the finger marks nothing', async ({
  phone,
  organisation,
}) => {
  await addUser(phone, 'carer1')
  await typePin(phone)
  // The planning's test may have given the carer a later one as well.
  await phone.getByText('Tobernalt Colm').first().click()
  // The dose of bedtime is the last of many, and there from the beginning.
  await expect(phone.getByText('Insulin glargine').first()).toBeVisible()
  const given = phone.getByRole('button', { name: /^Given:/ }).first()
  await given.scrollIntoViewIfNeeded()
  // Not every phone's browser holds the place of what is being read.
  await phone.addStyleTag({ content: 'html { overflow-anchor: none }' })
  const tapped = given.evaluate((button: HTMLElement) => {
    const { top } = button.getBoundingClientRect()
    return new Promise<void>((resolve) => {
      new MutationObserver((_changes, observer) => {
        if (button.getBoundingClientRect().top === top) return
        observer.disconnect()
        button.click()
        resolve()
      }).observe(document.body, { childList: true, subtree: true })
    })
  })

  const visit = await organisation.ask('GET', `visits/${phone.url().split('/').at(-1)}`)
  const note = {
    note: 'The key is at the neighbour',
    clientId: visit.client_id,
    createdAt: organisation.now(),
  }
  await organisation.ask('POST', 'api/v1/clientnotes/addNewNote', note)
  // A load may have been under way when the note was written: then the next one brings it.
  const waitForNote = async () => {
    await phone.clock.fastForward('03:30')
    return phone.getByText(note.note).isVisible()
  }
  await expect.poll(waitForNote, { intervals: [3000] }).toBe(true)
  await tapped
  await expect(phone.getByText(note.note)).toBeVisible()
  await expect(given).toHaveAttribute('aria-pressed', 'false')
  await phone.clock.runFor(600)
  await given.click()
  await expect(given).toHaveAttribute('aria-pressed', 'true')
})

test('a new visit that is being typed outlives a reload, and is gone once it is closed', async ({
  phone,
}) => {
  await addUser(phone, 'carer1')
  await typePin(phone)
  const create = phone.getByRole('link', { name: 'Create visit' })
  const instructions = phone.getByRole('textbox', { name: 'Visit instructions' })
  await create.click()
  await instructions.fill('Ring twice')
  await phone.reload()
  await expect(instructions).toHaveValue('Ring twice')
  await phone.getByRole('button', { name: 'Close' }).click()
  await phone.clock.runFor(600)
  await create.click()
  await expect(instructions).toHaveValue('')
})
