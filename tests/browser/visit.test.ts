import { addUser, expect, test, typePin } from './organisation'

test('a visit documented across a reload and without network reaches the office once', async ({
  phone,
  organisation,
}) => {
  await addUser(phone, 'carer1')
  await typePin(phone)

  await phone.getByText('Carrowmoyle Teresa').click()
  await phone.getByRole('button', { name: 'Start visit' }).dblclick()
  // The visit's notes come last, after those of its services.
  const notes = phone.getByRole('textbox', { name: 'Notes' }).last()
  await notes.fill('Ate well, slept badly')
  await phone.reload()
  await expect(notes).toHaveValue('Ate well, slept badly')

  const id = phone.url().split('/').at(-1)
  const atOffice = () => organisation.ask('GET', `visits/${id}`)
  // The reload has cut off a save. After a while the phone repeats it.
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

test('a phone forgets the saves that it has sent, or a year of them would slow it down', async ({
  phone,
}) => {
  const entries = () =>
    phone.evaluate(
      () =>
        new Promise((resolve) => {
          const opening = indexedDB.open('_pouch_Velmora_SaveQueue')
          opening.onsuccess = () => {
            const documents = opening.result.transaction('document-store').objectStore('document-store')
            documents.getAllKeys().onsuccess = ({ target }) => resolve((target as IDBRequest).result)
            opening.result.close()
          }
        }),
    )
  await addUser(phone, 'carer2')
  await typePin(phone)
  await phone.getByText('Inishcorra Pádraig').last().click()
  const isSent = phone.waitForResponse((answer) => answer.request().method() === 'PUT')
  await phone.getByRole('button', { name: 'Start visit' }).click()
  await phone.clock.runFor(1000)
  await isSent
  await expect.poll(entries).toEqual(['counter'])
})

test("a tap marks no dose that the office's new note has just moved under the finger", async ({
  phone,
  organisation,
}) => {
  await addUser(phone, 'carer1')
  await typePin(phone)
  // The planning test may have given the carer a later visit to this client as well.
  await phone.getByText('Tobernalt Colm').first().click()
  // The bedtime dose is the last of many, and is listed from the beginning.
  await expect(phone.getByText('Insulin glargine').first()).toBeVisible()
  const given = phone.getByRole('button', { name: /^Given:/ }).first()
  await given.scrollIntoViewIfNeeded()
  // Not every phone's browser keeps the text in place when something appears above it.
  await phone.addStyleTag({ content: 'html { overflow-anchor: none }' })
  // The place of the button is measured before the note is written.
  const tap = await given.evaluateHandle((button: HTMLElement) => {
    const { top } = button.getBoundingClientRect()
    const isDone = new Promise<void>((resolve) => {
      new MutationObserver((_changes, observer) => {
        if (button.getBoundingClientRect().top === top) return
        observer.disconnect()
        button.click()
        resolve()
      }).observe(document.body, { childList: true, subtree: true })
    })
    return { isDone }
  })

  const visit = await organisation.ask('GET', `visits/${phone.url().split('/').at(-1)}`)
  const note = {
    note: 'The key is at the neighbour',
    clientId: visit.client_id,
    createdAt: organisation.now(),
  }
  await organisation.ask('POST', 'api/v1/clientnotes/addNewNote', note)
  // If a load was under way when the note was written, the next load brings the note.
  const waitForNote = async () => {
    await phone.clock.fastForward('03:30')
    return phone.getByText(note.note).isVisible()
  }
  await expect.poll(waitForNote, { intervals: [3000] }).toBe(true)
  await tap.evaluate(({ isDone }) => isDone)
  await expect(phone.getByText(note.note)).toBeVisible()
  await expect(given).toHaveAttribute('aria-pressed', 'false')
  await phone.clock.runFor(600)
  await given.click()
  await expect(given).toHaveAttribute('aria-pressed', 'true')
})

test('a new visit that is being entered survives a reload and the back button of a list, until it is closed', async ({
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
  await phone.getByRole('button', { name: 'Client' }).click()
  const clients = phone.getByRole('dialog', { name: 'Search clients' })
  await expect(clients).toBeVisible()
  await phone.goBack()
  await expect(clients).toBeHidden()
  await expect(instructions).toHaveValue('Ring twice')
  await phone.getByRole('button', { name: 'Close' }).click()
  await phone.clock.runFor(600)
  await create.click()
  await expect(instructions).toHaveValue('')
})
