import { afterEach, describe, expect, it } from 'vitest'
import { setClock } from '../../src/common/clock'
import { TIME_HOUR } from '../../src/common/constants'
import { noon, testBackend } from '../backend.fixture'
import { emptyClient } from '../clients'

afterEach(() => setClock())

describe('rights', () => {
  it.each([
    ['carer1', 'PUT', 'settings/1'],
    ['carer1', 'PUT', 'nurses/22'],
    ['carer1', 'POST', 'nurses'],
    ['carer1', 'PUT', 'teams/1'],
    ['manager', 'POST', 'users'],
    ['manager', 'POST', 'certifications'],
    ['contact', 'GET', 'nurses/search'],
    ['newcomer', 'GET', 'users'],
    ['newcomer', 'GET', 'prefs'],
  ] as const)('%s may not %s %s', async (name, method, path) => {
    const ask = await testBackend().as(name)
    expect(await ask(method, path, method === 'GET' ? undefined : {})).toMatchObject({
      status: 403,
      body: { errors: { 2016: expect.any(String) } },
    })
  })

  it('hides private data of colleagues from carers', async () => {
    const { as } = testBackend({ demoOrg: 'fi' })
    const seenBy = async (name: string) => (await (await as(name))('GET', 'nurses/22')).body
    expect(await seenBy('manager')).toMatchObject({
      personalID: expect.stringMatching(/^031179-922/),
      email: 'carer2@example.org',
    })
    expect(await seenBy('enquiry')).toMatchObject({ personalID: '', homeAddress: { addressRoad: '' } })
    expect(await seenBy('carer1')).toMatchObject({
      personalID: '',
      email: '',
      dateOfBirth: null,
      homeAddress: { addressRoad: '' },
      firstnames: 'Onni',
      teamsForNurse: [1],
    })
  })

  it('lets carers change only their own contact details', async () => {
    const { as } = testBackend()
    const carer = await as('carer1')
    const { body } = await carer('PUT', 'nurses/21', {
      username: 'boss',
      enabled: false,
      teamsForNurse: [2],
      password: '2580',
      phonenumbers: { phoneMobile: '+353209199999' },
    })
    expect(body).toMatchObject({ username: 'carer1', enabled: true, teamsForNurse: [1] })
    expect(body.phonenumbers.phoneMobile).toBe('+353209199999')
    await as('carer1')
  })
})

describe('users', () => {
  it('cannot take a username or email address that somebody else has', async () => {
    const admin = await testBackend().as('admin')
    const person = { username: 'New.One', firstnames: 'Una', lastname: 'Ballynova' }
    const created = await admin('POST', 'managers', { ...person, password: 'Valerian-28' })
    expect(created).toMatchObject({ status: 200, body: { id: expect.any(Number), ...person } })
    for (const taken of [{ username: 'new.one' }, { username: 'x', email: 'MANAGER@example.org' }])
      expect((await admin('POST', 'nurses', { ...person, ...taken })).body.errors).toHaveProperty('3001')
    expect(
      (await admin('PUT', `managers/${created.body.id}`, { lastname: 'Ballyvera' })).body.firstnames,
    ).toBe('Una')
  })

  it('tells contacts no more of a carer than they need', async () => {
    const { as } = testBackend()
    const { body } = await (await as('contact'))('GET', 'nurses/22')
    expect(Object.values(body.phonenumbers).join('')).toBe('')
    const told = Object.entries(body).filter(([, value]) => value && typeof value !== 'object')
    expect(told.map(([name]) => name).toSorted()).toEqual([
      'enabled',
      'firstnames',
      'gender',
      'hasImage',
      'id',
      'lastname',
      'travelMethod',
    ])
    expect(body).toMatchObject({
      gender: 'UNSPECIFIED',
      interruptions: [],
      certifications: [],
      teamsForNurse: [1],
    })
  })

  it('saves a carer even if the new PIN cannot be sent to one address, and sends it to the other', async () => {
    const { as, ask, login } = testBackend()
    const manager = await as('manager')
    const phonenumbers = { phoneMobile: '' }
    const orders = { password: '2580', sendSMS: true, sendEmail: true }
    const answer = await manager('PUT', 'nurses/22', { phonenumbers, ...orders })
    expect([answer.status, Object.keys(answer.body.errors)]).toEqual([400, ['3004']])
    expect(JSON.parse(answer.body.data[0])).toMatchObject({ id: 22, username: 'carer2' })
    expect((await ask('GET', 'outbox')).body).toMatch(/Email to carer2@example.org\n.*2580/)
    expect((await login('carer2', '2580')).status).toBe(200)
  })

  it("lets people in the office change their own record, but neither their rights nor anybody else's record", async () => {
    const { as, login } = testBackend()
    const manager = await as('manager')
    const { body: managers } = await manager('GET', 'managers')
    const [own, other] = ['manager', 'manager.south'].map((name) =>
      managers.find(({ username }: { username: string }) => username === name),
    )
    const changes = { lastname: 'Ballyvera', password: 'Valerian-28', allowedTeams: [1], username: 'boss' }
    expect((await manager('PUT', `managers/${own.id}`, changes)).body).toMatchObject({
      lastname: 'Ballyvera',
      username: 'manager',
      allowedTeams: null,
    })
    expect((await login('manager', 'Valerian-28')).status).toBe(200)
    expect((await manager('PUT', `managers/${other.id}`, changes)).status).toBe(403)
  })

  it('keeps administrators out of the accounts of super administrators', async () => {
    const { as } = testBackend()
    const [admin, system] = [await as('admin'), await as('system')]
    const { body } = await admin('GET', 'superAdmins')
    const path = `superAdmins/${body[0].id}`
    const password = 'Valerian-28'
    const una = { firstnames: 'Una', lastname: 'Ballynova', username: 'una' }
    for (const change of [
      { password },
      { email: 'admin2@example.org' },
      { enabled: false },
      { username: 'x' },
    ])
      expect((await admin('PUT', path, change)).status).toBe(403)
    expect((await admin('POST', 'superAdmins', una)).status).toBe(403)
    for (const role of ['superAdmin', 'systemAdmin'])
      expect((await admin('POST', 'users', { ...una, role })).status).toBe(403)
    for (const change of [{ password }, { password, role: 'manager' }])
      expect((await admin('PUT', 'users/7', change)).status).toBe(403)
    expect((await admin('PUT', path, { lastname: 'Ballynova' })).status).toBe(200)
    expect((await system('PUT', path, { password })).status).toBe(200)
  })

  it('takes an archived carer off upcoming visits, which keep their other carers', async () => {
    const { as } = testBackend()
    const manager = await as('manager')
    const { body: client } = await manager('POST', 'clients', { firstnames: 'Una', lastname: 'Ballynova' })
    const visit = (start: number, more: object) => ({
      client_id: client.id,
      nurse_id: 21,
      plannedStartTime: start,
      plannedEndTime: start + 1_800_000,
      recurrenceInfo: { slotStartTime: start, slotEndTime: start + 1_800_000, duration: 30 },
      ...more,
    })
    const made = await Promise.all(
      [
        visit(noon - 2 * TIME_HOUR, {}),
        visit(noon + TIME_HOUR, {}),
        visit(noon + 3 * TIME_HOUR, { additionalUsers: [22], requiredUsers: 2 }),
      ].map(async (body) => (await manager('POST', 'api/v2/visits', body)).body.id as number),
    )
    await manager('PUT', 'nurses/releaseAllocatedVisits/21', { enabled: false })
    const carers = await Promise.all(
      made.map(async (id) => (await manager('GET', `visits/${id}`)).body.nurse_id),
    )
    expect(carers).toEqual([21, null, 22])
    expect((await manager('GET', 'nurses/21')).body.enabled).toBe(false)
  })

  it('gives an archived carer only visits that are over, although open pages still offer them all', async () => {
    const { as, backend } = testBackend()
    const { organisation } = backend
    const mayHandOn = { name: 'demo', type: 'boolean', value: 'true' }
    organisation.save({ ...organisation.record, properties: [mayHandOn] })
    const [manager, carer2] = [await as('manager'), await as('carer2')]
    const { body: client } = await manager('POST', 'clients', { firstnames: 'Una', lastname: 'Ballynova' })
    await manager('PUT', 'nurses/21', { enabled: false })
    const give = async (start: number, carers: object) => {
      const times = { plannedStartTime: start, plannedEndTime: start + 1_800_000 }
      const slot = { slotStartTime: start, slotEndTime: start + 1_800_000, duration: 30 }
      const { body } = await manager('POST', 'api/v2/visits', { client_id: client.id, recurrenceInfo: slot })
      return manager('PUT', 'api/v2/visits/allocate', { id: body.id, ...times, ...carers })
    }
    const answers = [
      await give(noon - 2 * TIME_HOUR, { nurse_id: 21 }),
      await give(noon + TIME_HOUR, { nurse_id: 21 }),
      await give(noon + 3 * TIME_HOUR, { nurse_id: 22, additionalUsers: [21] }),
      await give(noon + 5 * TIME_HOUR, { nurse_id: 22 }),
    ]
    const { id } = answers[3]!.body
    answers.push(await carer2('PUT', `api/v1/visits/assignToCarer/${id}`, { nurse_id: 21 }))
    expect(answers.map(({ status }) => status)).toEqual([200, 400, 400, 200, 400])
  })

  it('refuses the old sign-in of a phone after its carer was archived and brought back', async () => {
    const { as, ask, login } = testBackend()
    const manager = await as('manager')
    const { logintoken } = (await login('carer2', '7391', { rememberMe: '1' })).headers
    for (const enabled of [false, true]) await manager('PUT', 'nurses/22', { enabled })
    expect((await ask('GET', 'prefs', undefined, { logintoken: logintoken! })).status).toBe(401)
    await as('carer2')
  })

  it('lets an account without a record create its own', async () => {
    const newcomer = await testBackend().as('newcomer')
    const names = { firstnames: 'Una', lastname: 'Ballynova' }
    expect((await newcomer('PUT', 'users/currentUser', names)).body).toMatchObject({
      ...names,
      username: 'newcomer',
    })
    expect((await newcomer('GET', 'users')).status).toBe(200)
    // Sent again, since the answer was lost; other changes go elsewhere.
    expect((await newcomer('PUT', 'users/currentUser', names)).status).toBe(200)
    const other = await newcomer('PUT', 'users/currentUser', { ...names, lastname: 'Other' })
    expect(other.status).toBe(403)
  })

  it('are found by whole names first, then by the beginnings of names', async () => {
    const { backend, as } = testBackend()
    for (const [firstnames, lastname] of [
      ['Bridget', 'Kelly'],
      ['Bríd', 'O’Neill'],
    ] as const)
      backend.clients.table.insert({ ...emptyClient(), firstnames, lastname })
    const { body } = await (await as('manager'))('GET', 'combined/search?s=brid')
    expect(body.clients).toMatchObject([{ firstnames: 'Bríd' }, { firstnames: 'Bridget' }])
  })

  it('are found by any part of a name', async () => {
    const manager = await testBackend().as('manager')
    const found = async (path: string) => (await manager('GET', path)).body
    expect(
      (await found('nurses/search?searchTerm=VANE%20ma&x=')).map(({ id }: { id: number }) => id),
    ).toEqual([21])
    expect(await found('nurses/search?searchTerm=carrickv&x=21,22')).toEqual([])
    expect(await found('nurses/search?searchTerm=Killavorna,%20ciaran')).toMatchObject([
      { firstnames: 'Ciarán' },
    ])
    expect((await found('combined/search?s=dunshes')).nurses).toMatchObject([{ id: 34, enabled: false }])
  })
})

describe('teams', () => {
  it("can be changed from the carer's side and from the team's", async () => {
    const manager = await testBackend().as('manager')
    await manager('PUT', 'nurses/21', { teamsForNurse: ['1', 3] })
    expect((await manager('GET', 'teams/3')).body.usersInTeam).toContain(21)
    await manager('PUT', 'teams/3', { usersInTeam: [22] })
    expect((await manager('GET', 'nurses/21')).body.teamsForNurse).toEqual([1])
  })

  it('are changed as a whole list or not at all', async () => {
    const manager = await testBackend().as('manager')
    expect((await manager('PUT', 'teams', [{ id: 1 }, { teamName: '' }])).status).toBe(400)
    expect((await manager('GET', 'teams')).body).toHaveLength(3)
    const list = [{ id: 1 }, { id: 3 }, { teamName: 'East', uicolor: 255 }]
    const { body } = await manager('PUT', 'teams', list)
    expect(body).toMatchObject([
      { id: 1, teamName: 'North' },
      { id: 3, teamName: 'Night' },
      { teamName: 'East', usersInTeam: [] },
    ])
    expect((await manager('GET', 'nurses/27')).body.teamsForNurse).toEqual([])
  })

  it('cannot be deleted while a manager is limited to them alone', async () => {
    const { as, backend } = testBackend()
    const manager = await as('manager')
    const remove = async (id: number) => (await manager('DELETE', `teams/${id}`)).status
    expect([await remove(2), await remove(3), await remove(1)]).toEqual([200, 400, 200])
    const account = backend.people.find('manager.south')!
    backend.people.save({ ...account, person: { ...account.person!, enabled: false } })
    expect(await remove(3)).toBe(200)
  })
})
