import type { Locator, Page } from '@playwright/test'
import { expect, pauseBetweenTaps, test } from './organisation'

async function open(page: Page, root: string, address: string, username = 'manager') {
  await page.goto(`${root}/#people/clients`)
  await page.getByLabel('email or username').fill(username)
  await page.getByLabel('password', { exact: true }).fill('Sampla-7391')
  await page.getByRole('button', { name: 'Login' }).click()
  await expect(page.getByRole('table')).toBeVisible()
  await page.evaluate((fragment) => (location.hash = fragment), address)
}

test('unsaved input survives the back button, and saving it keeps what a colleague has changed', async ({
  office,
  organisation: { root, ask },
}) => {
  await open(office, root, 'people/clients/12/view/details')
  await office.getByLabel('Key number').fill('K-7')
  const client = await ask('GET', 'clients/12')
  await ask('PUT', 'clients/12', { ...client, phone2: '+353209100999' })

  await pauseBetweenTaps(office)
  await office.goBack()
  await office.getByRole('dialog').getByRole('button', { name: 'Back' }).click()
  await expect(office.getByLabel('Key number')).toHaveValue('K-7')
  await expect(office.getByLabel('Key number')).toBeFocused()

  await pauseBetweenTaps(office)
  await office.getByRole('button', { name: 'Save' }).click()
  await expect(office).toHaveURL(/#people\/clients$/)
  await office.goto(`${root}/#people/clients/12/view/details`)
  await office.reload()
  await expect(office.getByLabel('Key number')).toHaveValue('K-7')
  await expect(office.getByLabel('Second phone')).toHaveValue('+353209100999')
})

test('nobody is told that a service is saved which a colleague has deleted', async ({
  office,
  organisation: { root, as },
}) => {
  const ask = as('super', 'Sampla-7391')
  const { id } = await ask('POST', 'services', { nameEN: 'Trip to the doctor' })
  await open(office, root, `services/${id}`, 'admin')
  await office.getByLabel('Name in English').fill('Escort to the doctor')
  await ask('DELETE', `services/${id}`)
  await office.getByRole('button', { name: 'Save' }).click()
  await expect(office.getByText('A colleague has deleted this.')).toBeVisible()
  await expect(office.getByLabel('Name in English')).toHaveValue('Escort to the doctor')
})

test('a late answer takes nobody away from another page, nor from what was typed since', async ({
  office,
  organisation: { root, ask },
}) => {
  let answer = (_refusal?: object) => {}
  await office.route(/api\/v2\/(clients|visits)|\/files/, async (route) => {
    if (route.request().method() === 'GET') return route.continue()
    const refusal = await new Promise<object | undefined>((resolve) => (answer = resolve))
    await (refusal ? route.fulfill({ status: 400, json: refusal }) : route.continue())
  })
  const save = async () => {
    const request = office.waitForRequest((one) => /clients/.test(one.url()) && one.method() !== 'GET')
    await office.getByRole('button', { name: 'Save' }).click()
    await request
  }
  const saved = office.getByText('Save successful')

  await open(office, root, 'people/clients/14/view/details')
  await office.getByLabel('Key number').fill('K-9')
  await save()
  await office.getByRole('link', { name: 'Visits' }).click()
  await office.getByRole('button', { name: 'Leave without saving' }).click()
  await expect(office).toHaveURL(/#visits/)
  answer()
  await expect(saved).toBeVisible()
  await pauseBetweenTaps(office)
  await expect(office).toHaveURL(/#visits/)

  await office.evaluate(() => (location.hash = 'people/clients/add'))
  await office.getByLabel('Last name').fill('Lateley')
  await office.getByLabel('First names').fill('Una')
  await save()
  await office.getByLabel('Phone', { exact: true }).fill('+353209100998')
  answer()
  await expect(saved).toBeVisible()
  await expect(office.getByLabel('Phone', { exact: true })).toHaveValue('+353209100998')
  await office.getByRole('button', { name: 'Cancel' }).click()
  await office.getByRole('button', { name: 'Leave without saving' }).click()

  // A user who closed the visit now wouldn't know what a refusal is about.
  await office.evaluate(() => (location.hash = 'people/clients/12/calendar'))
  await office.locator('[data-movable]').first().click()
  const visit = office.getByRole('dialog')
  await visit.getByRole('button', { name: 'Duplicate' }).click()
  await expect(visit.getByRole('button', { name: 'Close' })).toBeDisabled()
  answer()
  await expect(visit).toBeHidden()

  await pauseBetweenTaps(office)
  await office.locator('[data-movable]').first().click()
  await visit.getByRole('button', { name: 'Duplicate' }).click()
  await expect(visit.getByRole('button', { name: 'Close' })).toBeDisabled()
  await office.evaluate(() => (location.hash = 'visits'))
  await expect(visit).toBeHidden()
  answer({ errors: { 2030: 'Changed' } })
  await expect(office.getByText('Save failed.')).toBeVisible()

  // On the page of another client, the question would be taken for one about them.
  const { lastname } = await ask('GET', 'clients/12')
  await office.evaluate(() => (location.hash = 'people/clients/12/calendar'))
  await office.locator('[data-movable]').first().click()
  await visit.getByRole('button', { name: 'Delete' }).click()
  await expect(visit.getByRole('button', { name: 'Close' })).toBeDisabled()
  await office.evaluate(() => (location.hash = 'people/clients/14'))
  await expect(visit).toBeHidden()
  answer()
  const question = office.getByRole('dialog', { name: 'Delete recurring visit' })
  await expect(question.getByText(lastname)).toBeVisible()
  await question.getByRole('button', { name: 'Close' }).click()

  // The certification would be saved without its file.
  await office.evaluate(() => (location.hash = 'people/carers/26/view/certifications'))
  await office.getByRole('button', { name: 'First aid', exact: true }).click()
  const certification = office.getByRole('dialog')
  const file = { name: 'Course.pdf', mimeType: 'application/pdf', buffer: Buffer.from('%PDF-1.4') }
  await certification.locator('input[type=file]').setInputFiles(file)
  await expect(certification.getByRole('button', { name: 'Done' })).toBeDisabled()
  answer()
  await expect(certification.getByRole('link', { name: 'Course.pdf' })).toBeVisible()
  await certification.getByRole('button', { name: 'Done' }).click()
  await expect(certification).toBeHidden()
})

test('visits lose their carer when the carer is archived, and when the service of the client ends', async ({
  office,
  organisation: { root, ask },
}) => {
  const names = { firstnames: 'Pat', lastname: 'Leaver' }
  const client = await ask('POST', 'clients', names)
  const slotStartTime = Date.parse('2027-03-22T10:00Z')
  const slot = { slotStartTime, slotEndTime: slotStartTime + 3_600_000, duration: 60 }
  const plan = async (username: string) => {
    const carer = await ask('POST', 'nurses', { ...names, username, password: '7391' })
    const visit = { client_id: client.id, nurse_id: carer.id, recurrenceInfo: slot }
    return { carer, visit: await ask('POST', 'api/v2/visits', visit) }
  }
  const carerOf = async ({ id }: { id: number }) => (await ask('GET', `api/v2/visits/${id}`)).nurse_id
  const [archived, staying] = [await plan('pat1'), await plan('pat2')]

  await open(office, root, `people/carers/${archived.carer.id}/view`)
  await office.getByLabel('Active').uncheck()
  await office.getByRole('button', { name: 'Save' }).click()
  await office.getByRole('button', { name: 'Archive', exact: true }).click()
  await expect(office.getByText('Save successful')).toBeVisible()
  expect([await carerOf(archived.visit), await carerOf(staying.visit)]).toEqual([null, staying.carer.id])

  await office.evaluate((id) => (location.hash = `people/clients/${id}/view`), client.id)
  await office.getByLabel('Service ends').fill('12/03/2027')
  await office.getByRole('button', { name: 'Save' }).click()
  await office.getByRole('button', { name: 'End service' }).click()
  await expect(office.getByRole('dialog')).toBeHidden()
  await expect.poll(() => carerOf(staying.visit)).toBeNull()
})

test("a carer's weekly working time ends on the chosen day, not on the one that was opened", async ({
  office,
  organisation: { root, ask },
}) => {
  const names = { firstnames: 'Ida', lastname: 'Weekly', username: 'ida', password: '7391' }
  const { id: nurseId } = await ask('POST', 'nurses', names)
  const slotStartTime = Date.parse('2027-03-15T09:00Z')
  const slot = { nurseId, slotStartTime, slotEndTime: slotStartTime + 3_600_000, frequency: 'weekdays: 1' }
  await ask('POST', 'workslots', slot)
  await open(office, root, `people/carers/${nurseId}/schedule`)
  await office.getByRole('button', { name: '09:00–10:00' }).first().click()
  await office.getByText('From this day on').click()
  await office.getByLabel('Applies from').fill('22/03/2027')
  await office.getByRole('button', { name: 'End', exact: true }).click()
  await office
    .getByRole('dialog', { name: 'End this working time?' })
    .getByRole('button', { name: 'End' })
    .click()
  await expect(office.getByRole('dialog')).toHaveCount(0)
  const range = `${slotStartTime}/${Date.parse('2027-04-15')}`
  const { workSlots } = await ask('GET', `api/v2/workSlots/${range}?nurseId=${nurseId}`)
  const days = workSlots.map((one: typeof slot) => new Date(one.slotStartTime).toISOString().slice(0, 10))
  expect(days).toEqual(['2027-03-15'])
})

test('open pages show the clients that a colleague has added, and changes to a care plan', async ({
  office,
  organisation: { root, ask, now },
}) => {
  await open(office, root, 'people/clients')
  await ask('POST', 'clients', { firstnames: 'Una', lastname: 'Newcomer' })
  await office.clock.fastForward('03:00')
  await expect(office.getByText('Newcomer Una')).toBeVisible()

  await office.evaluate(() => (location.hash = 'people/clients/9'))
  await expect(office.getByRole('heading', { name: 'Care plan' })).toBeVisible()
  const plan = await ask('GET', 'api/v1/careplan/careplanForClient/9')
  const rows = plan.rows.map((row: object) => ({ ...row, need: 'thickened drinks' }))
  await ask('PUT', `api/v1/careplan/${plan.id}`, { ...plan, rows })
  const createdAt = now().getTime()
  await ask('POST', 'api/v1/clientnotes/addNewNote', { clientId: 9, createdAt, note: 'Key is at the office' })
  await office.clock.fastForward('03:00')
  await expect(office.getByText('thickened drinks').first()).toBeVisible()

  // The diary keeps its place on the screen when a new entry appears above.
  const read = office.getByText('Talked about the grandchildren.').first()
  await read.hover()
  await office.mouse.wheel(0, 400)
  await expect.poll(() => office.evaluate(() => scrollY)).toBeGreaterThan(300)
  const place = (await read.boundingBox())!.y
  for (const value of ['The daughter called', 'The son called']) {
    await ask('POST', 'messages', { client_id: 9, value })
    await office.clock.fastForward('03:00')
    await expect(office.getByText(value)).toBeAttached()
    await expect.poll(async () => (await read.boundingBox())!.y).toBeCloseTo(place, -1)
    // In Safari, only the app itself keeps the place.
    await office.addStyleTag({ content: '* { overflow-anchor: none }' })
    await office.evaluate(() => void (CSS.supports = () => false))
  }
  await expect(office.getByText('12 minutes ago')).toBeAttached()
})

test('the failure of a list that has loaded since does not come back', async ({
  office,
  organisation: { root },
}) => {
  const teams = `${root}/teams`
  await open(office, root, 'reports/nurseabsences')
  await office.route(teams, (route) => route.abort())
  await office.reload()
  const failure = office.getByText('Could not fetch data')
  await expect(failure).toBeVisible()
  await office.unroute(teams)
  await office.clock.fastForward('00:45')
  await expect(failure).toHaveCount(0)
  // By now the list is old, and the others load again.
  const others = office.waitForResponse(`${root}/nurses`)
  await office.clock.fastForward('16:00')
  await others
  await pauseBetweenTaps(office)
  await expect(failure).toHaveCount(0)
})

/** From now on, changes arrive at the back end, but their answers are lost. */
const loseAnswers = (page: Page) =>
  page.route('**/*', async (route) => {
    if (route.request().method() === 'GET') return route.fallback()
    await route.fetch()
    await route.abort()
  })

test('a report shows the billed time that was stored although its answer was lost', async ({
  office,
  organisation: { root },
}) => {
  await open(office, root, 'reports/client/2027-03-09/2027-03-09/all/all/all/visits/OK')
  const billed = office.getByTitle('Change billed time').first()
  await billed.click()
  await loseAnswers(office)
  const dialog = office.getByRole('dialog')
  await dialog.getByLabel('Billed time').fill('3:33')
  await dialog.getByRole('button', { name: 'Save' }).click()
  await expect(dialog.getByText('Connection error')).toBeVisible()
  await dialog.getByRole('button', { name: 'Cancel' }).click()
  await expect(billed).toHaveText('3:33')

  // Correcting it is no conflict with a colleague.
  await billed.click()
  await dialog.getByLabel('Billed time').fill('4:44')
  await dialog.getByRole('button', { name: 'Save' }).click()
  await expect(dialog.getByText('Connection error')).toBeVisible()
  await office.unrouteAll()
  await dialog.getByLabel('Billed time').fill('5:55')
  await dialog.getByRole('button', { name: 'Save' }).click()
  await expect(billed).toHaveText('5:55')

  // The former time can be restored.
  await billed.click()
  await loseAnswers(office)
  await dialog.getByLabel('Billed time').fill('6:06')
  await dialog.getByRole('button', { name: 'Save' }).click()
  await expect(dialog.getByText('Connection error')).toBeVisible()
  await office.unrouteAll()
  await dialog.getByLabel('Billed time').fill('5:55')
  await dialog.getByRole('button', { name: 'Save' }).click()
  await expect(dialog).toBeHidden()
  await expect(billed).toHaveText('5:55')
})

test('the totals of a report are in the order of names, also after its visits', async ({
  office,
  organisation: { root },
}) => {
  await open(office, root, 'reports/client/2027-03-09/2027-03-09/all/all/all/visits/OK')
  await office.getByText('Totals', { exact: true }).click()
  await expect(office.getByRole('columnheader', { name: 'Client' })).toHaveAttribute('aria-sort', 'ascending')
})

test('a note appears that was pinned although its answer was lost', async ({
  office,
  organisation: { root },
}) => {
  await open(office, root, 'people/clients/10')
  await office.getByRole('button', { name: 'Pin note about client' }).click()
  await loseAnswers(office)
  const dialog = office.getByRole('dialog')
  await dialog.getByRole('textbox').fill('The cat must stay in')
  await dialog.getByRole('button', { name: 'Pin' }).click()
  await expect(office.getByText('Connection error')).toBeVisible()
  await expect(office.getByText('The cat must stay in').first()).toBeVisible()
})

test('a note is kept that the user writes while the one before is still being sent', async ({
  office,
  organisation: { root },
}) => {
  await open(office, root, 'people/clients/11')
  let answer = () => {}
  await office.route(/addNewNote/, async (route) => {
    await new Promise<void>((resolve) => (answer = resolve))
    await route.continue()
  })
  const dialog = office.getByRole('dialog')
  const write = async (text: string) => {
    await office.getByRole('button', { name: 'Pin note about client' }).click()
    await dialog.getByRole('textbox').fill(text)
  }
  await write('Ring twice')
  await dialog.getByRole('button', { name: 'Pin' }).click()
  await write('Feed the cat')
  answer()
  await expect(office.getByText('Ring twice').first()).toBeVisible()
  await dialog.getByRole('button', { name: 'Pin' }).click()
  await expect(dialog).toBeHidden()
})

test('the day chosen for the review of a care plan survives "Cancel"', async ({
  office,
  organisation: { root },
}) => {
  await open(office, root, 'people/clients/12/careplan')
  const day = office.getByLabel('Review due')
  await office.getByRole('button', { name: 'Lock' }).click()
  await day.fill('1.4.2027')
  await office.getByRole('button', { name: 'Cancel' }).click()
  await office.getByRole('button', { name: 'Lock' }).click()
  await expect(day).toHaveValue('01 Apr 2027')

  // The first click counts after a mistyped date has been corrected, though a message disappears above the button.
  for (const typed of ['31.2.', '1.5.2027']) {
    await day.fill(typed)
    await office.getByRole('button', { name: 'Lock' }).click()
  }
  await expect(office.getByText('Review due: 1 May 2027')).toBeVisible()
})

test('a click on a tick counts although a message moves it', async ({ office, organisation: { root } }) => {
  await open(office, root, 'people/carers/28/view')
  // Leaving the empty field shows a message.
  await office.getByLabel('Username').fill('')
  const active = office.getByRole('checkbox', { name: 'Active' })
  await active.click()
  await expect(active).not.toBeChecked()
})

test('a day picked with the mouse counts, and Tab goes on to the next field', async ({
  office,
  organisation: { root },
}) => {
  await open(office, root, 'people/clients/12/view')
  const start = office.getByLabel('Service starts')
  await start.click()
  // The calendar below still shows another month.
  await start.fill('05/03/2027')
  await office.getByRole('button', { name: /^20 / }).click()
  await expect(start).toHaveValue(/^20 /)
  await office.keyboard.press('Tab')
  await expect(office.getByLabel('Service ends')).toBeFocused()
})

test('Enter saves a mobile number with its country code, as a click on Save does', async ({
  office,
  organisation: { root, ask },
}) => {
  await open(office, root, 'people/carers/28/view')
  await office.getByLabel('Mobile phone').fill('087 123 4567')
  await office.keyboard.press('Enter')
  await expect(office.getByText('Save successful')).toBeVisible()
  expect((await ask('GET', 'nurses/28')).phonenumbers.phoneMobile).toBe('+353871234567')
})

test("a text too long for the organisation's own field is refused, not cut off", async ({
  office,
  organisation: { root },
}) => {
  await open(office, root, 'people/clients/14/view')
  const rules = office.getByLabel('House rules')
  await rules.fill(`${'Ring twice. '.repeat(45)}Never let the dog out.`)
  await office.getByRole('button', { name: 'Save' }).click()
  await expect(rules).toHaveAccessibleDescription(/500/)
  await expect(rules).toHaveValue(/Never let the dog out/)
})

test('people whom a colleague has just added are found by name in reports, for a new visit and on the board', async ({
  office,
  organisation: { root, ask },
}) => {
  await open(office, root, 'reports')
  const { id } = await ask('POST', 'clients', { firstnames: 'Ann', lastname: 'Newcomer' })
  // The other tests use today.
  const slotStartTime = Date.parse('2027-03-20T10:00Z')
  const slot = { slotStartTime, slotEndTime: slotStartTime + 3_600_000, duration: 60 }
  await ask('POST', 'api/v2/visits', { client_id: id, recurrenceInfo: slot })
  const report = 'reports/client/2027-03-20/2027-03-20/all/all/all/visits/UNALLOCATED'
  await office.evaluate((fragment) => (location.hash = fragment), report)
  await expect(office.getByRole('cell', { name: 'Newcomer Ann' })).toBeVisible()

  await ask('POST', 'clients', { firstnames: 'Tim', lastname: 'Newcomer' })
  await office.getByRole('button', { name: 'Add', exact: true }).click()
  await office.getByRole('menuitem', { name: 'New visit' }).click()
  const editor = office.getByRole('dialog')
  await expect(editor.getByRole('combobox', { name: 'Client' })).toBeFocused()
  await office.keyboard.type('newcomer')
  await expect(office.getByRole('option', { name: 'Newcomer Tim' })).toBeVisible()
  // A new client above the marked option doesn't take over the mark.
  for (const key of ['ArrowDown', 'ArrowDown']) await office.keyboard.press(key)
  const marked = office.locator('[data-combobox-selected]')
  const name = await marked.innerText()
  await ask('POST', 'clients', { firstnames: 'Abe', lastname: 'Newcomer' })
  // The clock then stands still: Enter comes before any timer.
  await office.clock.pauseAt(await office.evaluate(() => Date.now() + 180_000))
  await expect(office.getByRole('option', { name: 'Newcomer Abe' })).toBeVisible()
  await office.keyboard.press('Enter')
  await expect(editor.getByRole('combobox', { name: 'Client' })).toHaveValue(name)
  await editor.getByRole('button', { name: 'Cancel' }).click()

  await office.evaluate(() => (location.hash = 'visits?date=2027-03-11&mode=day'))
  await expect(office.getByText('Carrickvane Maeve')).toBeVisible()
  await ask('POST', 'nurses', { firstnames: 'Eve', lastname: 'Newcomer', username: 'eve', password: '7391' })
  await office.getByPlaceholder('Add carer').fill('newcomer')
  await expect(office.getByRole('option', { name: 'Newcomer Eve' })).toBeVisible()
  await office.keyboard.press('Enter')
  await expect(office.getByRole('button', { name: 'Newcomer Eve' })).toBeVisible()
})

test('a call for help names its sender, even a carer who has just been added', async ({
  office,
  organisation: { root, ask, as, now },
}) => {
  await open(office, root, 'reports')
  const newcomer = { firstnames: 'Zoe', lastname: 'Newcomer', username: 'zoe', password: '7391' }
  await expect(office.getByText('Carer reports')).toBeVisible()
  await pauseBetweenTaps(office)
  await office.getByRole('button', { name: 'notifications' }).click()
  await expect(office.getByRole('button', { name: 'Dismiss' }).first()).toBeVisible()
  await ask('POST', 'nurses', newcomer)
  const place = { latitude: 0, longitude: 0, timestamp: now().getTime() }
  await as('zoe', '7391')('POST', 'api/v1/emergencymessages', place)
  await office.clock.fastForward('00:40')
  await expect(office.getByRole('dialog').getByRole('link', { name: 'Newcomer Zoe' })).toBeVisible()
})

test('the mouse wheel scrolls the page over the map of carers, and zooms the map only after a click on it', async ({
  office,
  organisation: { root },
}) => {
  await open(office, root, 'home')
  const locate = office.getByRole('button', { name: 'Locate carers on map' })
  await expect(locate).toBeVisible()
  await pauseBetweenTaps(office)
  await locate.click()
  const map = office.getByRole('region', { name: 'Carers on the map' })
  const scale = map.locator('.leaflet-control-scale-line')
  await expect(scale).toBeVisible()
  const before = await scale.textContent()
  const corner = { x: 20, y: 150 }
  await map.hover({ position: corner })
  await office.mouse.wheel(0, 100)
  await expect.poll(() => office.evaluate(() => scrollY)).toBeGreaterThan(0)
  await map.click({ position: corner })
  await office.mouse.wheel(0, 300)
  await office.clock.runFor(1000)
  await expect(scale).not.toHaveText(before!)
})

test('a visit dragged in the week calendar moves by the same time, and stays there after a reload', async ({
  office,
  organisation: { root },
}) => {
  await open(office, root, 'people/clients/10/calendar?date=2027-03-11')
  const box = office.locator('[data-movable]').first()
  await expect(box).toHaveAccessibleName(/^16:00 - 16:30/)
  await box.hover({ position: { x: 30, y: 8 } })
  const { x, y } = (await box.boundingBox())!
  await office.mouse.down()
  // An hour is 60 pixels high.
  await office.mouse.move(x + 30, y + 8 - 120, { steps: 8 })
  await office.mouse.up()
  // Enter pressed once too often must not move the whole series.
  await expect(office.getByRole('dialog').getByRole('button', { name: 'Close' })).toBeFocused()
  await office.getByRole('button', { name: 'Only this' }).click()
  await expect(box).toHaveAccessibleName(/^14:00 - 14:30/)

  // The line at the lower end makes it longer.
  const { y: top, height } = (await box.boundingBox())!
  await office.mouse.move(x + 30, top + height - 1)
  await office.mouse.down()
  await office.mouse.move(x + 30, top + height + 59, { steps: 8 })
  await office.mouse.up()
  await office.getByRole('dialog').getByRole('button', { name: 'Only this' }).click()
  await expect(box).toHaveAccessibleName(/^14:00 - 15:30/)

  await office.reload()
  await expect(office.locator('[data-movable]')).toHaveCount(4)
  const times = await office
    .locator('[data-movable]')
    .evaluateAll((all) => all.map(({ ariaLabel }) => ariaLabel))
  expect(times.map((text) => text?.slice(0, 5))).toEqual(['14:00', '20:30', '16:00', '16:00'])

  // A finger that takes a visit and puts it back doesn't open it. The page keeps still, even if the pressed element
  // disappears, as it does when the planning board scrolls.
  const finger = await office.context().newCDPSession(office)
  const target = (await box.boundingBox())!
  const point = { x: target.x + 30, y: target.y + 8 }
  const touch = (type: 'touchStart' | 'touchMove', down = 0) =>
    finger.send('Input.dispatchTouchEvent', { type, touchPoints: [{ ...point, y: point.y + down }] })
  await touch('touchStart')
  const dragging = office.locator('html[data-dragging]')
  await expect(dragging).toHaveCount(1)
  await office.evaluate(({ x, y }) => document.elementFromPoint(x, y)!.remove(), point)
  for (const down of [20, 40, 60, 40, 20, 0]) await touch('touchMove', down)
  await expect(dragging).toHaveCount(1)
  await finger.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })

  // A visit that has its carer can't be dragged. Trying it must not open a new visit where the mouse is let go.
  await office
    .locator('[data-box]:not([data-movable])')
    .first()
    .hover({ position: { x: 30, y: 8 } })
  await office.mouse.down()
  const planned = (await office.locator('[data-box]:not([data-movable])').first().boundingBox())!
  await office.mouse.move(planned.x + 30, planned.y + 68, { steps: 8 })
  await office.mouse.up()
  // On free time, a click counts even if the hand isn't quite still.
  await office.mouse.down()
  await office.mouse.move(planned.x + 36, planned.y + 68, { steps: 3 })
  await office.mouse.up()
  await office.getByRole('dialog').getByRole('button', { name: 'Cancel' }).click()

  // "Close" asks before it drops a changed text.
  await box.click()
  const editor = office.getByRole('dialog').first()
  const text = editor.getByRole('textbox', { name: 'Visit instructions' })
  await text.fill('By the back door')
  await editor.getByRole('button', { name: 'Close', exact: true }).click()
  await office.getByRole('button', { name: 'Back', exact: true }).click()
  await expect(text).toHaveValue('By the back door')
})

test('a list selects the person found by the typed letters, and nobody once they are deleted', async ({
  office,
  organisation: { root },
}) => {
  await open(office, root, 'people/clients/10')
  // The menu would close when the page appears.
  await expect(office.getByRole('tab', { name: 'Calendar' })).toBeVisible()
  await office.getByRole('button', { name: 'Add', exact: true }).click()
  await pauseBetweenTaps(office)
  await office.getByRole('menuitem', { name: 'New visit' }).click()
  const type = async (label: string, letters: string, key: string) => {
    const field = office.getByRole('dialog').getByRole('combobox', { name: label })
    await field.fill(letters)
    await expect(office.getByRole('option').first()).toBeVisible()
    await field.press(key)
    return field
  }
  await expect(await type('Client', 'tobern', 'Tab')).toHaveValue('Tobernalt Colm')
  await expect(await type('Carer for first visit', 'maeve', 'Enter')).toHaveValue('Carrickvane Maeve')
  await expect(await type('Carer for first visit', '', 'Enter')).toHaveValue('')
  // A visit needs a client, so this one stays.
  await expect(await type('Client', '', 'Enter')).toHaveValue('Tobernalt Colm')
  // Screen readers hear which choice Enter takes. An on-screen keyboard sends this key without a `code`.
  const carer = await type('Carer for first visit', 'rathm', 'End')
  const read = office.locator(`#${await carer.getAttribute('aria-activedescendant')}`)
  await expect(read).toHaveText('Rathmorrow Declan')
  // While the user picks an accent from the Mac's menu, Enter belongs to that menu.
  await carer.dispatchEvent('keydown', { key: 'Enter', keyCode: 229 })
  await expect(carer).toHaveValue('rathm')
  await carer.dispatchEvent('keydown', { key: 'Enter' })
  await expect(carer).toHaveValue('Rathmorrow Declan')
  await type('Carer for first visit', '', 'Enter')
  // Tab takes what the arrow keys have reached.
  for (const key of ['ArrowDown', 'ArrowDown']) await carer.press(key)
  const reached = await office.locator('[data-combobox-selected]').innerText()
  await carer.press('Tab')
  await expect(carer).toHaveValue(reached)
  await type('Carer for first visit', 'maeve', 'Tab')
  await expect(await type('Number of carers', '2', 'Tab')).toHaveValue('2')
  // Once the typed name is complete, the list offers everybody again.
  await type('Carer for first visit', 'Carrickvane Maev', 'End')
  for (const key of ['e', 'Tab']) await office.keyboard.press(key)
  await expect(office.getByRole('combobox', { name: 'Carer for first visit' })).toHaveValue(
    'Carrickvane Maeve',
  )
  // A click elsewhere takes what was typed too.
  for (const [label, letters, taken] of [
    ['Number of carers', '3', '3'],
    ['Carer for first visit', 'killav', 'Killavorna Ciarán'],
  ] as const) {
    const field = await type(label, letters, 'End')
    await office.getByRole('tab', { name: 'General info' }).click()
    await expect(field).toHaveValue(taken)
  }
  // Save waits until the typed text means one choice, and Escape brings back the former one.
  await type('Carer for first visit', 'o', 'End')
  await office.getByRole('dialog').getByRole('button', { name: 'Save' }).click()
  await expect(carer).toHaveValue('o')
  await expect(carer).toHaveAccessibleDescription('Choose “o” from the list or delete it.')
  await carer.press('Escape')
  await expect(carer).toHaveValue('Killavorna Ciarán')
  // An emptied time isn't saved as the former one either.
  await office.getByLabel('Planned time').fill('')
  await office.getByRole('dialog').getByRole('button', { name: 'Save' }).click()
  await expect(office.getByRole('dialog').getByText('Fix invalid values')).toBeVisible()
  // Enter pressed once too often adds no second service.
  const services = await type('Services', 'escort', 'Enter')
  await services.press('Enter')
  const holdBackspace = async (field: Locator) => {
    await field.fill('ab')
    for (let time = 0; time < 4; time++) await office.keyboard.down('Backspace')
    await office.keyboard.up('Backspace')
  }
  // Holding Backspace deletes only what was typed.
  await holdBackspace(services)
  await expect(office.getByRole('dialog').getByLabel('Remove')).toHaveCount(1)
  // Cancel closes the editor without a question.
  await office.getByRole('dialog').getByRole('button', { name: 'Cancel', exact: true }).click()
  await expect(office.getByRole('dialog')).toHaveCount(0)

  // The search in the menu opens the marked person with an on-screen keyboard too.
  const search = office.getByLabel('Search people')
  await search.fill('rathm')
  await expect(office.getByRole('option', { name: 'Rathmorrow Declan' })).toBeVisible()
  await search.dispatchEvent('keydown', { key: 'Enter' })
  await expect(office).toHaveURL(/people\/carers\/\d+$/)

  // "Not done" comes first in the list.
  await office.goto(`${root}/#reports/client`)
  const status = office.getByRole('combobox', { name: 'Status' })
  await status.fill('done')
  await status.press('Enter')
  await expect(status).toHaveValue('Done')

  // A field that adds to a list is empty again for the next entry.
  await office.goto(`${root}/#people/clients/10/view/carers`)
  const add = office.getByRole('combobox', { name: 'Add carer' })
  for (const letters of ['rathm', 'killav']) {
    await add.pressSequentially(letters)
    await add.press('Enter')
    await expect(add).toHaveValue('')
  }
  await expect(office.getByLabel('Remove: Killavorna Ciarán')).toBeVisible()
  // A text that means nobody is still there after a look at another tab, and nothing is saved over it.
  await add.fill('bronx')
  await office.getByRole('tab', { name: 'Home' }).click()
  await office.getByRole('button', { name: 'Save' }).click()
  await expect(add).toHaveValue('bronx')
  await expect(add).toBeFocused()
  await add.press('Escape')
  await expect(add).toHaveValue('')
  await office.getByRole('tab', { name: 'Health' }).click()
  const allergies = office.getByRole('combobox', { name: 'Allergies' })
  await allergies.fill('Latex')
  await allergies.press('Enter')
  await holdBackspace(allergies)
  await expect(office.getByText('Latex')).toBeVisible()

  // Tab selects a recipient too, and an unknown name stops the message.
  await pauseBetweenTaps(office)
  await office.getByRole('button', { name: 'New message' }).click()
  const message = office.getByRole('dialog')
  await message.getByLabel('Message').fill('The road is closed')
  const to = message.getByRole('textbox', { name: 'To' })
  await to.pressSequentially('maeve')
  await office.clock.runFor(400)
  await expect(office.getByRole('option')).toHaveCount(1)
  await to.press('Tab')
  await holdBackspace(to)
  await expect(message.getByText('Carrickvane Maeve')).toBeVisible()
  await expect(message.getByRole('button', { name: 'Send SMS' })).toBeEnabled()
  await to.pressSequentially('bronx')
  await to.press('Tab')
  await expect(message.getByText('Choose “bronx” from the list or delete it.')).toBeVisible()
  await expect(message.getByRole('button', { name: 'Send SMS' })).toBeDisabled()
})

test('an absence starts at the time that was typed', async ({ office, organisation: { root } }) => {
  await open(office, root, 'people/clients/10/calendar')
  await office.getByRole('button', { name: 'New absence' }).click()
  const time = office.getByRole('combobox', { name: 'Start time: time' })
  for (const [typed, taken] of [
    ['11', '11:00'],
    ['930', '09:30'],
  ] as const) {
    await time.fill(typed)
    await time.press('Tab')
    await expect(time).toHaveValue(taken)
  }
  // Another time isn't replaced in silence, and isn't saved as the former one.
  await time.fill('17:10')
  await office.getByRole('button', { name: 'Save' }).click()
  await expect(time).toHaveValue('17:10')
  await expect(time).toHaveAccessibleDescription("Choose a full or half hour (e.g. '9:30')")
})

test('the first click on Save counts after a mistyped date has been corrected', async ({
  office,
  organisation: { root },
}) => {
  await open(office, root, 'people/clients/12/medicines')
  await office.getByRole('button', { name: 'Metformin (500 mg)' }).click()
  const editor = office.getByRole('dialog')
  for (const typed of ['31.2.', '1 Mar 2027']) {
    await editor.getByLabel('Starts').fill(typed)
    await editor.getByRole('button', { name: 'Save' }).click()
  }
  await expect(editor).toHaveCount(0)
})

test('Escape asks before it closes a dialog in which a date is still being typed', async ({
  office,
  organisation: { root },
}) => {
  await open(office, root, 'people/carers/21/schedule')
  const add = office.getByRole('button', { name: 'Add working time: 11 Mar 2027' })
  await add.press('Enter')
  const date = office.getByRole('dialog').getByLabel('Date')
  await expect(date).toBeFocused()
  await date.fill('15.3.2027')
  await office.keyboard.press('Escape')
  await office.getByRole('button', { name: 'Back', exact: true }).click()
  await expect(date).toHaveValue(/15 Mar 2027/)

  await office.keyboard.press('Escape')
  await office.getByRole('button', { name: 'Leave without saving' }).click()
  await expect(add).toBeFocused()
})

test('a long table keeps its header in sight even if the window is too narrow for its columns', async ({
  office,
  organisation: { root },
}) => {
  await office.setViewportSize({ width: 1024, height: 768 })
  await open(office, root, 'reports/client/2027-03-03/2027-03-09/all/all/all/all/all')
  const header = office.getByRole('columnheader', { name: 'Client' })
  // Until the report has loaded, the list of clients still shows, with the same names.
  await expect(header).toBeVisible()
  await office.getByRole('cell', { name: 'Ballyvara Kathleen' }).first().hover()
  // The table grows while its rows are measured.
  await expect(async () => {
    await office.mouse.wheel(0, 50_000)
    await expect(office.getByRole('row').last()).toBeInViewport({ timeout: 500 })
  }).toPass()
  await expect(header).toBeInViewport()
})
