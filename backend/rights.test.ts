import { afterAll, expect, it } from 'vitest'
import { setClock } from '../src/common/clock'
import { TIME_DAY } from '../src/common/constants'
import { type Ask, noon, testBackend } from './backend.fixture'
import { prepareOrganisation } from './demo'

/** Checks who has access to each address. Add new ones that are open to strangers, contacts or carers below. */
const { backend, ask, as, login } = testBackend({ demoDays: 1 }, [prepareOrganisation])
await backend.app.ready()
afterAll(() => setClock())

type Method = Parameters<Ask>[0]

/** All routes, from the tree that the server prints. */
function readRoutes() {
  const parts: string[] = []
  return backend.app
    .printRoutes()
    .split('\n')
    .flatMap((line) => {
      const [, indent, part, methods = ''] = /^(.*)[├└]── (.*?)(?: \(([A-Z, ]+)\))?$/.exec(line) ?? []
      if (part === undefined) return []
      parts.splice(indent!.length / 4, Infinity, part)
      const path = parts.join('').slice(1)
      return methods.split(', ').flatMap((method) => {
        const isAsked = method && method !== 'HEAD' && path !== 'logout'
        return isAsked ? { method: method as Method, path } : []
      })
    })
}
const routes = readRoutes()
const isReading = ({ method }: (typeof routes)[number]) => method === 'GET'

const values: Record<string, string | number> = {
  start: noon - TIME_DAY,
  end: noon + TIME_DAY,
  dayStart: noon,
  origSlotStart: noon,
  timestamp: noon,
  team: 'all',
  country: 'IE',
  key: 'orvelaId',
  type: 'ADD_NOTE',
  view: 'ClientViewService',
}
/** The address with an id for each parameter that names a record. */
const addressOf = (path: string, id: number) =>
  path.replace(/:[^/]+/g, (names) => String(values[/\w+$/.exec(names)![0]] ?? id))

/** The routes that don't refuse a person who asks for somebody else's records. */
async function openTo(person: Ask, among: typeof routes, other: number) {
  const open: string[] = []
  for (const { method, path } of among) {
    const { status } = await person(method, addressOf(path, other), method === 'GET' ? undefined : {})
    if (status !== 401 && status !== 403) open.push(`${method} ${path}`)
  }
  return open.toSorted()
}

/** The outbox is open to this machine only. */
const openToStrangers = [
  'GET outbox',
  'GET versionInfo',
  'OPTIONS login',
  'POST login',
  'POST rp',
  'POST rp/carer/forgot',
  'POST rp/forgot',
  'POST rp/whose',
  'POST sendFeedback',
]

const ofEverybody = [
  'POST api/v2/frequency/firstAvailableOccurrence',
  'POST api/v2/frequency/nextOccurrence',
  'POST extendSession',
  'POST messages',
  'POST prefs',
  'PUT prefs/:id',
]

const ofCarers = [
  'POST api/v1/additionalNurseActivity',
  'POST api/v1/audit/client',
  'POST api/v1/clientnotes/addNewNote',
  'POST api/v1/emergencymessages',
  'POST api/v2/visits/assignToSelf',
  'POST message',
  'POST servicevalues',
  'POST servicevalues/:visitId/:elementId/image',
  'POST visits/createClientAndVisitAndSlot',
  'POST visits/createVisitAndSlotForClientId/:clientId',
  'POST workshifts',
  'PUT api/v1/additionalNurseActivity/:id',
  'PUT api/v1/clientnotes/dismissNote/:id',
  'PUT notifications/:id',
  'PUT visits/:id',
  'PUT workshifts/:id|:recurrenceId',
]

it('lets strangers sign in, and nothing else', async () => {
  const open = await openTo(ask, routes, 3)
  expect(open.filter((route) => !route.includes(' outside/'))).toEqual(openToStrangers)
})

it.each([
  ['contact', 9, ofEverybody],
  ['carer1', 22, [...ofEverybody, ...ofCarers]],
])('lets %s write only to the listed addresses', async (name, other, expected) => {
  const writing = routes.filter(
    (route) => !isReading(route) && !/^(login|rp|sendFeedback|outside)/.test(route.path),
  )
  expect(await openTo(await as(name), writing, other)).toEqual(expected.toSorted())
})

it('shows contacts nothing about other clients, whatever address they type', async () => {
  const own = [1, 2]
  const manager = await as('manager')
  const { body: clients } = await manager<{ id: number; lastname: string }[]>('GET', 'clients')
  const isOwn = (id: number) => own.includes(id)
  const ownNames = clients.filter(({ id }) => isOwn(id)).map(({ lastname }) => lastname)
  const relative = { firstnames: 'Una', lastname: 'Ballyother', type: 'RELATIVE', clientId: 9 }
  const { body: other } = await manager<{ id: number }>('POST', 'contacts', relative)
  const otherNames = [relative, ...clients]
    .map(({ lastname }) => lastname)
    .filter((name) => !ownNames.includes(name))
  const contact = await as('contact')
  const told = new Set<string>()
  for (const { path } of routes.filter(isReading)) {
    for (const id of [...Array.from({ length: 30 }, (_, place) => place + 1), other.id]) {
      const { body } = await contact('GET', addressOf(path, id))
      const text = JSON.stringify(body)
      const named = [...text.matchAll(/"(?:client|clientId|client_id)":(\d+)/g)].map((match) =>
        Number(match[1]),
      )
      if (!named.every(isOwn) || otherNames.some((one) => text.includes(one))) told.add(path)
      if (!path.includes(':')) break
    }
  }
  expect([...told]).toEqual([])
})

it('sends nobody a password, PIN or key', async () => {
  const { organisation, people } = backend
  const { properties } = organisation.record
  const key = { name: 'PSOPPassword', type: '', value: 'Valerian-28' }
  organisation.save({ ...organisation.record, properties: [...properties, key] })
  const secrets = [key.value, ...people.accounts.all().flatMap(({ secret }) => secret ?? [])]
  const admin = await as('super')
  const told = new Set<string>()
  for (const { path } of routes.filter(isReading)) {
    const text = JSON.stringify((await admin('GET', addressOf(path, 21))).body)
    if (secrets.some((secret) => text.includes(secret))) told.add(path)
  }
  expect([...told]).toEqual([])
})

it.each([
  ['contact', 0],
  ['carer1', 3],
])('sends %s the key of the activity graphs only if the screens need it', async (name, times) => {
  const { demoPassword, demoPin } = backend.settings
  const { body } = await login(name, name === 'contact' ? demoPassword : demoPin)
  const read = async (path: string) => (await (await as(name))('GET', path)).body
  const answers = [body, await read('settings/1'), await read('settings/properties/1')]
  expect(answers.filter((answer) => JSON.stringify(answer).includes('orvelaToken'))).toHaveLength(times)
})
