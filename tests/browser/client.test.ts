import { addUser, expect, pauseBetweenTaps, test, typePin } from './organisation'

test.use({ serviceWorkers: 'allow' })

test('what a carer needs at the door is there after a restart without network', async ({ phone }) => {
  await addUser(phone, 'carer1')
  await typePin(phone)
  await phone.getByText('Ballyvara Kathleen').first().click()
  // Until the visit has loaded, the day still shows, with a link of the same name.
  await expect(phone.getByRole('button', { name: 'Edit visit' })).toBeVisible()
  await pauseBetweenTaps(phone)
  await phone.getByRole('link', { name: 'Ballyvara Kathleen' }).click()
  // The visit shows some of these texts too, so wait for the client's page.
  await expect(phone.getByRole('navigation').getByRole('button', { name: 'Medication' })).toBeVisible()
  const access = phone.getByText('Neighbour downstairs has a spare key')
  await expect(access).toBeVisible()
  // The phone stores its copies after a pause, and for ten seconds it uses them without a request.
  await phone.clock.fastForward('00:15')
  await phone.evaluate(() => navigator.serviceWorker.ready.then(() => true))

  await phone.context().setOffline(true)
  await phone.reload()
  await expect(access).toBeVisible()
  await expect(phone.getByText('Resuscitation prohibition: Yes')).toBeVisible()
  await expect(phone.getByRole('link', { name: '+353209100401' })).toBeVisible()
  await expect(phone.getByText('No connection.')).toBeVisible()

  const openTab = async (name: string) => {
    await pauseBetweenTaps(phone)
    await phone.getByRole('navigation').getByRole('button', { name }).click()
  }
  const back = phone.getByRole('button', { name: 'Back' })
  for (const [tab, words] of [
    ['Medication', 'Simvastatin'],
    ['Risks', 'High risk of falling'],
    ['Laboratory results', '4.1 mmol/l'],
    ['Risk assessment', 'Fetching risks failed'],
  ] as const) {
    await openTab(tab)
    await expect(phone.getByText(words).first()).toBeVisible()
    await pauseBetweenTaps(phone)
    await back.click()
    await expect(access).toBeVisible()
  }

  await openTab('File attachments')
  await expect(phone.getByText('Error loading content')).toBeVisible()
  await phone.context().setOffline(false)
  await pauseBetweenTaps(phone)
  await phone.getByRole('button', { name: 'Retry' }).click()
  await expect(phone.getByText('House plan.pdf')).toBeVisible()
  // Carers don't see the file that isn't meant for them.
  await expect(phone.getByRole('row')).toHaveCount(3)

  // The picture comes by itself: at once or, if the first request still fails, with the page's next refresh.
  await phone.clock.fastForward('03:00')
  await expect(phone.locator('main img[src*="clients/1/image"]')).toBeVisible()
})
