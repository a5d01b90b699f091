import { addUser, expect, test, typePin } from './organisation'

/** Two squares below each other, red over blue. */
const picture = {
  name: 'wound.png',
  mimeType: 'image/png',
  buffer: Buffer.from(
    'iVBORw0KGgoAAAANSUhEUgAAAAEAAAACCAIAAAAW4yFwAAAADUlEQVR4nGP4zwAC/wEIAAH/2ZC7NQAAAABJRU5ErkJggg==',
    'base64',
  ),
}

test('a signature keeps its direction, and Retry attaches a photo taken without network only once', async ({
  phone,
  organisation,
}) => {
  await addUser(phone, 'carer1')
  await typePin(phone)
  await phone.getByText('Ballyvara Kathleen').click()
  await phone.getByRole('button', { name: 'Edit visit' }).click()

  // Each is a line along the left edge for the signer, who holds the phone sideways.
  for (const [screen, from, to] of [
    ['turned with the phone', [0, 0], [0, 1]],
    ['upright', [0, 1], [1, 1]],
  ] as const) {
    await phone.setViewportSize(
      screen === 'upright' ? { width: 390, height: 844 } : { width: 844, height: 390 },
    )
    await phone.getByRole('button', { name: 'Signature' }).click()
    await phone.clock.runFor(1000)
    const { x, y, width, height } = (await phone.locator('canvas').boundingBox())!
    const moveTo = ([right, down]: readonly [number, number]) =>
      phone.mouse.move(x + 10 + right * (width - 20), y + 10 + down * (height - 20))
    await moveTo(from)
    await phone.mouse.down()
    await phone.clock.runFor(50)
    await moveTo(to)
    await phone.clock.runFor(50)
    await phone.mouse.up()
    await phone.getByRole('button', { name: 'Save', exact: true }).click()
    const inkAt = await phone.getByRole('img', { name: 'Signature' }).evaluate((image: HTMLImageElement) => {
      const canvas = Object.assign(document.createElement('canvas'), { width: 400, height: 225 })
      const context = canvas.getContext('2d')!
      context.drawImage(image, 0, 0)
      return [20, 200, 380].map((left) =>
        context.getImageData(left - 20, 100, 40, 1).data.some((value) => value > 0),
      )
    })
    expect(inkAt, screen).toEqual([true, false, false])
  }

  const photographs = phone.getByRole('img', { name: 'Photograph' })
  await expect(photographs).toHaveCount(1)
  async function choose(file: typeof picture) {
    const chooser = phone.waitForEvent('filechooser')
    await phone.getByRole('button', { name: 'Take photo' }).click()
    await (await chooser).setFiles(file)
  }
  await choose({ ...picture, buffer: Buffer.from('no picture') })
  await expect(phone.getByText('This picture can’t be opened')).toBeVisible()

  const untilFailed = () =>
    expect(async () => {
      await phone.clock.fastForward(1000)
      await expect(phone.getByText('Image upload failed')).toBeVisible({ timeout: 100 })
    }).toPass()
  await phone.context().setOffline(true)
  await choose(picture)
  await untilFailed()
  await phone.context().setOffline(false)
  await phone.getByRole('button', { name: 'Retry' }).click()
  await expect(photographs).toHaveCount(2)

  // A carer who leaves the visit gives up a failed photo, and the office is told.
  const id = phone.url().split('/').at(-1)
  await phone.route('**/servicevalues/**', (route) => route.abort())
  await choose(picture)
  await untilFailed()
  await phone.goBack()
  await expect
    .poll(() => organisation.ask('GET', `visits/${id}`))
    .toMatchObject({ serviceValues: expect.arrayContaining([expect.objectContaining({ value: 'FAILED' })]) })
  await phone.getByText('Ballyvara Kathleen').click()

  // An old phone needs a while to prepare a picture, and the carer may leave before it is sent.
  await phone.evaluate(() => {
    const prepare = createImageBitmap
    const isLeft = new Promise((resolve) => addEventListener('hashchange', resolve, { once: true }))
    globalThis.createImageBitmap = async (file: ImageBitmapSource) => {
      await isLeft
      return prepare(file)
    }
  })
  await choose(picture)
  await phone.goBack()
  await untilFailed()
  await phone.getByRole('button', { name: 'hide' }).click()
  await phone.getByText('Ballyvara Kathleen').click()

  await phone.getByRole('button', { name: 'End & Save' }).click()
  await expect(phone.getByText('Visit time')).toBeHidden()
  await expect.poll(() => organisation.ask('GET', `visits/${id}`)).toMatchObject({ status: 'OK' })
  await phone.goto(`${organisation.root}/phone#visit/${id}`)
  await phone.reload()
  await expect(photographs).toHaveCount(2)
  await expect(phone.getByRole('img', { name: 'Signature' })).toBeVisible()
})
