import type { Page } from '@playwright/test'
import { expect, pauseBetweenTaps, test } from './organisation'

async function open(page: Page, root: string, address: string) {
  await page.goto(`${root}/#people/clients`)
  await page.getByLabel('email or username').fill('manager')
  await page.getByLabel('password', { exact: true }).fill('Sampla-7391')
  await page.getByRole('button', { name: 'Login' }).click()
  await expect(page.getByRole('table')).toBeVisible()
  await page.evaluate((fragment) => (location.hash = fragment), address)
}

test('a begun form outlives the back button, and its save keeps what a colleague has changed', async ({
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

  await pauseBetweenTaps(office)
  await office.getByRole('button', { name: 'Save' }).click()
  await expect(office).toHaveURL(/#people\/clients$/)
  await office.goto(`${root}/#people/clients/12/view/details`)
  await office.reload()
  await expect(office.getByLabel('Key number')).toHaveValue('K-7')
  await expect(office.getByLabel('Second phone')).toHaveValue('+353209100999')
})
