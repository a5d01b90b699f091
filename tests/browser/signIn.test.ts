import type { Page } from '@playwright/test'
import { addUser, expect, pauseBetweenTaps, test, typePin } from './organisation'

/** Locks the phone with the function that its shell calls. */
async function lock(phone: Page) {
  await phone.evaluate(() => (window as unknown as { activateLockScreen(): void }).activateLockScreen())
  await pauseBetweenTaps(phone)
}

test('a locked phone stays locked after a restart, opens without network, and can change users', async ({
  phone,
}) => {
  const ownVisit = phone.getByText('Carrowmoyle Teresa')
  const otherTab = await phone.context().newPage()
  await otherTab.goto(phone.url())
  await expect(otherTab.getByRole('button', { name: 'New user' })).toBeVisible()
  // In a test, all tabs count as visible.
  await otherTab.evaluate(() => document.dispatchEvent(new Event('pause')))
  await addUser(phone, 'carer1')
  await typePin(phone, '1111')
  await expect(phone.getByText('Username or PIN-code incorrect.')).toBeVisible()
  await typePin(phone, '7391')
  await expect(ownVisit).toBeVisible()

  const changeUser = phone.getByRole('button', { name: 'Change user' })
  await lock(phone)
  await expect(changeUser).toBeVisible()
  await phone.reload()
  await expect(changeUser).toBeVisible()
  // Nor does it open if somebody reloads it again while it is still loading.
  const code = /\/assets\/phoneApp-.*\.js/
  await phone.route(code, () => undefined)
  await Promise.all([phone.waitForRequest(code), phone.reload({ waitUntil: 'commit' })])
  await phone.evaluate(() => document.dispatchEvent(new Event('pause')))
  await phone.unroute(code)
  await phone.reload()
  await expect(changeUser).toBeVisible()
  // Another tab, which has shown the sign-in since before, asks for the PIN too.
  await otherTab.evaluate(() => document.dispatchEvent(new Event('resume')))
  await expect(otherTab.getByRole('button', { name: 'Change user' })).toBeVisible()
  await otherTab.close()
  // The office's page has no lock screen, so it leads back to the phone's.
  await phone.goto(new URL('/', phone.url()).href)
  await expect(changeUser).toBeVisible()
  await typePin(phone, '7391')
  await expect(changeUser).toBeHidden()

  await expect(ownVisit).toBeVisible()
  await phone.context().setOffline(true)
  await lock(phone)
  await expect(changeUser).toBeVisible()
  await typePin(phone, '7391')
  await expect(changeUser).toBeHidden()
  await expect(ownVisit).toBeVisible()
  // "Logout" asks first, since nobody can sign in again without network.
  for (const name of ['Menu', 'Logout', 'Cancel']) {
    await phone.getByRole('button', { name }).click()
    await pauseBetweenTaps(phone)
  }
  await expect(ownVisit).toBeVisible()
  await phone.context().setOffline(false)

  await phone.evaluate(() => scrollTo(0, 0))
  await lock(phone)
  await pauseBetweenTaps(phone)
  await changeUser.click()
  await addUser(phone, 'carer2')
  await typePin(phone, '7391')
  await expect(phone.getByText('Rathmorrow')).toBeVisible()
  await expect(ownVisit).toHaveCount(0)
  // The next carer's day begins at the visits to do, not where the first carer had scrolled to.
  await expect(phone.getByText('12:20 - 13:05')).toBeInViewport()
})

test('the first PIN signs in the next carer, although the app has not been loaded until then', async ({
  phone,
}) => {
  await addUser(phone, 'carer1')
  await typePin(phone)
  await phone.getByText('Carrowmoyle Teresa').click()
  await pauseBetweenTaps(phone)
  for (const name of ['Menu', 'Logout']) {
    await phone.getByRole('button', { name }).click()
    await pauseBetweenTaps(phone)
  }

  let isOffline = true
  const behindSignIn = /\/assets\/(?!phone-|startPhone-).*\.js/
  await phone.route(behindSignIn, (route) => (isOffline ? route.abort() : route.continue()))
  await phone.reload()
  await addUser(phone, 'carer2')
  // The next attempt fails too. The network comes back only when the app reloads the page.
  phone.on('request', (request) => (isOffline &&= !request.isNavigationRequest()))
  await typePin(phone)
  // The address is still that of the first carer's visit.
  await expect(phone.getByText('Rathmorrow')).toBeVisible()
  await expect(phone.getByText('12:20 - 13:05')).toBeVisible()
})

test('an old iPhone stays signed in, also after it has been locked', async ({ phone }) => {
  await phone.addInitScript(() => {
    Object.defineProperty(navigator, 'userAgent', { value: 'iPhone' })
    // iOS 15 lacks these.
    for (const name of ['toSorted', 'toReversed', 'toSpliced', 'with'] as const)
      Reflect.deleteProperty(Array.prototype, name)
  })
  await phone.reload()
  await addUser(phone, 'carer1')
  await typePin(phone)
  await expect(phone.getByText('Carrowmoyle Teresa')).toBeVisible()
  await lock(phone)
  await typePin(phone)
  // The next day isn't on the phone yet.
  await phone.getByRole('button', { name: 'Next' }).click()
  await expect(phone.getByText('Thu 11 Mar 2027')).toBeVisible()
  await expect(phone.getByText('Access to home').first()).toBeVisible()
})

test('an expired PIN is changed on the phone, and a weak one refused', async ({ phone }) => {
  await addUser(phone, 'carer.expired')
  await typePin(phone, '4862')
  await expect(phone.getByText('Enter new PIN using numpad')).toBeVisible()
  for (const pin of ['1234', '1234']) await typePin(phone, pin)
  await expect(phone.getByText('too weak')).toBeVisible()
  for (const pin of ['5927', '5927']) await typePin(phone, pin)
  await expect(phone.getByText('No visits')).toBeVisible()
})

test('on a slow network, feedback that is being sent keeps nobody from the visits', async ({ phone }) => {
  await addUser(phone, 'carer1')
  await typePin(phone)
  await phone.route('**/sendFeedback', () => undefined)
  for (const name of ['Menu', 'Feedback']) {
    await phone.getByRole('button', { name }).click()
    await pauseBetweenTaps(phone)
  }
  await phone.getByRole('textbox', { name: 'Message' }).fill('The list is clear')
  for (const name of ['Send', 'Close', 'Leave without saving']) {
    await phone.getByRole('button', { name, exact: true }).click()
    await pauseBetweenTaps(phone)
  }
  await phone.getByText('Carrowmoyle Teresa').click()
  await expect(phone.getByRole('button', { name: 'Start visit' })).toBeVisible()
})

test('the report of a work shift stays open when the phone is unlocked', async ({ phone }) => {
  await addUser(phone, 'carer1')
  await typePin(phone)
  await phone.getByRole('button', { name: 'Report mileage' }).click()
  const notes = phone.getByRole('textbox', { name: 'Notes' })
  await notes.fill('Took the bus')
  await lock(phone)
  await typePin(phone)
  await expect(phone.getByRole('button', { name: 'Change user' })).toBeHidden()
  await expect(notes).toHaveValue('Took the bus')
})
