import { beforeEach, expect, test } from 'vitest'
import { setTime } from '../../src/common/clock'
import type { AdministeredMedicine, AdministrationSlot } from '../../src/model/medicine/AdministrationRecord'
import type { MedicineRecord } from '../../src/model/medicine/MedicineRecord'
import type { ServiceRecord } from '../../src/model/service/ServiceRecord'
import { serviceTable } from '../catalogueTables'
import { at, testOrganisation } from '../visits/organisation.fixture'
import { MedicationRegister } from './medicationRegister'
import { isDue } from './medicinePlans'
import { emptyMedicine } from './medicines'

const day = (text: string) => Date.parse(text) / 86_400_000
const plan = (values: Partial<MedicineRecord>) => ({
  ...emptyMedicine,
  client_id: 1,
  morning: 1,
  started: Date.parse('2026-01-31'),
  ...values,
})

const yearly = { rate: 'Every x', interval: 1, intervalType: 'YEAR' }
test.each([
  ['daily', {}, '2026-02-01', true],
  ['on its last day', { ended: Date.parse('2026-02-01') }, '2026-02-01', true],
  ['after its last day', { ended: Date.parse('2026-02-01') }, '2026-02-02', false],
  ['as needed', { optional: true }, '2026-02-01', false],
  ['by separate instructions', { separateInstructions: true }, '2026-02-01', false],
  ['every other day', { rate: 'Every other day' }, '2026-02-01', false],
  ['every other day', { rate: 'Every other day' }, '2026-02-02', true],
  ['every 2nd week', { rate: 'Every x', interval: 2, intervalType: 'WEEK' }, '2026-02-07', false],
  ['every 2nd week', { rate: 'Every x', interval: 2, intervalType: 'WEEK' }, '2026-02-14', true],
  ['each week', { rate: 'Every x', interval: null, intervalType: 'WEEK' }, '2026-02-07', true],
  ['each day', { rate: 'Every x', interval: 1, started: null }, '2026-02-02', true],
  ['monthly, in a short month', { rate: 'Every x', interval: 1, intervalType: 'MONTH' }, '2026-02-28', true],
  ['monthly', { rate: 'Every x', interval: 1, intervalType: 'MONTH' }, '2026-03-28', false],
  ['each year in May', { ...yearly, started: Date.parse('2025-05-31') }, '2026-02-28', false],
  ['each year in May', { ...yearly, started: Date.parse('2025-05-31') }, '2026-05-31', true],
  ['at times that only carers know', { rate: 'Other' }, '2026-02-01', false],
  [
    'on Mondays',
    { rate: 'Weekly', weeklyRules: [{ time: 'morning', weeklyTimes: { monday: 1 } }] },
    '2026-02-02',
    true,
  ],
  [
    'on Mondays',
    { rate: 'Weekly', weeklyRules: [{ time: 'morning', weeklyTimes: { monday: 1 } }] },
    '2026-02-03',
    false,
  ],
] as const)('a medicine given %s (%j) on %s: %s', (_case, values, date, due) =>
  expect(isDue(plan(values as unknown as Partial<MedicineRecord>), 'morning', day(date))).toBe(due),
)

const medicineList = 21
let organisation: ReturnType<typeof testOrganisation>

beforeEach(() => {
  organisation = testOrganisation()
  const { store, now } = organisation.backend
  const element = { id: medicineList, uiType: 'MEDICINELIST' }
  serviceTable(store).insert({ id: 2, serviceElements: [element] } as ServiceRecord & { id: number })
  new MedicationRegister(store, now).save(
    {
      id: null,
      form: null,
      text: { div: 'Furosemide' },
      strength: '40 mg',
      ingredient: [],
      meta: { versionId: 0, lastUpdated: 0, createdUser: null },
      status: 'ACTIVE',
    },
    1,
  )
})

async function addMedicine(values: object) {
  const { as, ids } = organisation
  const medicine = { client_id: ids.client, name: 'Furosemide', medicationId: '1', ...values }
  return (await as('manager').post('api/v1/medicines', medicine)).body as MedicineRecord & { id: number }
}

/** Plans a visit on which medicines are marked. */
async function mark(start: string, marks: object[]) {
  const { as, ids, plan: planVisit } = organisation
  const visit = await planVisit(start, { carers: [ids.maeve], services: [2] })
  const value = {
    id: null,
    serviceElementId: medicineList,
    timestamp: at(start),
    value: JSON.stringify(marks),
  }
  await as('maeve').put(`visits/${visit.id}`, { ...visit, status: 'OK', serviceValues: [value] })
}

async function readJune(): Promise<AdministeredMedicine[]> {
  const { as, ids } = organisation
  const range = 'timestampStart=2026-05-31T23:00:00.000Z&timestampStop=2026-06-30T22:59:59.999Z'
  const address = `api/v1/clients/${ids.client}/emars?${range}&timezone=Europe/Dublin`
  expect((await as('maeve').get(address)).status).toBe(403)
  return (await as('manager').get(address)).body.medicines
}

/** The days with something to show, as [day, count, ...errors]. */
const boxes = ({ givens }: AdministeredMedicine, slot: AdministrationSlot) =>
  givens.flatMap(({ [slot]: { count, errors } }, place) =>
    count || errors.length ? [[place + 1, count, ...errors]] : [],
  )
const missed = 'MEDICINE_SHOULD_HAVE_GIVEN'

test('a dose counts as missed only if it was due by the plan of that day', async () => {
  setTime(at('2026-06-08 12:00'))
  const medicine = await addMedicine({ started: '2026-06-01', morning: 0.5 })
  setTime(at('2026-06-12 12:00'))
  await organisation.as('manager').put(`api/v1/medicines/${medicine.id}`, {
    ...medicine,
    started: '2026-06-12',
    morning: null,
    evening: 1,
  })
  setTime(at('2026-06-15 12:00'))
  const [line] = await readJune()
  // On the days when the medicine was added and changed, nobody can tell what was due.
  expect([boxes(line!, 'morning'), boxes(line!, 'evening')]).toEqual([
    [9, 10, 11].map((date) => [date, 0, missed]),
    [13, 14].map((date) => [date, 0, missed]),
  ])
  expect([line!.morning, line!.evening, line!.givens.length, line!.givens[0]!.date]).toEqual([
    0,
    1,
    30,
    '2026-05-31T23:00:00.000Z',
  ])
  expect(line!.former).toMatchObject([{ morning: 0.5, until: '2026-06-11T23:00:00.000Z' }])

  await organisation.backend.app.inject({
    method: 'DELETE',
    url: `/api/v1/medicines/${medicine.id}`,
    headers: { as: String(organisation.ids.manager) },
  })
  setTime(at('2026-06-20 12:00'))
  const [deleted] = await readJune()
  expect(boxes(deleted!, 'evening')).toHaveLength(2)
  const active = deleted!.givens.map(({ other }) => other.active)
  expect([active.indexOf(true), active.lastIndexOf(true)]).toEqual([7, 14])
})

test('a medicine whose end is entered days later does not count as missed after that end', async () => {
  setTime(at('2026-06-08 12:00'))
  const medicine = await addMedicine({ started: '2026-06-01', morning: 1 })
  setTime(at('2026-06-15 12:00'))
  await organisation
    .as('manager')
    .put(`api/v1/medicines/${medicine.id}`, { ...medicine, ended: '2026-06-10' })
  const [line] = await readJune()
  expect(boxes(line!, 'morning')).toEqual([9, 10].map((date) => [date, 0, missed]))
})

test('a medicine deleted within an hour was a mistake; one that carers could have given stays', async () => {
  const { del } = organisation.as('manager')
  setTime(at('2026-06-08 07:50'))
  const wrong = await addMedicine({ started: '2026-06-01', morning: 1 })
  const right = await addMedicine({ name: 'Ramipril', started: '2026-06-01', morning: 1 })
  setTime(at('2026-06-08 07:55'))
  await del(`api/v1/medicines/${wrong.id}`)
  setTime(at('2026-06-08 17:00'))
  await del(`api/v1/medicines/${right.id}`)
  expect((await readJune()).map(({ medication }) => medication.name)).toEqual(['Ramipril'])
})

test('marks appear on their day, with the carer and the reason', async () => {
  setTime(at('2026-06-08 12:00'))
  const { id: medicineId } = await addMedicine({ night: 1 })
  const given = (time: string, more = {}) => ({
    medicineId,
    name: 'Furosemide',
    timestamp: new Date(at(time)).toISOString(),
    administered: true,
    type: 'NIGHT',
    notes: '',
    ...more,
  })
  const refused = { administered: false, medicineAdministrationErrorCodeId: 3, notes: 'Asleep' }
  // A dose given after midnight still belongs to the evening before.
  await mark('2026-06-09 23:30', [given('2026-06-10 00:10')])
  await mark('2026-06-10 21:00', [given('2026-06-10 21:10', refused)])
  await mark('2026-06-10 22:00', [given('2026-06-10 22:10', { administered: null })])
  await mark('2026-06-11 21:00', [given('2026-06-11 21:10'), given('2026-06-11 21:20', { type: null })])
  await mark('2026-06-11 22:00', [given('2026-06-11 22:10')])
  // A mark that was removed doesn't count.
  await mark('2026-06-12 21:00', [given('2026-06-12 21:10', { administered: false })])
  // A carer who was there all night marks the dose in the morning.
  await mark('2026-06-13 22:00', [given('2026-06-14 06:30')])
  setTime(at('2026-06-14 12:00'))

  const [line] = await readJune()
  expect(boxes(line!, 'night')).toEqual([
    [9, 1],
    [10, 1, 'MEDICINE_NOT_ADMINISTERED'],
    [11, 2, 'MEDICINE_GIVEN_TOO_MANY_TIMES'],
    [12, 0, missed],
    [13, 1],
  ])
  expect(boxes(line!, 'other')).toEqual([[11, 1]])
  const nurseId = organisation.ids.maeve
  expect(line!.givens[9]!.night.details).toEqual([
    { nurseId, timestamp: '2026-06-10T20:10:00.000Z', medicineAdministrationErrorCodeId: 3, notes: 'Asleep' },
    { nurseId, timestamp: '2026-06-10T21:10:00.000Z', medicineAdministrationErrorCodeId: null, notes: '' },
  ])
})

test('an evening dose counts as missed once the visits after midnight are over', async () => {
  setTime(at('2026-06-08 12:00'))
  await addMedicine({ night: 1 })
  const missedAt = async (time: string) => {
    setTime(at(time))
    return boxes((await readJune())[0]!, 'night')
  }
  expect([await missedAt('2026-06-10 00:30'), await missedAt('2026-06-10 04:30')]).toEqual([
    [],
    [[9, 0, missed]],
  ])
})

test('a past month shows the prescription at its end, and a medicine without a start date begins when it is entered', async () => {
  setTime(at('2026-06-10 12:00'))
  const medicine = await addMedicine({ evening: 1.25, dosageInstructions: '1.25' })
  const change = (values: object, { id } = medicine) =>
    organisation.as('manager').put(`api/v1/medicines/${id}`, { ...medicine, ...values })
  // From a data file older than the records of former plans.
  const older = organisation.backend.clients.medicines.insert({ ...medicine, id: null, name: 'Warfarin' })
  setTime(at('2026-06-20 09:00'))
  await change({ name: 'Warfarin', evening: 5 }, older)
  await change({ evening: 5, dosageInstructions: '5' })
  setTime(at('2026-06-20 09:05'))
  await change({ evening: 0.5, dosageInstructions: '0.5' })
  setTime(at('2026-07-02 12:00'))
  await change({ evening: 2, dosageInstructions: '2' })

  const [line, warfarin] = await readJune()
  expect(warfarin!.former).toMatchObject([{ evening: 1.25 }])
  expect(line).toMatchObject({ evening: 0.5, dosageInstructions: '0.5' })
  expect(line!.former).toMatchObject([{ evening: 1.25, dosageInstructions: '1.25' }])
  expect(line!.givens.findIndex(({ evening }) => evening.active)).toBe(9)
})

test('a dose that was prescribed for only a few hours is shown if it was given in that time', async () => {
  setTime(at('2026-06-10 10:00'))
  const medicine = await addMedicine({ evening: 4 })
  const change = async (time: string, evening: number) => {
    setTime(at(time))
    await organisation.as('manager').put(`api/v1/medicines/${medicine.id}`, { ...medicine, evening })
  }
  await change('2026-06-10 12:00', 5)
  const given = { medicineId: medicine.id, administered: true, type: 'EVENING' }
  await mark('2026-06-10 16:45', [{ ...given, timestamp: new Date(at('2026-06-10 16:50')).toISOString() }])
  await change('2026-06-10 17:00', 6)
  const [line] = await readJune()
  expect(line!.evening).toBe(6)
  expect(line!.former).toMatchObject([{ evening: 5 }])
})

test('a weekly medicine that was given is not missed, even if the phone has marked it without a time of day', async () => {
  setTime(at('2026-06-01 06:00'))
  const { id: medicineId } = await addMedicine({
    rate: 'Weekly',
    weeklyRules: { time: 'evening', weeklyTimes: { monday: 2.5 } },
  })
  const given = (time: string, type: string | null) => ({
    medicineId,
    timestamp: new Date(at(time)).toISOString(),
    administered: true,
    type,
  })
  await mark('2026-06-08 18:00', [given('2026-06-08 18:10', null)])
  await mark('2026-06-15 18:00', [given('2026-06-15 18:10', 'EVENING')])
  setTime(at('2026-06-24 12:00'))
  const [line] = await readJune()
  expect([boxes(line!, 'evening'), boxes(line!, 'other')]).toEqual([
    [
      [8, 1],
      [15, 1],
      [22, 0, missed],
    ],
    [],
  ])
  expect(line!.evening).toBe(2.5)
})
