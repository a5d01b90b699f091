import { spawn } from 'node:child_process'
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { buildFolder, installPackages } from './setup.mjs'

/*
 * How quick the phone page is on an old phone: the processor slowed six times, the network off. It fails nothing; it is
 * there to be read when something was changed.
 */
installPackages()
const { build } = await import('./build.mjs')
const { findChromium } = await import('./chromium.mjs')
const { chromium } = await import('@playwright/test')

const port = Number(process.env.PORT || 8090)
const root = `http://127.0.0.1:${port}`
const data = mkdtempSync(join(tmpdir(), 'velmora-'))
const built = await build(buildFolder())
const backend = spawn(process.execPath, [built.backend], {
  env: {
    ...process.env,
    PORT: port,
    APP_FILES: built.app,
    DATA_FILE: join(data, 'velmora.db'),
    DEMO_DAYS: '7',
  },
  stdio: ['ignore', 'pipe', 'inherit'],
})
await new Promise((resolve) => backend.stdout.on('data', (text) => String(text).includes(root) && resolve()))

const browser = await chromium.launch({ executablePath: findChromium() })
const context = await browser.newContext({ viewport: { width: 390, height: 844 }, hasTouch: true })
const page = await context.newPage()

const results = []
const report = (what, value, aim, unit) =>
  results.push({ what, value: `${value} ${unit}`, aim: `${aim} ${unit}` })
const milliseconds = async (work) => {
  const began = performance.now()
  await work()
  return Math.round(performance.now() - began)
}
const row = page.locator('[data-vl-mobile-status-visit-row]')
const typePin = async () => {
  for (const digit of '7391') await page.getByRole('button', { name: digit, exact: true }).click()
  await page.getByRole('button', { name: 'OK', exact: true }).click()
}

try {
  await page.goto(`${root}/phone`)
  await page.getByRole('button', { name: 'New user' }).click()
  await page.getByRole('textbox').fill('carer1')
  await page.keyboard.press('Enter')
  await typePin()
  await row.first().waitFor()
  const loaded = await page.evaluate(() =>
    performance
      .getEntriesByType('resource')
      .filter(({ name }) => /\.(js|css)$/.test(name))
      .reduce((sum, { encodedBodySize }) => sum + encodedBodySize, 0),
  )
  report('loaded until the day list, compressed', Math.round(loaded / 1024), 300, 'KB')

  // The service worker has everything and the day is in the cache: now like an old phone in a cellar.
  await page.evaluate(() => navigator.serviceWorker.ready)
  await page.waitForTimeout(3000)
  await context.setOffline(true)
  const session = await context.newCDPSession(page)
  await session.send('Emulation.setCPUThrottlingRate', { rate: 6 })

  const restart = () => page.reload({ waitUntil: 'commit' })
  // Right after a pause the phone doesn't ask for the PIN.
  report('day list drawn', await milliseconds(() => restart().then(() => row.first().waitFor())), 2000, 'ms')
  await page.addInitScript(() => localStorage.removeItem('lastSuspendTime'))
  const okay = page.getByRole('button', { name: 'OK', exact: true })
  report('PIN pad usable', await milliseconds(() => restart().then(() => okay.waitFor())), 1500, 'ms')
  await typePin()
  await okay.waitFor({ state: 'hidden' })

  // Timed in the page: what drives it takes longer than the page itself.
  const opened = await row
    .last()
    .getByRole('link')
    .evaluate(
      (link) =>
        new Promise((resolve) => {
          const began = performance.now()
          const look = () =>
            document.querySelector('[id^=sid]')
              ? resolve(performance.now() - began)
              : requestAnimationFrame(look)
          link.click()
          look()
        }),
    )
  report('visit open', Math.round(opened), 300, 'ms')

  await page.getByRole('button', { name: 'Start visit' }).click()
  await page.waitForTimeout(1000)
  const saves = await page.evaluate(() =>
    performance.getEntriesByName('save on disk').map(({ duration }) => duration),
  )
  saves.sort((a, b) => a - b)
  report('a save on disk (95 %)', Math.round(saves[Math.floor(saves.length * 0.95)] ?? Number.NaN), 50, 'ms')
} finally {
  console.table(results)
  await browser.close()
  backend.kill()
  rmSync(data, { recursive: true, force: true })
}
