import AxeBuilder from '@axe-core/playwright'
import type { Page } from '@playwright/test'
import { addUser, expect, pauseBetweenTaps, test, typePin } from './organisation'

/** Collects what would keep people from using a page: serious and critical findings, each with the first element concerned. */
function barriersOf(page: Page) {
  const found: string[] = []
  async function check(place: string) {
    // This mode leaves out frames. Checking them needs a second page, which takes longer than the check itself.
    const { violations } = await new AxeBuilder({ page })
      .setLegacyMode()
      .options({ resultTypes: ['violations'] })
      .analyze()
    for (const { impact, id, nodes } of violations)
      if (impact === 'serious' || impact === 'critical') found.push(`${place}: ${id}, ${nodes[0]!.html}`)
  }
  /** Opens an address, and checks the page once its text is visible, which the screen before must not show. */
  async function open(address: string, text: string) {
    await page.evaluate((fragment) => (location.hash = fragment), address)
    await expect(page.locator('#content').getByText(text).first()).toBeVisible()
    await check(address)
  }
  return { found, check, open }
}

test('the main screens of the office can be read and used by everybody', async ({ office }) => {
  const { found, check, open } = barriersOf(office)
  await office.getByLabel('email or username').fill('manager')
  await office.getByLabel('password', { exact: true }).fill('Sampla-7391')
  await office.keyboard.press('Enter')
  await office.locator('#loginInfo').getByRole('button').click()
  const logout = office.getByRole('menuitem', { name: 'Logout' })
  await expect(logout).toBeVisible()
  await check('home and menu')
  await office.keyboard.press('Escape')
  await expect(logout).toBeHidden()
  await open('visits', 'Ardcloona Fergal')
  await open('people', 'Show former clients')
  await open('people/clients/1', 'Pin note about client')
  await open('people/clients/1/calendar', 'Completed hours')
  await open('people/clients/1/emar', 'Not given reason codes')
  await expect(
    office.getByRole('button', { name: /^REF: Medication set as not administered by/ }),
  ).toBeVisible()
  await open('people/clients/1/view', 'Contact details')
  await open('settings', 'Domestic help')
  await office.getByRole('button', { name: 'New message' }).click()
  await office.getByRole('textbox', { name: 'To' }).click()
  await expect(office.getByText('Type in a search term')).toBeVisible()
  await check('choice of people')
  expect(found).toEqual([])
})

test('a contrast theme shows what is ticked', async ({ office }) => {
  await office.emulateMedia({ forcedColors: 'active', reducedMotion: 'reduce' })
  await office.getByLabel('email or username').fill('manager')
  await office.getByLabel('password', { exact: true }).fill('Sampla-7391')
  await office.keyboard.press('Enter')
  await expect(office.locator('#content')).toBeVisible()
  const places = [
    ['people', 'switch', 'Show former clients'],
    ['people/clients/1/view/home', 'checkbox', 'Lives alone'],
  ] as const
  for (const [address, role, name] of places) {
    await office.evaluate((fragment) => (location.hash = fragment), address)
    const box = office.getByRole(role, { name })
    await box.focus()
    const before = await box.screenshot()
    await box.press('Space')
    await expect(box).toBeChecked()
    await expect.poll(async () => before.equals(await box.screenshot()), name).toBe(false)
  }
  await office.emulateMedia({ colorScheme: 'dark' })
  await office.getByRole('searchbox', { name: 'Search people' }).fill('ball')
  await expect(office.locator('mark').last()).toHaveCSS('color', 'rgb(255, 255, 255)')
})

test('the keyboard focus stays where the user goes on working', async ({ office }) => {
  await office.getByLabel('email or username').fill('manager')
  await office.getByLabel('password', { exact: true }).fill('Sampla-7391')
  await office.keyboard.press('Enter')
  const chart = office.getByRole('application', { name: 'Volume' })
  await chart.press('ArrowRight')
  await expect(chart.getByRole('status')).toHaveText(/^\d+ \w+ 2027, Planned: \d+h, Actual: \d+h/)

  await office.getByRole('link', { name: 'Reports' }).press('Enter')
  await expect(office.getByRole('heading', { name: 'Reports', exact: true })).toBeFocused()

  await office.getByRole('link', { name: 'Visits - Summary' }).first().press('Enter')
  const days = office.getByLabel('Days')
  await days.press('Enter')
  await expect(days).not.toBeFocused()
  await office.keyboard.press('Escape')
  await expect(days).toBeFocused()

  await office.evaluate(() => (location.hash = 'visits'))
  await expect(office.getByText('Ardcloona Fergal')).toBeVisible()
  await office.getByRole('application').press('ArrowDown', { delay: 50 })
  await expect(office.getByRole('tooltip')).toContainText('Services')

  await office.evaluate(() => (location.hash = 'people/clients/1/medicines'))
  await office.getByRole('button', { name: 'Amlodipine' }).press('Enter')
  const dialog = office.getByRole('dialog').last()
  // A dialog takes the focus a moment after it has appeared, also from a button that is just being pressed.
  const untilFocused = () => expect(dialog.and(office.locator(':focus-within'))).toBeVisible()
  await untilFocused()
  await office.getByLabel('Additional info').fill('With water')
  await office.route('**/medicines/**', (route) => route.abort())
  const save = office.getByRole('button', { name: 'Save' })
  await save.press('Enter')
  await expect(office.getByRole('alert').getByText('Connection error')).toBeVisible()
  await expect(save).toBeFocused()

  await office.unroute('**/medicines/**')
  const medicine = office.getByRole('dialog', { name: 'Medicine' })
  const file = { name: 'letter.txt', mimeType: 'text/plain', buffer: Buffer.from('With water') }
  await medicine.locator('input[type=file]').setInputFiles(file)
  const answer = async (name: string) => {
    await untilFocused()
    await dialog.getByRole('button', { name, exact: true }).press('Enter')
  }
  await answer('Add')
  await office.getByRole('button', { name: 'Delete: letter.txt' }).press('Enter')
  await answer('Delete')
  await expect(medicine).toBeFocused()
  await answer('Cancel')

  await office.getByRole('button', { name: 'New message' }).press('Enter')
  const message = office.getByRole('dialog', { name: 'New text message' })
  await message.getByRole('textbox', { name: 'To' }).pressSequentially('carrickvane')
  await expect(office.getByRole('option')).toBeVisible()
  await office.keyboard.press('Enter')
  await message.getByRole('textbox', { name: 'Message' }).fill('Please call')
  await answer('Send SMS')
  await expect(message.getByText('SMS sent successfully')).toBeVisible()
  await expect(message).toBeFocused()
})

test('the main screens of the phone can be read and used by everybody', async ({ phone }) => {
  const { found, check, open } = barriersOf(phone)
  await addUser(phone, 'carer1')
  await typePin(phone)
  await expect(phone.getByText('Carrowmoyle Teresa')).toBeVisible()
  await check('day')
  await phone.getByText('Carrowmoyle Teresa').click()
  await expect(phone.getByRole('button', { name: 'Start visit' })).toBeVisible()
  await check('visit')
  await phone.evaluate(() => (location.hash = ''))
  await pauseBetweenTaps(phone)
  await phone.getByRole('button', { name: 'Next' }).click()
  await expect(phone.getByRole('button', { name: 'Today' })).toBeVisible()
  await check('another day')
  await phone.evaluate(() => (location.hash = 'otherCarersVisits'))
  await pauseBetweenTaps(phone)
  await phone.getByRole('button', { name: 'Select carer' }).click()
  await expect(phone.getByRole('dialog').getByText('(North)').first()).toBeVisible()
  await check('choice of a carer')
  await open('people/clients/1', 'Ballyvara Kathleen')
  await open('weeklyCalendar', 'Carrowmoyle Teresa')
  expect(found).toEqual([])
})
