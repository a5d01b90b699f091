import { chromium } from '@playwright/test'
import { findChromium } from './chromium.mjs'

/** Runs in the page before the app, and takes all times there. */
function watch() {
  const { text } = Response.prototype
  Response.prototype.text = async function () {
    const content = await text.call(this)
    if (this.url.includes('/workDataRange/')) {
      const start = performance.now()
      const look = () =>
        document.querySelector('[data-lane] [data-box]')
          ? setTimeout(() => (window.visibleAfter = performance.now() - start))
          : requestAnimationFrame(look)
      requestAnimationFrame(look)
    }
    return content
  }
  window.painted = () =>
    new Promise((resolve) => requestAnimationFrame(() => setTimeout(() => resolve(performance.now()))))
  /** Collects how long each frame takes, until `stopFrames` is called. */
  window.watchFrames = (each = () => {}) => {
    const frames = []
    let last = null
    let isOn = true
    const next = (time) => {
      if (last !== null) frames.push(time - last)
      last = time
      each()
      if (isOn) requestAnimationFrame(next)
    }
    requestAnimationFrame(next)
    window.stopFrames = () => {
      isOn = false
      return frames
    }
  }
}

const user = { username: 'manager', password: 'Sampla-7391' }
const box = '[data-lane] [data-movable]'

async function openBoard(browser, root) {
  const page = await browser.newPage({ viewport: { width: 1440, height: 900 } })
  await page.addInitScript(watch)
  await page.goto(`${root}/`)
  await page.locator('input').first().fill(user.username)
  await page.locator('input[type=password]').fill(user.password)
  await page.keyboard.press('Enter')
  await page.locator('input[type=password]').waitFor({ state: 'detached' })
  await page.evaluate(() => (location.hash = 'visits'))
  await page.locator(box).first().waitFor()
  return page
}

/** Goes to the next day and back. The lists of carers and clients are loaded by then, as on all days but the first. */
async function showAgain(page) {
  const turn = (label) =>
    page.evaluate((name) => document.querySelector(`[aria-label="${name}"]`).click(), label)
  await turn('Next')
  await page.waitForTimeout(3000)
  await page.evaluate(() => (window.visibleAfter = null))
  await turn('Previous')
  await page.waitForFunction(() => window.visibleAfter, null, { polling: 500 })
  await page.waitForTimeout(500)
  return page.evaluate(() => window.visibleAfter)
}

/** Drags a box about, as a hand does, and goes on holding it. Returns how long each frame took. */
async function drag(page, number, milliseconds, whileHeld = async () => {}) {
  const from = await page.locator(box).nth(number).boundingBox()
  const [x, y] = [from.x + 10, from.y + 10]
  await page.mouse.move(x, y)
  await page.mouse.down()
  await page.mouse.move(x + 10, y + 10, { steps: 3 })
  await page.waitForTimeout(300)
  await page.evaluate(() => window.watchFrames())
  const held = whileHeld()
  for (const end = Date.now() + milliseconds; Date.now() < end;) {
    const angle = Date.now() / 150
    await page.mouse.move(x + 200 + 150 * Math.sin(angle), 400 + 150 * Math.cos(angle))
  }
  await held
  return page.evaluate(() => window.stopFrames())
}

async function drop(page) {
  await page.evaluate(() => {
    window.dropped = new Promise((resolve) =>
      addEventListener(
        'pointerup',
        ({ timeStamp }) => void window.painted().then((end) => resolve(end - timeStamp)),
        { capture: true, once: true },
      ),
    )
  })
  await page.mouse.up()
  return page.evaluate(() => window.dropped)
}

/** Scrolls through the rows, and counts how often a place on the screen shows no row. */
const scroll = (page) =>
  page.evaluate(async () => {
    const area = document.querySelector('[role=application]')
    let empty = 0
    window.watchFrames(() => {
      const { left, top } = area.getBoundingClientRect()
      for (const y of [60, 300, 500]) {
        if (!document.elementFromPoint(left + 400, top + y)?.closest('[data-lane]')) empty++
      }
      area.scrollTop += 60
    })
    await new Promise((resolve) => setTimeout(resolve, 1500))
    return { frames: window.stopFrames(), empty }
  })

/** Moves the end of thirty visits, as a colleague would, and makes the page poll at once. */
async function changeAndPoll(page) {
  const asked = page.waitForResponse((answer) => answer.url().includes('/ping/manager/'))
  await page.evaluate(async () => {
    const today = new Date()
    const midnight = (days) =>
      new Date(today.getFullYear(), today.getMonth(), today.getDate() + days).getTime()
    const ask = async (path, method, body) => {
      const answer = await fetch(`/${path}`, {
        method,
        headers: { 'Content-Type': 'application/json' },
        body: body && JSON.stringify(body),
      })
      return answer.json()
    }
    const { visits } = await ask(`api/v3/workDataRange/${midnight(0)}/${midnight(1)}`)
    const stored = visits.filter(({ id, nurse_id }) => id && nurse_id).slice(100, 130)
    for (const visit of stored) {
      const next = { ...visit, plannedEndTime: visit.plannedEndTime + 300_000 }
      await ask('api/v2/visits/allocate', 'PUT', next)
    }
    document.dispatchEvent(new Event('resume'))
  })
  await asked
  await page.waitForTimeout(1500)
}

/** Measures the planning board for a big organisation, and for a smaller one on a slow machine. */
export async function measureBoard(startBackend, report) {
  const browser = await chromium.launch({ executablePath: await findChromium({ isForMeasuring: true }) })
  const big = await startBackend({ DEMO_CARERS: '300', DEMO_DAYS: '2' })
  try {
    const page = await openBoard(browser, big.root)
    const visible = []
    for (let round = 0; round < 5; round++) visible.push(await showAgain(page))
    const frames = []
    const drops = []
    for (let round = 0; round < 10; round++) {
      frames.push(...(await drag(page, round * 7, 700)))
      drops.push(await drop(page))
      await page.waitForTimeout(500)
    }
    const scrolled = await scroll(page)
    report('board visible, data in hand', visible, 0.5, 150)
    report('a frame while dragging (95 %)', frames, 0.95, 17)
    report('dropped visit painted', drops, 0.5, 35)
    report('a frame while scrolling (95 %)', scrolled.frames, 0.95, 17)
    report('rows that were empty then', [scrolled.empty], 1, 0, '')
    await page.close()
  } finally {
    await big.stop()
  }

  const small = await startBackend({ DEMO_CARERS: '100', DEMO_DAYS: '2' })
  try {
    const page = await openBoard(browser, small.root)
    const session = await page.context().newCDPSession(page)
    await session.send('Emulation.setCPUThrottlingRate', { rate: 4 })
    const frames = await drag(page, 5, 4000, () => changeAndPoll(page))
    await drop(page)
    report('slow machine, dragging during a poll', frames, 1, 34)
  } finally {
    await small.stop()
    await browser.close()
  }
}
