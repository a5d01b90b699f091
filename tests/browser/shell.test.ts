import type { Page } from '@playwright/test'
import { expect, pauseBetweenTaps, test } from './organisation'

async function signIn(page: Page, username: string, password = 'Sampla-7391') {
  await page.getByLabel('email or username').fill(username)
  await page.getByLabel('password', { exact: true }).fill(password)
  await page.getByRole('button', { name: 'Login' }).click()
}

test('an expired password can be changed at the sign-in, also after a refused one', async ({ office }) => {
  await signIn(office, 'expired', 'Sampla-2024')
  for (const password of [' blank', 'Sampla-2027']) {
    await office.getByLabel('New password').fill(password)
    await office.getByLabel('retype password').fill(password)
    await office.getByRole('button', { name: 'Login' }).click()
    if (password === ' blank') await expect(office.getByText('starts or ends with a space')).toBeVisible()
  }
  await expect(office.locator('#topMenu')).toBeVisible()
})

test('all tabs of a browser sign in and out together, and warn before the session ends', async ({
  office,
  organisation,
}) => {
  const other = await office.context().newPage()
  await other.goto(`${organisation.root}/#reports`)
  await signIn(office, 'manager')
  await expect(other.locator('#topMenu')).toBeVisible()
  await expect(other).toHaveURL(/#reports$/)

  await other.clock.fastForward('28:30')
  const warning = other.getByRole('dialog', { name: 'Session is about to expire' })
  await expect(warning).toContainText('1 minutes')
  await warning.getByRole('button', { name: 'Logout' }).click()
  await expect(office.getByRole('button', { name: 'Login' })).toBeVisible()
  await expect(office.getByRole('dialog')).toHaveCount(0)
})

test('unsaved text is hidden when the session ends, and is back after a new sign-in', async ({
  office,
  organisation,
}) => {
  await office.goto(`${organisation.root}/#people/clients/1`)
  await signIn(office, 'manager')
  const client = office.getByText('Ballyvara Kathleen').first()
  await expect(office.getByText('The cat must not get out.').first()).toBeVisible()
  await office.getByRole('button', { name: 'Pin note about client' }).click()
  const note = office.getByPlaceholder('Enter message for carers')
  await note.fill('The lock sticks')
  await office.keyboard.press('Escape')
  await office.getByRole('button', { name: 'Back', exact: true }).click()

  // Meanwhile the app is updated. The page tells the user only once the note is saved.
  await office.route('**/versionInfo*', (route) => route.fulfill({ json: { version: '9.0' } }))
  await office.clock.fastForward('01:00:00')
  await office.evaluate(() => window.dispatchEvent(new Event('focus')))
  await expect(office.getByText('Your session has ended')).toBeVisible()
  for (const hidden of [client, note]) await expect(hidden).toBeHidden()
  await office.keyboard.press('Escape')
  // The back end's clock hasn't moved on, so set the browser's back.
  await office.clock.setSystemTime(organisation.now())
  await expect(office.getByLabel('email or username')).toHaveValue('manager')
  await office.getByLabel('password', { exact: true }).fill('Sampla-7391')
  await office.keyboard.press('Enter')
  await expect(note).toHaveValue('The lock sticks')
  await office.getByRole('button', { name: 'Pin', exact: true }).click()
  await expect(note).toBeHidden()
  await expect(office.getByText('The lock sticks').first()).toBeVisible()
  const updated = office.getByRole('dialog', { name: 'recently updated' })
  const later = updated.getByRole('button', { name: 'Not now' })
  await expect(updated).toBeVisible()
  await expect(later).toBeHidden()

  // If a proxy keeps serving the old page, the user can work on after one try.
  await updated.getByRole('button', { name: 'Start using' }).click()
  await later.click()
  const asked = office.waitForResponse('**/versionInfo*')
  await office.evaluate(() => window.dispatchEvent(new Event('focus')))
  await asked
  await pauseBetweenTaps(office)
  await office.getByRole('button', { name: 'Pin note about client' }).click()
  await expect(note).toBeVisible()
  await expect(updated).toBeHidden()
})

test.describe('without network', () => {
  test.use({ serviceWorkers: 'allow' })

  test('the phone page starts without network once it has been opened before', async ({ phone }) => {
    await phone.evaluate(() => navigator.serviceWorker.ready)
    await phone.context().setOffline(true)
    await phone.reload()
    await phone.getByRole('button', { name: 'New user' }).click()
    await expect(phone.getByRole('dialog')).toBeVisible()
  })

  test("a proxy's login page doesn't replace the phone page for good", async ({ phone, organisation }) => {
    // Nothing is stored for this address yet.
    const address = `${organisation.root.replace('127.0.0.1', 'localhost')}/phone`
    const context = phone.context()
    await context.route(address, (route) =>
      route.request().serviceWorker()
        ? route.fulfill({ contentType: 'text/html', body: 'Accept the terms' })
        : route.continue(),
    )
    const isStoring = context.waitForEvent(
      'request',
      (request) => request.url() === address && Boolean(request.serviceWorker()),
    )
    await phone.goto(address)
    await isStoring
    const isInstalling = async () =>
      Boolean((await navigator.serviceWorker.getRegistration('/phone'))?.installing)
    await expect.poll(() => phone.evaluate(isInstalling)).toBe(false)
    await context.unroute(address)
    await phone.reload()
    await expect(phone.getByRole('button', { name: 'New user' })).toBeVisible()
  })
})

test('the page says so if its scripts fail to load or the browser is too old', async ({ office }) => {
  const scripts = /\/assets\/index-.*\.js/
  const isTold = () => expect(office.getByRole('alert')).toContainText('Load failed')
  await office.route(scripts, (route) => route.abort())
  await office.reload()
  await isTold()
  await office.route(scripts, (route) =>
    route.fulfill({ contentType: 'text/javascript', body: 'a new word' }),
  )
  await office.getByRole('button', { name: 'retry' }).click()
  await isTold()
  await office.unroute(scripts)
  await office.getByRole('button', { name: 'retry' }).click()
  await expect(office.getByRole('button', { name: 'Login' })).toBeVisible()
})
