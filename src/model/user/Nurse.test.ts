import { beforeEach, expect, test, vi } from 'vitest'
import { setTenantSettings } from '../../common/tenantSettings.fixture'
import { vl } from '../../common/vl'
import { Team, TeamCollection } from '../team/Team'
import { Nurse } from './Nurse'
import { NurseCollection } from './NurseCollection'
import { User } from './User'
import { UserCertification } from './UserCertification'
import type { CarerRecord, UserRecord } from './UserRecord'

beforeEach(() => setTenantSettings({ country: 'IE' }))

test.each([
  ['limits are off', 'false', [3], null],
  ['the user has no limit', 'true', null, null],
  ['only known teams count', 'true', [5, 3], [3]],
  ['a user with only unknown teams has no team', 'true', [5], []],
  ['older records have them as text', 'true', '3,5,7', [3, 7]],
])('allowed teams: %s', (_, enableManagerLimitedTeams, allowedTeams, expected) => {
  setTenantSettings({ properties: { enableManagerLimitedTeams } })
  vl.teamCollection = new TeamCollection([{ id: 3 }, { id: 7 }])
  expect(new User({ allowedTeams } as Partial<UserRecord>).getAllowedTeams()).toEqual(expected)
})

const phonenumbers = { phoneMobile: '+353209100001', phoneHome: null, phoneWork: null }
const named = { username: 'carer1', firstnames: 'Maeve', lastname: 'Carrickvane', phonenumbers }

test("phone numbers are told from other fields that an organisation's own back end adds", () => {
  const nurse = new Nurse({ phonenumbers: { id: 12, ...phonenumbers } } as Partial<CarerRecord>)
  expect(nurse.getPhones()).toEqual(['+353209100001'])
  expect(new Nurse({ phonenumbers: null } as unknown as Partial<CarerRecord>).getPhones()).toEqual([])
})

test.each([
  ['a new carer needs a PIN', {}, ['password']],
  ['an existing carer may keep the PIN', { id: 1 }, []],
  ['a PIN may begin with zeros', { password: '0071' }, []],
  ['a PIN can’t contain a space', { password: '73 91' }, ['password']],
  ['a PIN can’t contain a decimal point', { id: 1, password: '1.5' }, ['password']],
  ['only a new PIN can be sent by SMS', { id: 1, sendSMS: true }, ['sendSMS']],
  ['sending the PIN by email needs an address', { id: 1, sendEmail: true, password: '7391' }, ['sendEmail']],
])('%s', (_, values, faults) => {
  const nurse = new Nurse({ ...named, ...values })
  expect(Object.keys(nurse.validate()?.messages ?? {})).toEqual(faults)
})

test('an empty PIN field keeps the PIN, and a username that is already taken stops the save', async () => {
  const bodies: CarerRecord[] = []
  vi.stubGlobal('fetch', async (_url: string, { body }: RequestInit) => {
    bodies.push(JSON.parse(body as string) as CarerRecord)
    return new Response('{}')
  })
  const nurse = new Nurse({ id: 1, ...named })
  await nurse.save({ password: '' })
  await nurse.save({ password: '' }, { wait: true })
  expect(bodies.map(({ password }) => password)).toEqual([null, null])
  nurse.usernameNotAvailable = true
  await expect(nurse.save()).rejects.toMatchObject({ messages: { username: expect.any(String) } })
  await expect(nurse.save({ lastname: 'X' }, { wait: true })).rejects.toThrow('Username not available')
  expect(bodies).toHaveLength(2)
})

test.each([
  ['saved', 200, {}, {}],
  ['shown after the answer', 200, {}, { wait: true }],
  ['saved, but the message failed', 400, { errors: { 3004: 'x' } }, {}],
])('a new PIN and the request to send it are only sent once: %s', async (_, status, answer, options) => {
  const bodies: object[] = []
  vi.stubGlobal('fetch', async (_url: string, { body }: RequestInit) => {
    bodies.push(JSON.parse(body as string) as object)
    return new Response(JSON.stringify(answer), { status })
  })
  const nurse = new Nurse({ id: 1, ...named, email: 'a@example.org' })
  const order = { password: '7391', sendSMS: true, sendEmail: true }
  await nurse.save(order, options).catch(() => undefined)
  await nurse.save({ lastname: 'X' }).catch(() => undefined)
  expect(bodies[0]).toMatchObject(order)
  for (const name of Object.keys(order)) expect(bodies[1]).not.toHaveProperty(name)
})

test('adding a certification that the carer already has renews it', () => {
  const held = (name: string, expires: number) =>
    new UserCertification({ expires, certification: { id: 1, name } })
  const nurse = new Nurse({ id: 1 })
  nurse.addUserCertification(held('First aid', 1))
  nurse.addUserCertification(held('Medicines', 1))
  nurse.addUserCertification(held('First aid', 2))
  expect(nurse.get('certifications').map(({ expires }) => expires)).toEqual([2, 1])
  expect(nurse.findUserCertificationByName('first AID')?.get('expires')).toBe(2)
  nurse.removeUserCertification(held('First aid', 0))
  expect(nurse.get('certifications')).toHaveLength(1)
})

test.each([
  [5, 'Company office'],
  [6, 'Home address'],
  [7, 'Day centre'],
])('a carer whose day begins at address %s starts at "%s"', (id, name) => {
  setTenantSettings({ companyAddress: { id: 5 } })
  const nurse = new Nurse({
    homeAddress: { id: 6 } as CarerRecord['homeAddress'],
    startAddress: { id, nameEN: 'Day centre' } as CarerRecord['startAddress'],
  })
  expect(nurse.getStartAddressName()).toBe(name)
})

test('a list of carers is sorted by name and finds a team’s active carers and the highest employee number', () => {
  const nurses = new NurseCollection([
    { id: 1, lastname: 'B', teamsForNurse: [2], employeeId: '7' },
    { id: 2, lastname: 'A', teamsForNurse: [2], employeeId: ' 12 ' },
    { id: 3, lastname: 'C', teamsForNurse: [2], enabled: false, employeeId: 'X99' },
  ])
  expect(nurses.getActiveCarersForTeam('2').map(({ id }) => id)).toEqual([2, 1])
  expect(nurses.getMaxNumeralEmployeeId()).toBe(12)
  expect(new NurseCollection().getMaxNumeralEmployeeId()).toBe(-Infinity)
  vl.nurseCollection = nurses
  expect(new Team({ usersInTeam: [1, 2, 99] }).getNurseCollection().map(({ id }) => id)).toEqual([2, 1])
})

test.each([
  [255, '#0000ff'],
  [0x2e8b57, '#2e8b57'],
  [null, '#000000'],
])('team colour %s is %s', (uicolor, color) => {
  expect(new Team({ uicolor }).getColor()).toBe(color)
})
