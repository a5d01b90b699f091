import { spawn } from 'node:child_process'
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { buildFolder, installPackages } from './setup.mjs'

/*
 * Measures the phone page on an old phone (processor six times slower, no network), the planning board and the reports for a big
 * organisation, and the back end after a year. It never fails: read the figures after a change. Other work on the machine shows
 * in the slowest figures first.
 */
await installPackages()
const { build } = await import('./build.mjs')
const { findChromium } = await import('./chromium.mjs')
const { chromium } = await import('@playwright/test')
const { measureBoard } = await import('./measureBoard.mjs')
const { measureReports } = await import('./measureReports.mjs')
const { measureYear } = await import('./measureYear.mjs')

const rounds = 9
const saves = 60
const port = Number(process.env.PORT || 8090)
const data = mkdtempSync(join(tmpdir(), 'velmora-'))
const built = await build(buildFolder())

/** Starts a back end with a new demo organisation. Only one can run at a time. */
async function startBackend(env) {
  const root = `http://127.0.0.1:${port}`
  const files = mkdtempSync(join(data, 'backend-'))
  const backend = spawn(process.execPath, [built.backend], {
    env: { ...process.env, PORT: port, APP_FILES: built.app, DATA_FILE: join(files, 'velmora.db'), ...env },
    stdio: ['ignore', 'pipe', 'inherit'],
  })
  await new Promise((resolve) =>
    backend.stdout.on('data', (text) => String(text).includes(root) && resolve()),
  )
  const ended = new Promise((resolve) => backend.on('exit', resolve))
  const stop = () => {
    backend.kill()
    return ended
  }
  return { root, stop }
}

const { root, stop } = await startBackend({ DEMO_DAYS: '7' })

// As on a phone, the compiled scripts are kept between starts: in a profile on disk.
const context = await chromium.launchPersistentContext(join(data, 'profile'), {
  executablePath: await findChromium({ isForMeasuring: true }),
  viewport: { width: 390, height: 844 },
  hasTouch: true,
})
const page = await context.newPage()

/** Runs in the page before the app, and takes all times there: Playwright takes longer than the page itself. */
function watch() {
  // The phone asks for the PIN unless the app was left a moment ago.
  const isLocked = sessionStorage.getItem('isLocked') === 'true'
  localStorage.setItem('lastSuspendTime', isLocked ? '0' : String(Date.now()))

  /** Resolves with the time at which an element has been painted and the page responds again. */
  const painted = (path) =>
    new Promise((resolve) => {
      const look = () =>
        document.evaluate(path, document).iterateNext()
          ? setTimeout(() => resolve(performance.now()))
          : requestAnimationFrame(look)
      requestAnimationFrame(look)
    })
  window.started = painted(isLocked ? '//button[.="OK"]' : '//li[@data-vl-mobile-status-visit-row]')
  const follow = ({ timeStamp }) =>
    (window.visitOpen = painted('//section[starts-with(@id, "sid")]').then((end) => end - timeStamp))
  addEventListener('click', follow, { capture: true })

  const { transaction } = IDBDatabase.prototype
  IDBDatabase.prototype.transaction = function (stores, mode, options) {
    const opened = transaction.call(this, stores, mode, options)
    if (mode === 'readwrite')
      opened.addEventListener('complete', () => (window.lastWrite = performance.now()))
    return opened
  }
}

const row = page.locator('[data-vl-mobile-status-visit-row]')

async function start(isLocked) {
  await page.evaluate((value) => {
    sessionStorage.setItem('isLocked', value)
    history.replaceState(null, '', '/phone')
  }, isLocked)
  await page.reload({ waitUntil: 'commit' })
  return page.evaluate(() => window.started)
}

async function openVisit() {
  // A carer looks at the list first.
  await page.waitForTimeout(2000)
  await row.last().getByRole('link').click()
  return page.evaluate(() => window.visitOpen)
}

/** The app stores typed text when the carer pauses, and at once when the carer leaves the app. */
async function save() {
  await page.getByRole('textbox').last().press('a')
  await page.waitForTimeout(200)
  const began = await page.evaluate(() => {
    const now = performance.now()
    dispatchEvent(new Event('pagehide'))
    return now
  })
  await page.waitForFunction((time) => window.lastWrite > time, began)
  await page.waitForTimeout(100)
  return page.evaluate((time) => window.lastWrite - time, began)
}

const results = {}
function report(what, values, share, aim, unit = 'ms') {
  const sorted = values.map(Math.round).sort((a, b) => a - b)
  results[what] = {
    measured: `${sorted[Math.ceil(sorted.length * share) - 1]} ${unit}`,
    aim: `${aim} ${unit}`,
    'from - to': values.length > 1 ? `${sorted[0]} - ${sorted.at(-1)}` : '',
  }
}

try {
  await page.goto(`${root}/phone`)
  await page.getByRole('button', { name: 'New user' }).click()
  await page.getByRole('textbox').fill('carer1')
  await page.keyboard.press('Enter')
  for (const key of ['7', '3', '9', '1', 'OK'])
    await page.getByRole('button', { name: key, exact: true }).click()
  await row.first().waitFor()
  const size = await page.evaluate(() =>
    performance
      .getEntriesByType('resource')
      .filter(({ name }) => /\.(js|css)$/.test(name))
      .reduce((sum, { encodedBodySize }) => sum + encodedBodySize, 0),
  )

  // Once the service worker has all files and the day is cached, go offline, like an old phone in a cellar.
  await page.evaluate(() => navigator.serviceWorker.ready)
  await page.waitForTimeout(3000)
  await context.setOffline(true)
  await page.addInitScript(watch)
  const times = { pad: [], day: [], visit: [] }
  for (let round = -2; round < rounds; round++) {
    // The first two rounds are for compiling the scripts.
    if (round === 0) {
      const session = await context.newCDPSession(page)
      await session.send('Emulation.setCPUThrottlingRate', { rate: 6 })
    }
    const pad = await start(true)
    const day = await start(false)
    const visit = await openVisit()
    if (round < 0) continue
    times.pad.push(pad)
    times.day.push(day)
    times.visit.push(visit)
  }
  await page.getByRole('button', { name: 'Start visit' }).click()
  await page.waitForTimeout(2000)
  const written = []
  while (written.length < saves) written.push(await save())

  report('PIN pad usable', times.pad, 0.5, 1500)
  report('day list drawn', times.day, 0.5, 2000)
  report('visit open', times.visit, 0.5, 300)
  report('a save on disk (95 %)', written, 0.95, 50)
  report('loaded until the day list, compressed', [size / 1024], 0.5, 300, 'KB')
  await context.close()
  await stop()
  await measureBoard(startBackend, report)
  await measureReports(startBackend, report)
  await measureYear(startBackend, report)
  console.table(results)
} finally {
  await context.close()
  await stop()
  rmSync(data, { recursive: true, force: true, maxRetries: 5 })
}
