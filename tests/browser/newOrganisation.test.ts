import type { Page } from '@playwright/test'
import { addUser, expect, pauseBetweenTaps, test, typePin } from './organisation'

test.use({ settings: { DEMO: 'off', ADMIN_PASSWORD: 'Sampla-7391' } })

const field = (page: Page, label: string) => page.getByRole('textbox', { name: label, exact: true })
const save = (page: Page) => page.getByRole('button', { name: 'Save', exact: true }).last().click()
const choose = async (page: Page, label: string, option: string) => {
  await page.getByRole('combobox', { name: label, exact: true }).click()
  await page.getByRole('option', { name: option }).click()
}

test('an empty organisation is set up through the screens, up to the first documented visit', async ({
  office,
  phone,
}) => {
  const open = (address: string) => office.evaluate((fragment) => (location.hash = fragment), address)

  await office.getByLabel('email or username').fill('super')
  await office.getByLabel('password', { exact: true }).fill('Sampla-7391')
  await office.getByRole('button', { name: 'Login' }).click()
  await expect(office.getByText('Working today')).toBeVisible()

  await open('accountsettings')
  await field(office, 'Name').fill('New Home Care')
  await save(office)
  await expect(office.getByRole('heading', { name: 'New Home Care' })).toBeVisible()

  await open('services/add')
  await field(office, 'Name in English').fill('Wellbeing')
  for (const [kind, name] of [
    ['Measurement', 'Pulse'],
    ['Selection', 'Mood'],
  ] as const) {
    await office.getByRole('button', { name: 'Add element' }).click()
    await choose(office, 'Kind', kind)
    await office.getByRole('dialog').getByLabel('Name in English').fill(name)
    if (kind === 'Selection') await office.getByRole('combobox', { name: 'Options' }).fill('Good')
    await office.getByRole('button', { name: 'Done' }).click()
  }
  await save(office)
  await expect(office.getByText('Save successful.')).toBeVisible()

  await open('people/carers/add')
  await field(office, 'Last name').fill('Rathnew')
  await field(office, 'First names').fill('Maeve')
  await field(office, 'User name').fill('maeve')
  await office.getByLabel('New PIN').fill('7391')
  await save(office)
  await expect(office.getByRole('heading', { name: 'Rathnew Maeve' })).toBeHidden()

  await open('people/clients/add')
  await field(office, 'Last name').fill('Ballynew')
  await field(office, 'First names').fill('Kathleen')
  await save(office)
  await expect(office.getByRole('heading', { name: 'Ballynew Kathleen' })).toBeVisible()

  await open('visits')
  await expect(office.getByText('No carers on duty')).toBeVisible()
  await office.getByRole('button', { name: 'Add', exact: true }).click()
  await office.getByRole('menuitem', { name: 'New visit' }).click()
  await choose(office, 'Client', 'Ballynew')
  await choose(office, 'Carer for first visit', 'Rathnew')
  await choose(office, 'Services', 'Wellbeing')
  await save(office)
  // The board shows it at once.
  await expect(office.getByText('Carers (1)')).toBeVisible()

  await addUser(phone, 'maeve')
  await typePin(phone)
  await phone.getByText('Ballynew Kathleen').click()
  await phone.getByRole('button', { name: 'Start visit' }).first().click()
  await phone.getByLabel('Mood').selectOption('Good')
  await pauseBetweenTaps(phone)
  await phone.getByRole('button', { name: 'End & Save' }).last().click()
  await phone.getByRole('dialog').getByRole('button', { name: 'Yes' }).click()
  await expect(phone.getByText('Completed hours')).toBeVisible()

  await open('people/clients/1')
  await expect(office.getByText('Good')).toBeVisible()
})
