import type { Page } from '@playwright/test'
import { addUser, expect, pauseBetweenTaps, test, typePin } from './organisation'

test.use({ settings: { DEMO: 'off', ADMIN_PASSWORD: 'Sampla-7391' } })

const field = (page: Page, label: string) => page.getByRole('textbox', { name: label, exact: true })
const press = async (page: Page, name: string, role: 'button' | 'link' | 'menuitem' = 'button') => {
  await pauseBetweenTaps(page)
  await page.getByRole(role, { name, exact: true }).last().click()
}
const choose = async (page: Page, label: string, option: string) => {
  await pauseBetweenTaps(page)
  const field = page.getByRole('combobox', { name: label, exact: true })
  await field.fill(option)
  await expect(page.getByRole('option', { name: option })).toBeVisible()
  await field.press('Enter')
}

test('an empty organisation is set up through the screens, up to the first documented visit', async ({
  office,
  phone,
}) => {
  test.slow()
  const open = (address: string) => office.evaluate((fragment) => (location.hash = fragment), address)

  await office.getByLabel('email or username').fill('super')
  await office.getByLabel('password', { exact: true }).fill('Sampla-7391')
  await press(office, 'Login')
  await expect(office.getByText('Working today')).toBeVisible()

  await open('accountsettings')
  await field(office, 'Name').fill('New Home Care')
  await press(office, 'Save')
  await expect(office.getByRole('heading', { name: 'New Home Care' })).toBeVisible()

  await open('services')
  await press(office, 'New service', 'link')
  // Leaving the empty name shows a message, which must not push the button away from under the mouse.
  await field(office, 'Name in English').focus()
  for (const [kind, name] of [
    ['Measurement', 'Pulse'],
    ['Selection', 'Mood'],
  ] as const) {
    await press(office, 'Add element')
    await choose(office, 'Type', kind)
    await office.getByRole('dialog').getByLabel('Name in English').fill(name)
    if (kind === 'Measurement') {
      const smallest = office.getByLabel('Smallest value')
      await smallest.fill('20')
      // The list of kinds has only been looked at.
      await office.getByRole('combobox', { name: 'Type' }).click()
      await office.keyboard.press('Tab')
      await expect(smallest).toHaveValue('20')
    }
    if (kind === 'Selection') await office.getByRole('combobox', { name: 'Options' }).fill('Good')
    await press(office, 'Done')
  }
  await field(office, 'Name in English').fill('Wellbeing')
  await press(office, 'Save')
  await expect(office.getByRole('link', { name: 'Wellbeing', exact: true })).toBeVisible()

  await open('people/carers')
  await press(office, 'New carer', 'link')
  await field(office, 'Last name').fill('Rathnew')
  await field(office, 'First names').fill('Maeve')
  await field(office, 'Username').fill('maeve')
  await office.getByLabel('New PIN').fill('7391')
  await press(office, 'Save')
  await expect(office.getByRole('link', { name: 'Rathnew Maeve', exact: true })).toBeVisible()

  await open('people/clients/add')
  // The carer's editor, which also has a last name, may still be there.
  await expect(office.getByRole('heading', { name: 'New client' })).toBeVisible()
  await field(office, 'Last name').fill('Ballynew')
  await field(office, 'First names').fill('Kathleen')
  await press(office, 'Save')
  await expect(office.getByRole('heading', { name: 'Ballynew Kathleen' })).toBeVisible()

  await open('visits')
  await expect(office.getByText('No carers on duty')).toBeVisible()
  await press(office, 'Add')
  await press(office, 'New visit', 'menuitem')
  await choose(office, 'Client', 'Ballynew')
  await choose(office, 'Carer for first visit', 'Rathnew')
  await choose(office, 'Services', 'Wellbeing')
  await press(office, 'Save')
  // The board shows it at once.
  await expect(office.getByText('Carers (1)')).toBeVisible()

  await addUser(phone, 'maeve')
  await typePin(phone)
  await pauseBetweenTaps(phone)
  await phone.getByText('Ballynew Kathleen').click()
  await press(phone, 'Start visit')
  await phone.getByLabel('Mood').selectOption('Good')
  await phone.getByLabel('Notes').fill('Had tea together.')
  await press(phone, 'End & Save')
  await press(phone, 'Yes')
  await expect(phone.getByText('Completed hours')).toBeVisible()

  await open('people/clients/1')
  const notes = office.getByText('Had tea together.')
  // It may take the phone a while to send the visit.
  await expect(async () => {
    await office.reload()
    await expect(notes).toBeVisible({ timeout: 5000 })
  }).toPass()
  await notes.click()
  await expect(office.getByText('Good')).toBeVisible()
})
