import { spawn } from 'node:child_process'
import { once } from 'node:events'
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { test as base, type Browser, type BrowserContext, type Page } from '@playwright/test'

/** The demo organisation at noon on a working day, with its own back end, port and data file. */
interface Organisation {
  root: string
  /** The time that the back end's clock shows now. */
  now(): Date
  /** Sends a request as a user of the office and answers the JSON body. */
  ask: Ask
  /** Sends requests as another user. */
  as(username: string, password: string): Ask
}

type Ask = <T = any>(method: string, path: string, body?: unknown) => Promise<T>

const noon = '2027-03-10T12:00:00Z'
const phoneSize = { width: 390, height: 844 }

async function startOrganisation(settings: Record<string, string>) {
  const folder = mkdtempSync(join(tmpdir(), 'velmora-'))
  const env = {
    ...process.env,
    // Any free port.
    PORT: '0',
    HOST: '127.0.0.1',
    DATA_FILE: join(folder, 'velmora.db'),
    DEMO_NOW: noon,
    DEMO_DAYS: '7',
    ...settings,
  }
  const child = spawn(process.execPath, [process.env.BACKEND!], { env, stdio: ['ignore', 'pipe', 'inherit'] })
  // A run that is interrupted while this starts never calls `end`.
  process.once('exit', () => child.kill())
  const root = await new Promise<string>((resolve, reject) => {
    child.stdout.on('data', (text) => {
      const [address] = /http:\/\/127\.0\.0\.1:\d+/.exec(String(text)) ?? []
      if (address) resolve(address)
    })
    child.on('exit', () => reject(new Error('The back end did not start')))
  })
  const began = Date.now()
  const now = () => new Date(Date.parse(noon) + Date.now() - began)

  function as(username: string, password: string): Ask {
    let token: string | null = null
    return async (method, path, body) => {
      if (!token) {
        const form = new URLSearchParams({
          username,
          password,
          platform: 'Web-UI',
          clientTime: `${now().getTime()},0`,
          version: '4.18.4.0',
        })
        token = (await fetch(`${root}/login`, { method: 'POST', body: form })).headers.get('headertoken')
      }
      const answer = await fetch(`${root}/${path}`, {
        method,
        headers: { headertoken: token!, ...(body ? { 'Content-Type': 'application/json' } : {}) },
        body: body ? JSON.stringify(body) : undefined,
      })
      if (!answer.ok) throw new Error(`${method} ${path}: ${answer.status} ${await answer.text()}`)
      return answer.json()
    }
  }
  const end = async () => {
    child.removeAllListeners('exit')
    child.kill()
    await once(child, 'exit')
    rmSync(folder, { recursive: true, force: true })
  }
  return { organisation: { root, now, as, ask: as('manager', 'Sampla-7391') }, end }
}

/** Opens a browser with the organisation's time. */
async function openBrowser(
  browser: Browser,
  { now }: Organisation,
  isPhone: boolean,
): Promise<BrowserContext> {
  const context = await browser.newContext({
    viewport: isPhone ? phoneSize : { width: 1440, height: 900 },
    hasTouch: isPhone,
    permissions: ['geolocation'],
    geolocation: { latitude: 53.27, longitude: -9.05 },
  })
  await context.clock.install({ time: now() })
  return context
}

interface Fixtures {
  /** A carer's phone on its start page. */
  phone: Page
  /** An office browser on its start page. */
  office: Page
}

interface WorkerFixtures {
  /** Settings of the back end, for test files that need others than the demo organisation's. */
  settings: Record<string, string>
  organisation: Organisation
}

export const test = base.extend<Fixtures, WorkerFixtures>({
  settings: [{}, { option: true, scope: 'worker' }],
  organisation: [
    async ({ settings }, provide) => {
      const { organisation, end } = await startOrganisation(settings)
      await provide(organisation)
      await end()
    },
    { scope: 'worker' },
  ],
  phone: async ({ browser, organisation }, provide) => {
    const context = await openBrowser(browser, organisation, true)
    const page = await context.newPage()
    await page.goto(`${organisation.root}/phone`)
    await provide(page)
    await context.close()
  },
  office: async ({ browser, organisation }, provide) => {
    const context = await openBrowser(browser, organisation, false)
    const page = await context.newPage()
    await page.goto(`${organisation.root}/`)
    await provide(page)
    await context.close()
  },
})

export async function typePin(phone: Page, pin = '7391') {
  for (const digit of pin) await phone.getByRole('button', { name: digit, exact: true }).click()
  await phone.getByRole('button', { name: 'OK', exact: true }).click()
  await pauseBetweenTaps(phone)
}

/** If a tap follows a change of screen too quickly, the app takes it for the second half of a double tap. */
export const pauseBetweenTaps = (phone: Page) => phone.clock.runFor(600)

export async function addUser(phone: Page, username: string) {
  await phone.getByRole('button', { name: 'New user' }).click()
  await phone.getByRole('dialog').getByRole('textbox').fill(username)
  await phone.keyboard.press('Enter')
}

export { expect } from '@playwright/test'
