import { autorun } from 'mobx'
import { beforeEach, expect, it, vi } from 'vitest'
import { now, setTime } from '../../common/clock'
import { TIME_DAY } from '../../common/constants'
import { getModelDateString } from '../../common/dates'
import { saveErrorLines } from '../../common/errors'
import { leaveQuestion, mayLeave } from '../../common/navigation/leaving'
import { vl } from '../../common/vl'
import { CustomAddressCollection } from '../../model/address/CustomAddressCollection'
import { Careplan } from '../../model/careplan/Careplan'
import { Client } from '../../model/client/Client'
import { RiskAssessment } from '../../model/client/RiskAssessment'
import { Medicine, MedicineCollection } from '../../model/medicine/Medicine'
import type { Collection } from '../../model/Collection'
import type { Model } from '../../model/Model'
import { openOffice } from '../../model/office.fixture'
import { ProductCollection } from '../../model/settings/product/Product'
import { TeamCollection } from '../../model/team/Team'
import { CurrentUser } from '../../model/user/CurrentUser'
import { Nurse } from '../../model/user/Nurse'
import { Manager } from '../../model/user/officeUsers'
import { UserCollection } from '../../model/user/User'
import { keepFresh } from '../useRefresh'
import { Form } from './Form'

type Office = Awaited<ReturnType<typeof openOffice>>
let office: Office
let client: Client
beforeEach(async () => {
  office = await openOffice('manager')
  client = await new Client({ id: 9 }).fetch()
})

const stored = async () => (await office.as('admin'))('GET', 'clients/9')

/** A colleague saves changes in the meantime. */
async function colleagueSaves(changes: object) {
  const ask = await office.as('coordinator')
  await ask('PUT', 'clients/9', { ...(await ask('GET', 'clients/9')), ...changes })
}

it("saves only this user's changes", async () => {
  const form = new Form(client)
  await colleagueSaves({ religion: 'Quaker', allergies: [{ nameEN: 'Nuts', nameFI: 'Pähkinät' }] })
  form.set('phone', '+353209100999')
  expect(client.get('phone')).not.toBe('+353209100999')
  expect(await form.save()).toBe(true)
  expect(await stored()).toMatchObject({
    phone: '+353209100999',
    religion: 'Quaker',
    allergies: [{ nameEN: 'Nuts' }],
  })
  expect([client.get('phone'), client.get('religion'), form.hasChanges]).toEqual([
    '+353209100999',
    'Quaker',
    false,
  ])
})

/** For each kind of record: what this user changes, and what a colleague changes in another field. */
const client9 = () => new Client({ id: 9 }).fetch()
const firstOf = async (list: Collection<any>) => (await list.fetch()).at(0)!
const savedTogether: [
  string,
  () => Promise<Model<any>>,
  mine: [string, unknown],
  theirs: [string, unknown],
][] = [
  ['client', client9, ['phone', '+353209100999'], ['religion', 'Quaker']],
  ['custom fields', client9, ['custom1.diet.c1', 'No fish'], ['custom1.diet.c2', 'No nuts']],
  [
    'service',
    client9,
    ['clientServiceInformation.defaultVisitType', { id: 2 }],
    ['clientServiceInformation.referral', 'By the GP'],
  ],
  [
    'carer',
    () => new Nurse({ id: 22 }).fetch(),
    ['phonenumbers.phoneHome', '0201234567'],
    ['phonenumbers.phoneWork', '0207654321'],
  ],
  ['user', () => firstOf(new UserCollection()), ['firstnames', 'Ann'], ['lastname', 'Lee']],
  [
    'medicine',
    () => firstOf(new MedicineCollection({ clientId: 9 })),
    ['additionalInfo', 'With water'],
    ['ended', Date.UTC(2040, 0, 1)],
  ],
  ['product', () => firstOf(new ProductCollection()), ['vat', 13], ['identifier', 'X1']],
  ['team', () => firstOf(new TeamCollection()), ['description', 'North'], ['teamName', 'N']],
  [
    'risks',
    () => new RiskAssessment({}, { clientId: 1 }).fetch(),
    ['review', '2040-01-01T12:00:00.000Z'],
    ['completed', '2026-01-01T12:00:00.000Z'],
  ],
]

it('keeps what a colleague saves at the same moment, whatever kind of record it is', async () => {
  office = await openOffice('admin')
  for (const [kind, load, mine, theirs] of savedTogether) {
    const open = async () => new Form(await load(), { read: async () => (await load()).toJSON() })
    const [own, other] = [await open(), await open()]
    own.set(...mine)
    other.set(...theirs)
    office.network = async ({ method }, go) => {
      if (method !== 'GET') {
        office.network = (_request, goOn) => goOn()
        await other.save()
      }
      return go()
    }
    expect({ [kind]: [await own.save(), other.hasChanges] }).toEqual({ [kind]: [true, false] })
    const stored = await load()
    expect({ [kind]: [stored.get(mine[0]), stored.get(theirs[0])] }).toMatchObject({
      [kind]: [mine[1], theirs[1]],
    })
  }
})

it('sends the whole record to a back end that might empty missing fields', async () => {
  vl.settings().set('properties', [])
  const sent: Record<string, unknown>[] = []
  office.network = ({ method, body }, go) => {
    if (method === 'PUT') sent.push(JSON.parse(body!))
    return go()
  }
  const medicine = await firstOf(new MedicineCollection({ clientId: 9 }))
  const plan = await new Careplan({ client: 9 }).fetch()
  const rows = plan.get('rows').map((row, place) => (place ? row : { ...row, need: 'Thick drinks' }))
  for (const [record, name, value] of [
    [client, 'phone', '+353209100999'],
    [medicine, 'additionalInfo', 'With water'],
    [plan, 'rows', rows],
  ] as [Model<any>, string, unknown][]) {
    const form = new Form(record, record === medicine ? { read: async () => medicine.toJSON() } : {})
    const before = record.toJSON()
    form.set(name, value)
    await form.save()
    expect(Object.keys(sent.at(-1)!).toSorted()).toEqual(Object.keys(before).toSorted())
  }
  expect(sent.at(-1)!.rows).toEqual(rows)
})

it("keeps a colleague's changes on such a back end when a save is repeated after a lost answer", async () => {
  vl.settings().set('properties', [])
  const form = new Form(client)
  form.set('phone', '+353209100999')
  office.loseAnswers('PUT')
  await expect(form.save()).rejects.toThrow('error 0')
  await colleagueSaves({ religion: 'Quaker' })
  const sent: unknown[] = []
  office.network = ({ method, body }, go) => {
    if (method === 'PUT') sent.push(JSON.parse(body!))
    return go()
  }
  expect(await form.save()).toBe(true)
  expect(sent).toMatchObject([{ phone: '+353209100999', religion: 'Quaker' }])
})

it.each(['former', 'corrected'])(
  'stores the %s value on such a back end after a save whose answer was lost',
  async (which) => {
    office.becomeOwn()
    const form = new Form(client)
    const phone = which === 'former' ? client.get('phone') : '+353209100222'
    office.loseAnswers('PUT')
    form.set('phone', '+353209100999')
    await expect(form.save()).rejects.toThrow('error 0')
    office.network = (_request, go) => go()
    await colleagueSaves({ religion: 'Quaker' })
    form.set('phone', phone)
    expect(await form.save()).toBe(true)
    expect(await stored()).toMatchObject({ phone, religion: 'Quaker' })
  },
)

it('keeps what a colleague takes back on such a back end while the user decides about a conflict', async () => {
  office.becomeOwn()
  const form = new Form(client)
  const religion = client.get('religion')
  office.loseAnswers('PUT')
  form.set('phone', '+353209100999')
  await expect(form.save()).rejects.toThrow('error 0')
  office.network = (_request, go) => go()
  await colleagueSaves({ phone: '+353209100222', religion: 'Quaker' })
  expect(await form.save()).toBe(false)
  await colleagueSaves({ religion })
  form.keepMine('phone')
  expect(await form.save()).toBe(true)
  expect(await stored()).toMatchObject({ phone: '+353209100999', religion })
})

it('keeps list entries that two users add at the same moment, but asks if the list holds only ids', async () => {
  const named = (nameEN: string) => ({ id: null, nameEN, nameFI: nameEN, customEntry: true })
  const carer = () => new Nurse({ id: 22 }).fetch()
  const held = (id: number) => ({
    id: null,
    date: null,
    notes: '',
    files: [],
    certification: { id, name: '' },
  })
  const both = async (load: () => Promise<Model<any>>, list: string, mine: unknown, theirs: unknown) => {
    const [own, other] = [new Form(await load()), new Form(await load())]
    own.set(list, [...own.get(list), mine])
    other.set(list, [...other.get(list), theirs])
    office.network = async ({ method }, go) => {
      if (method !== 'GET') {
        office.network = (_request, goOn) => goOn()
        await other.save()
      }
      return go()
    }
    const isSaved = await own.save()
    return { isSaved, asks: [...own.conflicts.keys()], stored: (await load()).get(list) }
  }
  const allergies = await both(client9, 'allergies', named('Nuts'), named('Eggs'))
  expect(allergies).toMatchObject({ isSaved: true, asks: [] })
  expect(allergies.stored.slice(-2)).toMatchObject([{ nameEN: 'Eggs' }, { nameEN: 'Nuts' }])
  const certifications = await both(carer, 'certifications', held(1), held(2))
  expect(certifications.stored.slice(-2)).toMatchObject([
    { certification: { id: 2 } },
    { certification: { id: 1 } },
  ])
  const risk = (riskTypeId: string) => ({ riskTypeId, toOther: '', comment: '', uuid: `new ${riskTypeId}` })
  const ofClient = () => new RiskAssessment({}, { clientId: 1 }).fetch()
  const risks = await both(ofClient, 'risks', risk('1'), risk('2'))
  expect(risks.stored.slice(-2)).toMatchObject([{ riskTypeId: '2' }, { riskTypeId: '1' }])
  const carers = await both(client9, 'nurses', 22, 23)
  expect(carers).toMatchObject({ isSaved: false, asks: ['nurses'] })
  expect(carers.stored).toContain(23)
})

it('keeps what others save at the same moment, and says so when no attempt gets through', async () => {
  const named = (nameEN: string) => ({ id: null, nameEN, nameFI: nameEN, customEntry: true })
  const names = async () => (await stored()).allergies.map(({ nameEN }: { nameEN: string }) => nameEN)
  const known = await names()
  const form = new Form(client)
  form.set('allergies', [...form.get('allergies'), named('Mine')])
  const theirs: string[] = []
  office.network = async ({ method }, go) => {
    if (method === 'PUT') {
      theirs.push(`Theirs ${theirs.length}`)
      await colleagueSaves({ allergies: [...(await stored()).allergies, named(theirs.at(-1)!)] })
    }
    return go()
  }
  await expect(form.save()).rejects.toThrow('Colleagues are editing this right now')
  expect(await names()).toEqual([...known, ...theirs])
  office.network = (_request, go) => go()
  expect(await form.save()).toBe(true)
  expect(await names()).toEqual([...known, ...theirs, 'Mine'])
})

it.each(['this', "an organisation's own"])(
  'on %s back end, a new list entry is stored only once although the answer was lost',
  async (which) => {
    if (which !== 'this') office.becomeOwn()
    const form = new Form(client)
    const named = (nameEN: string) => ({ id: null, nameEN, nameFI: nameEN, customEntry: true })
    form.set('allergies', [...form.get('allergies'), named('Nuts')])
    office.loseAnswers('PUT')
    await expect(form.save()).rejects.toThrow('error 0')
    office.network = (_request, go) => go()
    form.set('allergies', [...form.get('allergies'), named('Eggs')])
    expect(await form.save()).toBe(true)
    expect((await stored()).allergies.slice(-2)).toMatchObject([{ nameEN: 'Nuts' }, { nameEN: 'Eggs' }])
    expect(
      (await stored()).allergies.filter(({ nameEN }: { nameEN: string }) => nameEN === 'Nuts'),
    ).toHaveLength(1)
  },
)

it('stores an entry that was kept despite its deletion only once, even if the answer was lost', async () => {
  await colleagueSaves({ allergies: [{ id: null, nameEN: 'Dust', nameFI: 'Pöly', customEntry: true }] })
  await client.fetch()
  const form = new Form(client)
  await colleagueSaves({ allergies: [] })
  form.set('allergies', [{ ...client.get('allergies')[0]!, nameEN: 'Nuts' }])
  expect(await form.save()).toBe(false)
  for (const path of form.conflicts.keys()) form.keepMine(path)
  office.loseAnswers('PUT')
  await expect(form.save()).rejects.toThrow('error 0')
  office.network = (_request, go) => go()
  expect(await form.save()).toBe(true)
  expect((await stored()).allergies).toMatchObject([{ nameEN: 'Nuts' }])
})

it('leaves the carers on the visits if the save that takes them off never arrived and the user corrects it', async () => {
  const visits = async () => {
    const end = now() + 7 * TIME_DAY
    const found = await (
      await office.as('admin')
    )<{ nurse_id: number | null }[]>('GET', `visits/range/9/${now() + TIME_DAY}/${end}`)
    return found.filter(({ nurse_id }) => nurse_id !== null).length
  }
  const before = await visits()
  expect(before).toBeGreaterThan(0)
  const form = new Form(client)
  const end = 'clientServiceInformation.serviceEndDate'
  const days = client.get(end)
  form.set(end, getModelDateString(now()) as never)
  form.draft.releaseAllocatedVisits = true
  office.network = ({ method }, go) =>
    method === 'PUT' ? Promise.reject(new TypeError('Failed to fetch')) : go()
  await expect(form.save()).rejects.toThrow('error 0')
  office.network = (_request, go) => go()
  form.draft.releaseAllocatedVisits = false
  form.set(end, days)
  form.set('phone', '+353209100999')
  expect(await form.save()).toBe(true)
  expect(await stored()).toMatchObject({ phone: '+353209100999' })
  expect(await visits()).toBe(before)
})

it('restores the old value if the user undoes a change whose save got no answer', async () => {
  const form = new Form(client)
  const { phone, clientAddress } = client.attributes
  office.loseAnswers('PUT')
  form.set('phone', '+353209100999')
  form.set('clientAddress.addressRoad', '1 Wrong Road')
  await expect(form.save()).rejects.toThrow('error 0')
  office.network = (_request, go) => go()
  form.set('phone', phone)
  form.set('clientAddress.addressRoad', clientAddress.addressRoad)
  expect(form.canSave).toBe(true)
  expect(await form.save()).toBe(true)
  const { addressRoad } = clientAddress
  expect(await stored()).toMatchObject({ phone, clientAddress: { addressRoad } })

  // If the user closes the form instead, the record shows what has been stored.
  const close = autorun(() => form.text('phone'))
  office.loseAnswers('PUT')
  form.set('phone', '+353209100999')
  await expect(form.save()).rejects.toThrow('error 0')
  expect(client.get('phone')).toBe(phone)
  close()
  await vi.waitFor(() => expect(client.get('phone')).toBe('+353209100999'))
})

it('stores a new record only once, with later changes, even if the answer to the first save was lost', async () => {
  const medicine = new Medicine({ client_id: 9, name: 'Aspirin', morning: 1, medicationId: 1 })
  const readAll = () => new MedicineCollection({ clientId: 9 }).fetch()
  const form = new Form(medicine, { read: async () => (await readAll()).get(medicine.id)!.toJSON() })
  office.loseAnswers()
  await expect(form.save()).rejects.toThrow('error 0')
  // The back end fails for a moment: this doesn't mean that nothing is stored.
  office.network = () => Promise.resolve(new Response('{}', { status: 500 }))
  await expect(form.save()).rejects.toThrow('error 500')
  office.network = (_request, go) => go()
  form.set('morning', 2)
  expect(await form.save()).toBe(true)
  expect(
    (await readAll()).filter((one) => one.getName() === 'Aspirin').map((one) => one.get('morning')),
  ).toEqual([2])
})

it('stores a new record only once, even if the first save arrives after the next one', async () => {
  const form = new Form(new Medicine({ client_id: 9, name: 'Aspirin', morning: 1, medicationId: 1 }))
  let arrive = () => Promise.resolve<unknown>(null)
  office.network = (_request, go) => {
    arrive = go
    return Promise.reject(new TypeError('Failed to fetch'))
  }
  await expect(form.save()).rejects.toThrow('error 0')
  office.network = (_request, go) => go()
  form.set('morning', 2)
  expect(await form.save()).toBe(true)
  await arrive()
  const medicines = await new MedicineCollection({ clientId: 9 }).fetch()
  expect(medicines.filter((one) => one.getName() === 'Aspirin').map((one) => one.get('morning'))).toEqual([2])
})

it('invites a new user only at the corrected address if the first save never arrived', async () => {
  office = await openOffice('admin')
  const form = new Form(new Manager({ username: 'una' }))
  form.set('firstnames', 'Una')
  form.set('lastname', 'Test')
  form.set('email', 'wrong@example.org')
  office.network = () => Promise.reject(new TypeError('Failed to fetch'))
  await expect(form.save()).rejects.toThrow('error 0')
  office.network = (_request, go) => go()
  form.set('email', 'una@example.org')
  expect(await form.save()).toBe(true)
  const { payload: outbox } = await office.backend.app.inject({ method: 'GET', url: '/outbox' })
  expect(outbox).toContain('una@example.org')
  expect(outbox).not.toContain('wrong@example.org')
})

it('completes a new account only with the corrected name if the first save never arrived', async () => {
  office = await openOffice('newcomer')
  const form = new Form(new CurrentUser({ firstnames: 'Una', lastname: 'Tset' }), {
    send: (copy, options) => copy.complete(options),
  })
  office.network = () => Promise.reject(new TypeError('Failed to fetch'))
  await expect(form.save()).rejects.toThrow('error 0')
  office.network = (_request, go) => go()
  form.set('lastname', 'Test')
  expect(await form.save()).toBe(true)
  expect((await new CurrentUser().fetch()).getFullName()).toBe('Test Una')
})

it('saves a record again that has its address from its list', async () => {
  office = await openOffice('admin')
  const places = new CustomAddressCollection()
  const readNames = async () => (await places.fetch()).map((place) => place.get('nameEN'))
  const known = await readNames()
  const place = places.add({ nameEN: '', addressRoad: '1 Quay', latitude: 0, longitude: 0 })[0]!
  const form = new Form(place, { read: async () => (await places.fetch()).get(place.id) })
  for (const name of ['Day centre', 'Club']) {
    form.set('nameEN', name)
    office.loseAnswers()
    await expect(form.save()).rejects.toThrow('error 0')
    office.network = (_request, go) => go()
    expect(await form.save()).toBe(true)
    expect(await readNames()).toEqual([...known, name])
  }
})

it('warns of a duplicate if the back end would store one, and refreshes the screen behind', async () => {
  vl.settings().set('properties', [])
  const form = new Form(new Medicine({ client_id: 9, name: 'Aspirin', morning: 1, medicationId: 1 }))
  const close = autorun(() => form.text('name'))
  office.loseAnswers('POST')
  expect(saveErrorLines(await form.save().catch((error: unknown) => error))).toEqual([
    'This may already be saved. Check before you save again.',
  ])
  const look = vi.fn<() => void>()
  const stop = keepFresh(look)
  close()
  await vi.waitFor(() => expect(look).toHaveBeenCalledOnce())
  stop()
})

it.each(['mine', 'theirs'] as const)('asks which of two changes counts: %s', async (choice) => {
  const form = new Form(client)
  await colleagueSaves({ phone: '+353209100111', religion: 'Quaker' })
  form.set('phone', '+353209100222')
  expect(await form.save()).toBe(false)
  expect([...form.conflicts]).toEqual([['phone', '+353209100111']])
  // Pressing Save again doesn't settle the question.
  expect(await form.save()).toBe(false)
  expect((await stored()).phone).toBe('+353209100111')
  if (choice === 'mine') form.keepMine('phone')
  else form.takeTheirs('phone')
  expect(await form.save()).toBe(true)
  expect(await stored()).toMatchObject({
    phone: choice === 'mine' ? '+353209100222' : '+353209100111',
    religion: 'Quaker',
  })
})

it('keeps what is typed during a save as an unsaved change', async () => {
  const form = new Form(client)
  form.set('phone', '+353209100222')
  office.network = async ({ method }, go) => {
    const answer = await go()
    if (method === 'PUT') form.set('religion', 'Quaker')
    return answer
  }
  expect(await form.save()).toBe(true)
  expect([form.get('religion'), form.changes]).toEqual(['Quaker', ['religion']])
  expect((await stored()).religion).not.toBe('Quaker')
})

it('sends nothing that fails the checks, and keeps the input when the network fails', async () => {
  const form = new Form(client)
  form.set('email', 'nobody')
  office.requests.length = 0
  expect(await form.save()).toBe(false)
  expect([Object.keys(form.problems), office.requests]).toEqual([['email'], []])
  form.set('email', 'somebody@example.com')
  office.network = () => Promise.reject(new TypeError('Failed to fetch'))
  await expect(form.save()).rejects.toThrow('error 0')
  expect([form.get('email'), client.get('email') === 'somebody@example.com', form.isSaving]).toEqual([
    'somebody@example.com',
    false,
    false,
  ])
})

it('marks a value missing from a new record only after the user has left its field', () => {
  const form = new Form(new Client())
  expect(form.missing).toEqual({})
  form.text('phone').onBlur()
  expect(Object.keys(form.missing)).toEqual(['phone'])
  expect(Object.keys(new Form(client.set({ phone: '' })).missing)).toEqual(['phone'])
  expect(Object.keys(new Form(new Nurse({ id: 1 })).missing)).toEqual(['phonenumbers.phoneMobile'])
})

it("reads a stored day on the organisation's clock, whatever the browser's time zone", async () => {
  // The browser is in Helsinki and the organisation in Dublin, so the organisation's day ends here on the next day.
  const end = 'clientServiceInformation.serviceEndDate'
  const form = new Form(client)
  form.day(end).onChange('2027-12-31')
  expect(await form.save()).toBe(true)
  expect(typeof client.get(end)).toBe('number')
  expect(form.day(end).value).toBe('2027-12-31')
})

it('sees no change when the same day is chosen again, and shows a problem between two days at the second', async () => {
  const end = 'clientServiceInformation.serviceEndDate'
  const form = new Form(client, { checkedFields: { dateErrorContainer: end } })
  const { value, onChange } = form.day('dateOfBirth')
  onChange('1950-02-03')
  expect(form.changes).toEqual(['dateOfBirth'])
  onChange(value)
  expect(form.changes).toEqual([])
  form.day(end).onChange('2020-01-01')
  expect(await form.save()).toBe(false)
  expect(Object.keys(form.problems)).toEqual([end])
})

it('says that a colleague has deleted the record, and keeps the input', async () => {
  const team = (await new TeamCollection().fetch()).at(0)!
  const form = new Form(team)
  form.set('description', 'North')
  await (
    await office.as('admin')
  )('DELETE', `teams/${team.id}`)
  await expect(form.save()).rejects.toThrow('A colleague has deleted this.')
  expect(form.changes).toEqual(['description'])
})

it('forgets a saved PIN even if its text message failed', async () => {
  const carer = await new Nurse({ id: 22 }).fetch()
  const form = new Form(carer, { send: (copy) => copy.save().catch(() => undefined) })
  form.set('password', '2580')
  form.set('sendSMS', true)
  office.network = async ({ method }, go) => {
    const answer = await go()
    if (method !== 'PUT') return answer
    const errors = { 3004: { params: { errorMsg: 'No signal' } } }
    return Response.json({ errors, data: [await answer.text()] }, { status: 400 })
  }
  expect(await form.save()).toBe(true)
  expect([form.changes, form.get('password'), carer.get('password')]).toEqual([[], undefined, undefined])
})

it('extends the session at most once a minute while the user types', () => {
  const form = new Form(client)
  office.requests.length = 0
  setTime(now() + 60 * 60_000)
  form.set('phone', '1')
  form.set('phone', '12')
  expect(office.requests).toEqual(['POST extendSession'])
})

it('closes the question about unsaved changes once they are saved', async () => {
  const form = new Form(client)
  const leavePage = autorun(() => form.text('phone'))
  form.set('phone', '+353209100999')
  const mayGo = mayLeave()
  await form.save()
  expect(leaveQuestion.answer).toBe(null)
  expect(await mayGo).toBe(false)
  leavePage()
})

it('guards the form that has changes, and after a dialog closes the one below it', () => {
  const page = new Form(client)
  const dialog = new Form(client)
  const leavePage = autorun(() => page.text('phone'))
  page.set('phone', '1')
  expect(vl.dirty).toBe(page)
  const closeDialog = autorun(() => dialog.text('phone'))
  expect(vl.dirty).toBe(page)
  dialog.set('phone', '2')
  expect(vl.dirty).toBe(dialog)
  closeDialog()
  expect(vl.dirty).toBe(page)
  page.set('phone', client.get('phone'))
  expect(vl.dirty).toBe(null)
  leavePage()
})
