import { afterEach, describe, expect, it } from 'vitest'
import { setClock, setTime } from '../src/common/clock'
import { TIME_DAY } from '../src/common/constants'
import { noon, testBackend } from './backend.fixture'

afterEach(() => setClock())

const una = { firstnames: 'Una', lastname: 'Ballynova', username: 'una' }
const email = 'una@example.org'
const form = (fields: Record<string, string>) => new URLSearchParams(fields).toString()

/** Enters a person as the office does, and reads what was sent to them. */
async function enter(path: string, person: object, demoOrg: 'ie' | 'fi' = 'ie') {
  const { ask, as, login } = testBackend({ demoOrg })
  const admin = await as('admin')
  const { id: clientId } = (await admin('POST', 'clients', { firstnames: 'Ita', lastname: 'Ballynova' })).body
  const answer = await admin('POST', path, { ...una, clientId, ...person })
  const sent = async () => ((await ask('GET', 'outbox')).body as string).split('\n\n').filter(Boolean)
  const keyOf = (text: string | undefined) => /#rp\/(?:new\/)?(\S+)/.exec(text ?? '')?.[1] ?? ''
  const choose = async (key: string, password: string) =>
    (await ask('POST', 'rp', form({ key, password }))).status
  return { admin, ask, login, answer, sent, keyOf, choose, clientId, path: `${path}/${answer.body.id}` }
}

describe('a person whom the office has entered', () => {
  const phonenumbers = { phoneMobile: '+358201234567' }
  it.each([
    [
      'a relative',
      'ie',
      'contacts',
      { enabled: true, email },
      /Email to una@.*\nBallysampla Home Care: You can now log in as una\./,
    ],
    [
      'a relative',
      'fi',
      'contacts',
      { enabled: true, phonenumbers },
      /SMS to \+358.*\nEsimerkkilän Kotihoito: Voit nyt kirjautua .* una\./,
    ],
    [
      'a manager',
      'fi',
      'managers',
      { email, phonenumbers },
      /Email to una@.*\nEsimerkkilän Kotihoito: Voit nyt/,
    ],
  ] as const)('%s (%s) signs in with the link that was sent', async (_name, demoOrg, path, person, words) => {
    const { sent, keyOf, choose, login } = await enter(path, person, demoOrg)
    const [text] = await sent()
    expect(text).toMatch(words)
    setTime(noon + 6 * TIME_DAY)
    expect(await choose(keyOf(text), 'Valerian-28')).toBe(200)
    expect((await login('una', 'Valerian-28')).status).toBe(200)
  })

  it('a carer is sent the PIN, and where to enter it', async () => {
    const person = { email, phonenumbers, password: '2580', sendSMS: true, sendEmail: true }
    const [text, other] = await (await enter('nurses', person, 'fi')).sent()
    expect(text).toMatch(/Kotihoito: Uusi PIN-koodisi on 2580\..* una\..* \S+\/phone \(yrityskoodi: \S+\)/)
    expect(other).toContain('SMS')
  })

  it('needs a password if there is no address for an invitation', async () => {
    const { admin, answer, clientId } = await enter('managers', {})
    expect([answer.status, answer.body.errors]).toEqual([400, { 2027: expect.any(String) }])
    expect((await admin('POST', 'managers', { ...una, password: 'Valerian-28' })).status).toBe(200)
    // A GP never signs in and needs neither.
    expect((await admin('POST', 'contacts', { ...una, username: '', clientId })).status).toBe(200)
  })
})

it('correcting the address sends a new invitation, and the old link stops working', async () => {
  const { admin, path, sent, keyOf, choose } = await enter('managers', { email: 'una@exmaple.org' })
  await admin('PUT', path, { lastname: 'Ballyvera' })
  expect(await sent()).toHaveLength(1)
  await admin('PUT', path, { email })
  const [right, wrong] = await sent()
  expect(await choose(keyOf(wrong), 'Valerian-28')).toBe(400)
  expect(await choose(keyOf(right), 'Valerian-28')).toBe(200)
})

it.each([
  ['by the office', async ({ admin, path }) => admin('PUT', path, { password: 'Valerian-29' })],
  ['by archiving', async ({ admin, path }) => admin('PUT', path, { enabled: false })],
] as [string, (entered: Awaited<ReturnType<typeof enter>>) => Promise<unknown>][])(
  'a link stops working once the account has been changed %s',
  async (_name, change) => {
    const entered = await enter('managers', { email })
    const { ask, sent, keyOf, choose } = entered
    const key = keyOf((await sent())[0])
    const whose = () => ask('POST', 'rp/whose', form({ key }))
    expect((await whose()).body).toEqual({ username: 'una' })
    await change(entered)
    expect([(await whose()).status, await choose(key, 'Valerian-28')]).toEqual([400, 400])
  },
)
