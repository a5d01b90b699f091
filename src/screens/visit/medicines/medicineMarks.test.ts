import { afterEach, beforeEach, expect, test } from 'vitest'
import { setClock } from '../../../common/clock'
import { TIME_DAY, TIME_HOUR } from '../../../common/constants'
import { getCompensatedTimeFromDayStartMs, getDayAsUTC } from '../../../common/dates'
import { setTenantSettings } from '../../../common/tenantSettings.fixture'
import { dayOfDose, isOfDayBefore } from '../../../model/medicine/dayOfDose'
import type { MedicineRecord } from '../../../model/medicine/MedicineRecord'
import type { ServiceValueMedicineRecord } from '../../../model/service/ServiceRecord'
import { Visit } from '../../../model/visit/Visit'
import { getActualTimeStamp, listDoses, MedicineMarks } from './medicineMarks'

const at = (day: number, hours = 0, minutes = 0) => new Date(2026, 2, day, hours, minutes).getTime()
const plannedStartTime = at(5, 8)
const present = at(5, 8, 21)
beforeEach(() => setClock({ now: () => present, setTimeout: () => 0, clearTimeout: () => undefined }))
afterEach(() => setClock())

const medicine = (values: Partial<MedicineRecord>) =>
  ({ id: 7, name: 'Furosemide', strength: '40 mg', ...values }) as MedicineRecord
const record = (values: Partial<ServiceValueMedicineRecord>) =>
  ({
    medicineId: 7,
    name: 'Furosemide',
    strength: '40 mg',
    type: null,
    ...values,
  }) as ServiceValueMedicineRecord
const timestamp = new Date(present).toISOString()

const due = (values: object, visit = { start: at(5, 23, 30), end: at(5, 23, 50) }) =>
  listDoses([medicine(values)], [], visit).length > 0

test.each([
  ['without dates', {}, true],
  ['ended on the day before', { ended: Date.UTC(2026, 2, 4) }, false],
  ['ending today', { ended: Date.UTC(2026, 2, 5) }, true],
  ['beginning today', { started: Date.UTC(2026, 2, 5) }, true],
  ['beginning tomorrow', { started: Date.UTC(2026, 2, 6) }, false],
])('a medicine %s, on the list: %s', (_case, dates, isListed) => expect(due(dates)).toBe(isListed))

test.each([
  ['a night', at(5, 22), at(6, 7), ['new morning', 'old night']],
  ['a late visit after midnight', at(6, 0, 15), at(6, 0, 45), ['new morning', 'old night']],
  ['the next evening', at(6, 21), at(6, 21, 30), ['new morning', 'new night']],
])('when one prescription follows another, %s has each dose only once', (_case, start, end, doses) => {
  const medicines = [
    medicine({ id: 1, name: 'old', morning: 1, night: 1, ended: Date.UTC(2026, 2, 5) }),
    medicine({ id: 2, name: 'new', morning: 2, night: 2, started: Date.UTC(2026, 2, 6) }),
  ]
  const listed = listDoses(medicines, [], { start, end })
  expect(listed.map((dose) => `${dose.medicine.name} ${dose.slot}`)).toEqual(doses)
})

test('a medicine for every other day is due on its own days, even on a night visit', () => {
  const medicines = [
    medicine({ rate: 'Every other day', started: Date.UTC(2026, 2, 4), morning: 1, night: 2 }),
  ]
  const counts = (start: number, end: number) =>
    listDoses(medicines, [], { start, end }).map(({ count }) => count)
  expect([counts(at(5, 22), at(6, 7)), counts(at(6, 22), at(7, 7)), counts(at(7, 1), at(7, 2))]).toEqual([
    [1, 0],
    [0, 2],
    [0, 2],
  ])
})

test('lists every mark, whatever has become of its medicine', () => {
  const records = [
    record({ type: 'MORNING', timestamp }),
    record({ type: 'EVENING', timestamp }),
    record({ medicineId: 8, name: 'Deleted', type: 'MORNING', timestamp }),
    record({ medicineId: 9, name: 'Never marked', type: 'MORNING', timestamp: null }),
  ]
  const visit = { start: plannedStartTime, end: plannedStartTime }
  const listed = listDoses([medicine({ morning: 1, pm: 2 })], records, visit).map((dose) => [
    dose.slot,
    dose.medicine.name,
    dose.mark,
    !!dose.isOffList,
  ])
  expect(listed).toEqual([
    ['morning', 'Furosemide', 'given', false],
    ['morning', 'Deleted', 'given', true],
    ['pm', 'Furosemide', null, false],
    ['evening', 'Furosemide', 'given', true],
  ])
})

test.each([
  ['after midnight, for the evening before', at(5, 0, 30), 23.5 * TIME_HOUR, at(4, 23, 30)],
  ['exactly twelve hours away', at(5, 0, 30), 12.5 * TIME_HOUR, at(5, 12, 30)],
  ['before midnight, for the night', at(5, 23), 0.25 * TIME_HOUR, at(6, 0, 15)],
  // When the clocks go forward that night, midnight and 8:00 are only seven hours apart.
  ['when the clocks change', at(29, 7), 8 * TIME_HOUR, at(29, 8)],
])('a time typed %s', (_case, start, timeOfDay, time) =>
  expect(getActualTimeStamp(timeOfDay, start)).toBe(time),
)

test.each([
  ['in the morning of a night', at(4, 18), at(5, 8), 7.1 * TIME_HOUR, at(5, 7, 6)],
  ['after a visit of a whole day', at(4, 7), at(4, 20), 20.5 * TIME_HOUR, at(4, 20, 30)],
  ['late on a visit of a whole day', at(4, 7), at(4, 23), 21.5 * TIME_HOUR, at(4, 21, 30)],
  ['before a visit of a whole day that still runs', at(5, 8), at(6, 8), 7.5 * TIME_HOUR, at(5, 7, 30)],
])('a time typed %s', (_case, start, end, timeOfDay, time) =>
  expect(getActualTimeStamp(timeOfDay, start, end)).toBe(time),
)

const recordedOn = (visit: Visit) =>
  JSON.parse(String(visit.get('serviceValues')![0]!.value)) as ServiceValueMedicineRecord[]
const dose = { medicine: medicine({}), slot: 'morning' as const }

test.each([
  ['today', at(5, 6), at(5, 7), present],
  ['last night', at(4, 23), at(5, 1), present],
  ['yesterday', at(4, 8), at(4, 9), at(4, 8)],
])('a mark on a visit of %s', (_case, start, end, time) => {
  const visit = new Visit({ plannedStartTime: start, plannedEndTime: end })
  new MedicineMarks(visit, 3).setGiven(dose)
  expect(recordedOn(visit)[0]!.timestamp).toBe(new Date(time).toISOString())
  // What is taken as needed has no time of day.
  const other = new Visit({ plannedStartTime: start, plannedEndTime: end })
  new MedicineMarks(other, 3).setGiven({ ...dose, slot: null })
  expect(recordedOn(other)[0]!.timestamp).toBe(new Date(time).toISOString())
  // A later correction keeps the time.
  setClock({ now: () => present + TIME_HOUR, setTimeout: () => 0, clearTimeout: () => undefined })
  new MedicineMarks(visit, 3).setNotGiven(dose, 2, '')
  expect(recordedOn(visit)).toMatchObject([{ timestamp: new Date(time).toISOString(), administered: false }])
})

test.each([
  ['a late visit that runs past midnight', at(4, 23, 50), present],
  ['a visit that was never ended', at(4, 19, 20), at(4, 19)],
])('a dose given on %s', (_case, actualStartTime, time) => {
  const visit = new Visit({
    plannedStartTime: at(4, 19),
    plannedEndTime: at(4, 20),
    status: 'STARTED',
    actualStartTime,
  })
  new MedicineMarks(visit, 3).setGiven(dose)
  expect(recordedOn(visit)[0]!.timestamp).toBe(new Date(time).toISOString())
})

test.each([
  ['morning', at(5, 8, 21)],
  ['night', at(4, 22)],
] as const)('the %s dose of last night, documented in the morning', (slot, time) => {
  const visit = new Visit({ plannedStartTime: at(4, 22), plannedEndTime: at(5, 7), status: 'OK' })
  new MedicineMarks(visit, 3).setGiven({ medicine: medicine({}), slot })
  expect(recordedOn(visit)[0]!.timestamp).toBe(new Date(time).toISOString())
})

test('each dose is recorded on the day for which it is listed, whenever it is marked', () => {
  // The clocks change in the night to the 29th.
  const visits = [4, 28, 29].flatMap((date) => [
    [at(date, 8), at(date, 8, 30)],
    [at(date, 21), at(date + 1, 7)],
    [at(date, 23, 45), at(date + 1, 0, 15)],
    [at(date, 0, 15), at(date, 0, 45)],
  ])
  const later = [0, 3 * TIME_HOUR, 9 * TIME_HOUR, 17 * TIME_HOUR, 2 * TIME_DAY]
  for (const [start, end] of visits as [number, number][])
    for (const time of [start + 300_000, ...later.map((ms) => end + ms)])
      for (const slot of ['morning', 'am', 'evening', 'night'] as const) {
        setClock({ now: () => time, setTimeout: () => 0, clearTimeout: () => undefined })
        const isRunning = time <= end
        const visit = new Visit({
          plannedStartTime: start,
          plannedEndTime: end,
          status: isRunning ? 'STARTED' : 'OK',
          actualStartTime: start,
        })
        // Nobody gives a morning's dose before the morning.
        if (isRunning && dayOfDose(slot, start, end) > getDayAsUTC(time)) continue
        new MedicineMarks(visit, 3).setGiven({ medicine: medicine({}), slot })
        const marked = Date.parse(recordedOn(visit)[0]!.timestamp!)
        const isLate = getDayAsUTC(start) < getDayAsUTC(marked)
        const isBefore = isOfDayBefore(slot, getCompensatedTimeFromDayStartMs(marked), isLate)
        const recordedDay = getDayAsUTC(marked) - (isBefore ? TIME_DAY : 0)
        expect({ start, time, slot, recordedDay }).toEqual({
          start,
          time,
          slot,
          recordedDay: dayOfDose(slot, start, end),
        })
      }
})

test('the morning dose of a night that is documented days later is recorded in the morning', () => {
  const visit = new Visit({ plannedStartTime: at(2, 22), plannedEndTime: at(3, 7), status: 'OK' })
  new MedicineMarks(visit, 3).setGiven(dose)
  expect(recordedOn(visit)[0]!.timestamp).toBe(new Date(at(3, 7)).toISOString())
})

test('a refused dose that is taken after all gets the later time, even after a reload', () => {
  const visit = new Visit({ plannedStartTime, plannedEndTime: plannedStartTime, status: 'STARTED' })
  new MedicineMarks(visit, 3).setNotGiven(dose, 2, '')
  setClock({ now: () => present + TIME_HOUR, setTimeout: () => 0, clearTimeout: () => undefined })
  new MedicineMarks(visit, 3).setGiven(dose)
  expect(recordedOn(visit)[0]!.timestamp).toBe(new Date(present + TIME_HOUR).toISOString())
})

test('a mark replaces the one before, and is in the visit as the office reads it', () => {
  const visit = new Visit({ id: 5, plannedStartTime })
  const marks = new MedicineMarks(visit, 3)
  const recorded = () => recordedOn(visit)
  const given = {
    medicineId: 7,
    name: 'Furosemide',
    strength: '40 mg',
    timestamp,
    administered: true,
    medicineAdministrationErrorCodeId: null,
    notes: '',
    type: 'MORNING',
  }
  const notGiven = { ...given, administered: false, medicineAdministrationErrorCodeId: 2, notes: 'Asleep' }

  marks.setNotGiven(dose, 2, 'Asleep')
  expect(visit.get('serviceValues')![0]!.value).toBe(JSON.stringify([notGiven]))
  marks.setTime({ ...dose, record: recorded()[0], mark: 'notGiven' }, plannedStartTime)
  expect(recorded()).toEqual([{ ...notGiven, timestamp: new Date(plannedStartTime).toISOString() }])
  marks.setGiven(dose)
  expect(recorded()).toEqual([given])
  marks.setTime({ ...dose, record: recorded()[0], mark: 'given' }, plannedStartTime)
  expect(recorded()).toEqual([{ ...given, timestamp: new Date(plannedStartTime).toISOString() }])
  marks.remove(dose)
  expect(visit.get('serviceValues')![0]).toMatchObject({ value: '[]', timestamp: present })
})

test('a given dose keeps its amount when the office changes it; a refused one is offered with the new amount', () => {
  const list = (evening: number, records: ServiceValueMedicineRecord[]) =>
    listDoses([medicine({ evening })], records, { start: plannedStartTime, end: plannedStartTime })[0]!
  const countAfter = (properties: Record<string, string>, mark: 'setGiven' | 'setNotGiven') => {
    setTenantSettings({ properties })
    const visit = new Visit({ plannedStartTime, status: 'STARTED' })
    new MedicineMarks(visit, 3)[mark](list(5, []), 2, '')
    return list(4, recordedOn(visit)).count
  }
  const knowsContract = { knowsContract: 'true' }
  expect(countAfter(knowsContract, 'setGiven')).toBe(5)
  expect(countAfter(knowsContract, 'setNotGiven')).toBe(4)
  // An organisation's own back end may refuse fields that it doesn't know.
  expect(countAfter({}, 'setGiven')).toBe(4)
})

test('on a visit that is over, a mark that was removed by mistake can be restored as it was, even if the dose has changed', () => {
  setTenantSettings({ properties: { knowsContract: 'true' } })
  const visit = new Visit({ plannedStartTime, status: 'STARTED' })
  new MedicineMarks(visit, 3).setGiven({ ...dose, count: 5 })
  const given = recordedOn(visit)
  visit.set('status', 'RESTARTED')
  setClock({ now: () => present + TIME_DAY, setTimeout: () => 0, clearTimeout: () => undefined })
  const marks = new MedicineMarks(visit, 3)
  marks.remove(dose)
  marks.setGiven({ ...dose, count: 4 })
  expect(recordedOn(visit)).toEqual(given)
})

test("a colleague's marks on the same visit are listed beside the carer's own, and stay", () => {
  const colleague = { nurseId: 8, timestamp, administered: true }
  const visit = new Visit({ id: 5, nurse_id: 7, plannedStartTime })
  const value = [
    record({ type: 'EVENING', ...colleague, administered: false, medicineAdministrationErrorCodeId: 2 }),
    record({ type: 'MORNING', ...colleague }),
  ]
  visit.set('serviceValues', [
    { id: null, visitId: 5, serviceElementId: 3, timestamp: 1, value: JSON.stringify(value) },
  ])
  const list = () =>
    listDoses([medicine({ morning: 1, evening: 1 })], recordedOn(visit), {
      start: plannedStartTime,
      end: plannedStartTime,
      carerId: 7,
    }).map(({ slot, mark, isColleagues = false, isOffList = false }) => [slot, mark, isColleagues, isOffList])
  // A given dose isn't offered again; a refused one may be taken later.
  expect(list()).toEqual([
    ['morning', 'given', true, false],
    ['evening', null, false, false],
    ['evening', 'notGiven', true, false],
  ])
  const marks = new MedicineMarks(visit, 3)
  const evening = { ...dose, slot: 'evening' as const }
  marks.setGiven(evening)
  expect(list()[1]).toEqual(['evening', 'given', false, false])
  marks.remove(evening)
  expect(recordedOn(visit)).toMatchObject(value)
})
