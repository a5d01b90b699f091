import type { Locator, Page } from '@playwright/test'
import { expect, test } from './organisation'

async function openBoard(office: Page, root: string) {
  await office.goto(`${root}/#visits`)
  await office.getByLabel('email or username').fill('manager')
  await office.getByLabel('password', { exact: true }).fill('Sampla-7391')
  await office.getByRole('button', { name: 'Login' }).click()
}

const unfilled = (page: Page) => page.locator('[data-movable][data-box^="/"]:not(:has(b))')

async function dragTo(page: Page, box: Locator, lane: Locator) {
  const from = (await box.boundingBox())!
  const to = (await lane.boundingBox())!
  const x = from.x + from.width / 2
  await page.mouse.move(x, from.y + 10)
  await page.mouse.down()
  await page.mouse.move(x, to.y + 10, { steps: 8 })
  await page.mouse.up()
}

test('a visit dropped on a carer stays there, unless a colleague has just given it to another carer', async ({
  office,
  organisation: { root, now, ask },
}) => {
  await openBoard(office, root)
  await expect(unfilled(office).first()).toBeVisible()
  const [mine, theirs] = await unfilled(office).evaluateAll((boxes) =>
    boxes.map(({ dataset }) => dataset.visit!),
  )
  const [first, second] = [office.locator('[data-lane]').first(), office.locator('[data-lane]').nth(1)]
  const boxIn = (lane: Locator, visit = '') => lane.locator(`[data-visit="${visit}"]`)

  await dragTo(office, unfilled(office).first(), first)
  await expect(boxIn(first, mine)).toBeVisible()
  // The board shows the change before it is saved.
  await expect(office.locator('[data-change=saving]')).toHaveCount(0)
  await office.reload()
  await expect(boxIn(first, mine)).toBeVisible()

  const midnight = new Date(now()).setUTCHours(0, 0, 0, 0)
  const { visits } = await ask('GET', `api/v3/workDataRange/${midnight}/${midnight + 86_400_000}`)
  const visit = visits.find(
    ({ id, recurrenceInfo: { recurrenceId } }: any) =>
      theirs === String(id) || theirs?.startsWith(`${recurrenceId}/`),
  )
  const carer = Number(await second.getAttribute('data-lane'))
  const { slotStartTime: plannedStartTime, slotEndTime: plannedEndTime } = visit.recurrenceInfo
  // A poll would show the colleague's change before the drop.
  await office.route(/\/ping\//, (route) => route.abort())
  await ask('PUT', 'api/v2/visits/allocate', { ...visit, nurse_id: carer, plannedStartTime, plannedEndTime })
  await dragTo(office, unfilled(office).first(), first)
  await expect(office.getByRole('alert')).toHaveText('A colleague has changed this visit')
  await expect(boxIn(second, theirs)).toBeVisible()
  await expect(boxIn(first, theirs)).toHaveCount(0)
})

test('a visit dropped after scrolling goes to the carer under the pointer', async ({
  office,
  organisation: { root },
}) => {
  // A window too low for all carers, so that the board scrolls.
  await office.setViewportSize({ width: 1440, height: 480 })
  await openBoard(office, root)
  const visit = (await unfilled(office).first().getAttribute('data-visit'))!
  const box = (await unfilled(office).first().boundingBox())!
  // A row in the middle: near an edge the board scrolls by itself.
  const lane = (await office.locator('[data-lane]').nth(3).boundingBox())!
  await office.mouse.move(box.x + 10, box.y + 10)
  await office.mouse.down()
  await office.mouse.move(box.x + 10, lane.y + 12, { steps: 8 })
  await office.mouse.wheel(0, 50)
  const board = office.getByRole('application')
  await expect.poll(() => board.evaluate((area) => area.scrollTop)).toBe(50)
  const findLane = ([x, y]: number[]) =>
    document
      .elementsFromPoint(x!, y!)
      .map((element) => element.closest<HTMLElement>('[data-lane]'))
      .find(Boolean)?.dataset.lane
  const carer = await office.evaluate(findLane, [box.x + 10, lane.y + 12])
  await expect(office.locator('[data-lane][data-drop]')).toHaveAttribute('data-lane', carer!)
  await office.mouse.up()
  await expect(office.locator(`[data-lane="${carer}"] [data-visit="${visit}"]`)).toBeVisible()
  // Only the board scrolls, also where the menu needs a second row.
  await office.setViewportSize({ width: 390, height: 844 })
  await expect.poll(() => office.evaluate(() => document.documentElement.scrollHeight)).toBe(844)
})

test('a release whose answer was lost shows on the board behind the editor', async ({
  office,
  organisation: { root },
}) => {
  await openBoard(office, root)
  const box = office.locator('[data-lane] [data-movable]').first()
  const visit = await box.getAttribute('data-visit')
  await office.route('**/visits/release/*', async (route) => {
    await route.fetch()
    await route.abort()
  })
  await box.click()
  await office.getByRole('button', { name: 'Release' }).click()
  await expect(office.getByText('Connection error')).toBeVisible()
  await expect(office.locator(`[data-lane] [data-visit="${visit}"]`)).toHaveCount(0)
})

test('a second Enter does not confirm that a copied day replaces the planned one', async ({
  office,
  organisation: { root },
}) => {
  await openBoard(office, root)
  // Today some visits have started.
  await office.getByRole('button', { name: 'Next' }).click()
  await office.getByRole('button', { name: 'Quick assign' }).click()
  await office.getByRole('menuitem', { name: 'Copy Visits' }).click()
  const accept = office.getByRole('button', { name: 'Accept' })
  await expect(accept).toBeEnabled()
  await accept.press('Enter')
  await expect(office.getByText('Would you like to release these visits?')).toBeVisible()
  await expect(office.getByRole('button', { name: 'Cancel' })).toBeFocused()
})

test("a visit can take place at one of the organisation's places", async ({
  office,
  organisation: { root },
}) => {
  await openBoard(office, root)
  const visit = await office.locator('[data-look=planned][data-movable]').last().getAttribute('data-visit')
  await office.locator(`[data-visit="${visit}"]`).click()
  const editor = office.getByRole('dialog', { name: /^Visit - / })
  const location = editor.getByRole('combobox', { name: 'Visit location' })
  await location.click()
  await office.getByRole('option', { name: 'Health centre' }).click()
  const save = editor.getByRole('button', { name: 'Save' })
  await save.click()
  await expect(office.getByRole('button', { name: 'Only this' })).toBeVisible()
  await office.keyboard.press('Escape')
  await expect(save).toBeFocused()
  await office.keyboard.press('Enter')
  await office.getByRole('button', { name: 'Only this' }).click()
  await expect(editor).toBeHidden()
  await office.locator(`[data-visit="${visit}"]`).click()
  await expect(location).toHaveValue('Health centre')
})

test('a reason for cancelling a visit can be taken back', async ({ office, organisation: { root } }) => {
  await openBoard(office, root)
  await office.locator('[data-lane] [data-movable]').first().click()
  await office.getByRole('button', { name: 'Cancel visit' }).click()
  const question = office.getByRole('dialog', { name: 'Cancel visit' })
  for (const [reason, isEnough] of [
    ['Client not present', true],
    ['-- Select one --', false],
  ] as const) {
    await question.getByRole('combobox').click()
    await office.getByRole('option', { name: reason }).click()
    await expect(question.getByRole('button', { name: 'Cancel visit' })).toBeEnabled({ enabled: isEnough })
  }
})

test('the editor of a changed visit names what its series requires', async ({
  office,
  organisation: { root, now, ask },
}) => {
  const midnight = new Date(now()).setUTCHours(0, 0, 0, 0)
  const { visits } = await ask('GET', `api/v3/workDataRange/${midnight}/${midnight + 86_400_000}`)
  const visit = visits.find(
    ({ nurse_id, status, recurrenceInfo: { recurrence } }: any) =>
      nurse_id && status === 'NOT_STARTED' && recurrence.frequency && recurrence.requiredCompliances.length,
  )
  await ask('PUT', `api/v2/visits/${visit.id}?updateRecurrence=ONLY_THIS`, {
    ...visit,
    requiredCompliances: [],
  })
  await openBoard(office, root)
  await office.locator(`[data-visit^="${visit.recurrenceInfo.recurrenceId}/"]`).first().click()
  await office.getByRole('button', { name: 'See more info' }).hover()
  await expect(office.getByText('Required compliances: Medication management')).toBeVisible()
})
