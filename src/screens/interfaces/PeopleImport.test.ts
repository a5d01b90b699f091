import { expect, it } from 'vitest'
import { writeCsv, type CsvValue } from '../../common/csv'
import { reqres } from '../../common/events'
import { setLanguage, t } from '../../common/texts'
import { vl } from '../../common/vl'
import type { Client } from '../../model/client/Client'
import { openOffice } from '../../model/office.fixture'
import { loadShared } from '../../model/sharedData'
import { PeopleImport } from './PeopleImport'
import { isNamed, peopleTable } from './personColumns'
import { columnsOf, type PeopleKind } from './readPeople'

const fileOf = (rows: CsvValue[][]) => new File([writeCsv(rows)], 'people.csv')

async function openImport(kind: PeopleKind = 'clients', settings = {}, username = 'manager') {
  const office = await openOffice(username, settings)
  await Promise.all([
    loadShared('teamCollection'),
    loadShared('clientCollection'),
    loadShared('nurseCollection'),
  ])
  const people = new PeopleImport()
  people.setKind(kind)
  const states = () => people.lines.map(({ number, state, errors }) => [number, state, ...errors].join(' '))
  const countStored = async () => (await (await office.as('admin'))('GET', kind)).length as number
  return { office, people, states, countStored }
}

const headings = [
  'Last name',
  'First names',
  'Date of birth',
  'Phone',
  'Teams',
  'Post code',
  'Product',
  'Invoice contact',
]

it('imports all clients of a file or none, and each of them only once', async () => {
  const { people, states, countStored } = await openImport()
  const before = await countStored()
  const walsh = [
    'Walsh',
    'Nóra',
    '05/03/1934',
    '353871000001',
    'north, South',
    'H91 E2K3',
    'Kotisairaanhoito',
    'insurance',
  ]
  const byrne = ['Byrne', 'Seán', '6 Apr 1935', '0871000002', '', '']
  const known = ['ballyvara', 'Kathleen ', vl.clientCollection!.get(1)!.getDateOfBirth(), '', '', '']
  known[2] = new Date(known[2] as number).toISOString().slice(0, 10)

  await people.choose(
    fileOf([headings, walsh, ['Byrne', '', '31.2.1935', '', 'West', ''], [], byrne, byrne, known]),
  )
  expect(states()).toEqual([
    '2 NEW',
    '3 REFUSED Date of birth: Not valid: 31.2.1935 Teams: Not in the system: West First names: Enter a value',
    '5 NEW',
    '6 KNOWN',
    '7 KNOWN',
  ])
  expect(await countStored()).toBe(before)

  await people.choose(fileOf([headings, walsh, byrne]))
  expect(people.lines[0]!.mended).toEqual(['Phone: 353871000001 → +353871000001'])
  await people.store()
  expect(people.stored).toBe(2)
  const stored = (await loadShared('clientCollection')).find((client) => client.get('lastname') === 'Walsh')!
  expect(stored.get('phone')).toBe('+353871000001')
  expect(new Date(stored.getDateOfBirth()!).toISOString().slice(0, 10)).toBe('1934-03-05')
  expect(stored.getTeamsForClient().map((id) => vl.teamCollection!.get(id)!.getName())).toEqual([
    'North',
    'South',
  ])

  // These give the first visit a price and somebody who pays.
  const settings = vl.settings()
  expect(settings.visitTypes.get(stored.getDefaultVisitTypeId())!.getLocalizedName()).toBe('Home nursing')
  const { serviceForm } = stored.get('clientServiceInformation')
  expect(settings.getInvoiceContactWithId(serviceForm!.id)!.getLocalizedName()).toBe('Insurance')

  await people.choose(fileOf([headings, walsh, byrne]))
  expect(states()).toEqual(['2 KNOWN', '3 KNOWN'])
  expect(await countStored()).toBe(before + 2)
})

it('recognises a team, a product and an invoice contact that a colleague has just added', async () => {
  const { office, people, states } = await openImport()
  const ask = await office.as('admin')
  await ask('POST', 'teams', { teamName: 'West' })
  await ask('POST', 'api/v1/visitType', { visitType: { nameEN: 'Respite' } })
  const { formsOfService } = await ask('GET', 'settings/1')
  await ask('PUT', 'settings/1', { formsOfService: [...formsOfService, { nameEN: 'Council' }] })
  await people.choose(fileOf([headings, ['Walsh', 'Nóra', '', '', 'West', '', 'Respite', 'Council']]))
  expect(states()).toEqual(['2 NEW'])
})

it.each([
  ['manager', []],
  ['manager.south', [2]],
])(
  'people without a team in the file get none, unless the user is limited to teams (%s)',
  async (username, teams) => {
    const { people } = await openImport('clients', {}, username)
    reqres.setHandler('menu:selectedTeam', () => '2')
    await people.choose(fileOf([headings, ['Walsh', 'Nóra', '', '', '', '']]))
    reqres.setHandler('menu:selectedTeam', () => undefined)
    expect(people.lines.map(({ person }) => (person as Client).getTeamsForClient())).toEqual([teams])
  },
)

it('asks about a known name without a date of birth, which may be a client who is already there', async () => {
  const { people, states } = await openImport()
  const client = vl.clientCollection!.get(1)!
  const [lastname, firstnames] = [client.get('lastname'), client.get('firstnames')]
  const names = headings.slice(0, 3)
  await people.choose(fileOf([names, [lastname, firstnames, ''], ['Walsh', 'Nóra', '']]))
  expect([states(), people.doubtful]).toEqual([['2 NEW', '3 NEW'], 1])
  await people.choose(fileOf([names, [lastname, firstnames, '1.2.1940']]))
  expect([states(), people.doubtful]).toEqual([['2 NEW'], 0])
  const addresses = [...headings.slice(0, 2), 'Address']
  await people.choose(
    fileOf([addresses, ['Kelly', 'John', 'Abbey Lane 1'], ['Kelly', 'John', 'Quay Road 4']]),
  )
  expect([states(), people.doubtful]).toEqual([['2 NEW', '3 NEW'], 1])
})

it('stores no carers if a colleague has taken one of the usernames since the check', async () => {
  const { office, people, states, countStored } = await openImport('nurses')
  const names = ['Last name', 'First names', 'User name', 'Mobile phone']
  await people.choose(
    fileOf([names, ['Walsh', 'Nóra', 'nora', '087 100 0001'], ['Byrne', 'Seán', 'sean', '']]),
  )
  expect(states()).toEqual(['2 NEW', '3 NEW'])
  const colleague = await office.as('admin')
  await colleague('POST', 'nurses', { username: 'sean', firstnames: 'Seán', lastname: 'Walsh' })
  const before = await countStored()
  await people.store()
  expect(people.stored).toBeNull()
  expect(states()).toEqual(['2 NEW', expect.stringMatching(/^3 REFUSED .+/)])
  expect(await countStored()).toBe(before)
})

it.each<PeopleKind>(['clients', 'nurses'])('looks up addresses of %s, and counts failures', async (kind) => {
  const { office, people } = await openImport(kind)
  const places = async () => {
    const all: Record<string, any>[] = await (await office.as('admin'))('GET', kind)
    return all
      .filter(({ lastname }) => lastname === 'Newcomer')
      .map(({ clientAddress, homeAddress }) => Boolean((clientAddress ?? homeAddress).latitude))
  }
  const names = ['Last name', 'First names', 'User name', 'Address']
  await people.choose(fileOf([names, ['Newcomer', 'A', 'a.n', 'Quay Road 4'], ['Newcomer', 'B', 'b.n', '']]))
  await people.store()
  expect([people.withoutPlace, ...(await places())]).toEqual([0, true, false])

  office.network = (request, go) =>
    request.path.includes('geocode') ? Promise.reject(new TypeError('Failed to fetch')) : go()
  await people.choose(fileOf([names, ['Newcomer', 'C', 'c.n', 'Quay Road 5']]))
  await people.store()
  expect([people.stored, people.withoutPlace, ...(await places())]).toEqual([1, 1, true, false, false])
})

it('stores nobody twice if the answer was lost', async () => {
  const { office, people, states, countStored } = await openImport()
  const before = await countStored()
  await people.choose(fileOf([headings, ['Walsh', 'Nóra', '', '', 'North', '']]))
  office.loseAnswers()
  await expect(people.store()).rejects.toMatchObject({ status: 0 })
  office.network = (_request, go) => go()
  const [clients, teams] = [await loadShared('clientCollection'), await loadShared('teamCollection')]
  const newcomer = clients.find((client) => client.get('lastname') === 'Walsh')
  const north = teams.find((team) => team.getName() === 'North')!
  expect(north.get('clientsForTeam')).toContain(newcomer?.id)
  await people.store()
  expect(states()).toEqual(['2 KNOWN'])
  expect(await countStored()).toBe(before + 1)
})

it.each<[PeopleKind, 'ie' | 'fi']>([
  ['clients', 'ie'],
  ['clients', 'fi'],
  ['nurses', 'ie'],
  ['nurses', 'fi'],
])('recognises all %s of an exported file (%s)', async (kind, demoOrg) => {
  const { people, states } = await openImport(kind, { demoOrg })
  const all = (kind === 'clients' ? vl.clientCollection : vl.nurseCollection)!.models
  await people.choose(fileOf(peopleTable(columnsOf(kind), all)))
  expect(states()).toHaveLength(all.length)
  expect(states().filter((state) => !state.endsWith('KNOWN'))).toEqual([])
})

it.each([
  ['871000001', '0871000001'],
  ['87 100 0001', '087 100 0001'],
  ['353 87 1000001', '+353 87 1000001'],
  ['234 5678', '234 5678'],
])('reads the phone number %j as %j', async (from, to) => {
  const { people } = await openImport()
  await people.choose(fileOf([headings.slice(0, 4), ['Walsh', 'Nóra', '', from]]))
  const [line] = people.lines
  expect((line!.person as Client).get('phone')).toBe(to)
  expect(line!.mended).toHaveLength(from === to ? 0 : 1)
})

it.each<PeopleKind>(['clients', 'nurses'])(
  'exports phone numbers of %s as texts, which spreadsheets keep',
  async (kind) => {
    const { people } = await openImport(kind)
    const [person] = (kind === 'clients' ? vl.clientCollection : vl.nurseCollection)!.models
    const [names, line] = peopleTable(columnsOf(kind), [person!])
    const phone = line![names!.indexOf(kind === 'clients' ? 'Phone' : 'Mobile phone')]
    expect(phone).toMatch(/^\+35320 91 00\d{3}$/)
    await people.choose(fileOf([names!, ['Walsh', 'Nóra', ...line!.slice(2)]]))
    expect(people.lines[0]!.mended).toEqual([])
  },
)

it('refuses a file with dates that have the month first, because others in it would be misread unnoticed', async () => {
  const { people, states } = await openImport()
  const rows = [headings.slice(0, 3), ['Casey', 'Nuala', '01/04/1938'], ['Moran', 'Des', '08/19/1935']]
  await people.choose(fileOf(rows))
  expect([people.problem, states()]).toEqual([expect.stringContaining('08/19/1935'), []])
  await people.choose(fileOf(rows.slice(0, 2)))
  expect([people.problem, states()]).toEqual([null, ['2 NEW']])
})

it('refuses a value that has no column of its own, instead of losing it or another one', async () => {
  const { people, states } = await openImport()
  const names = 'Last name,First names,Address,Post office'
  const choose = (text: string) => people.choose(new File([text], 'people.csv'))
  await choose(`${names}\nWalsh,Nóra,Main Street 12, Flat 2,Galway\nByrne,Seán,Quay Road 4,Sligo,\n`)
  expect(states()).toEqual(['2 REFUSED This column has no heading: Galway', '3 NEW'])
  await choose(`${names},Address\nWalsh,Nóra,Main Street 12,Galway,PO Box 7`)
  expect([people.problem, states()]).toEqual([
    expect.stringContaining('more than one column for: Address.'),
    [],
  ])
})

it('refuses a date of birth to come, as spreadsheets make of a year with two digits', async () => {
  const { people, states } = await openImport()
  const nextYear = `05/03/${new Date().getFullYear() + 1}`
  const names = [...headings.slice(0, 3), 'Service starts']
  await people.choose(fileOf([names, ['Casey', 'Nuala', nextYear, nextYear]]))
  expect(states()).toEqual([`2 REFUSED Date of birth: Not valid: ${nextYear}`])
})

it.each(['clients', 'nurses'] as const)('recognises each column of a file with %s by its heading', (kind) => {
  const columns = columnsOf(kind)
  for (const language of ['en-US', 'fi-FI']) {
    setLanguage(language)
    for (const column of columns)
      expect(columns.filter((one) => isNamed(one, t(column.label)))).toEqual([column])
  }
  setLanguage('en-US')
})
