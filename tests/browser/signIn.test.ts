import { expect, test } from './organisation'

test('x', async ({ phone }) => {
  await phone.waitForTimeout(3000)
  await phone.screenshot({ path: '/tmp/lead/phone1.png' })
  expect(1).toBe(1)
})
test('y', async ({ office }) => {
  await office.waitForTimeout(3000)
  await office.screenshot({ path: '/tmp/lead/office1.png' })
})
