import { beforeEach, expect, test } from 'vitest'
import { TIME_HOUR } from '../../common/constants'
import { setTenantSettings } from '../../common/tenantSettings.fixture'
import { vl } from '../../common/vl'
import { ProductCollection } from '../settings/product/Product'
import { NurseCollection } from '../user/NurseCollection'
import type { CarerRecord } from '../user/UserRecord'
import { Visit } from './Visit'
import type {
  AdditionalNurseActivityRecord,
  RecurrenceInfoRecord,
  RecurrenceRecord,
  VisitRecord,
} from './VisitRecord'

/** A time on 5 March 2024. */
const at = (hour: number, minute = 0, second = 0) => new Date(2024, 2, 5, hour, minute, second).getTime()
const activity = (nurseId: number, values: Partial<AdditionalNurseActivityRecord> = {}) =>
  ({ id: nurseId, nurseId, status: 'NOT_STARTED', ...values }) as AdditionalNurseActivityRecord
const slot = (values: Partial<RecurrenceInfoRecord>) => ({ recurrenceInfo: values as RecurrenceInfoRecord })

beforeEach(() => setTenantSettings({}))

test('carers can be added and removed, and one of them is always the main carer', () => {
  const visit = new Visit({ plannedStartTime: at(9), plannedEndTime: at(10) })
  const carers = () => [visit.getCarerId(), ...visit.getAdditionalUsers()]
  for (const id of [5, '7', 9, 5, 7]) visit.addCarer(id)
  expect(carers()).toEqual([5, 7, 9])
  visit.removeCarer(5)
  expect(carers()).toEqual([7, 9])
  visit.removeCarer('9')
  visit.removeCarer(99)
  expect([...carers(), visit.getPlannedStartTime()]).toEqual([7, at(9)])
  visit.removeCarer(7)
  expect([...carers(), visit.getPlannedStartTime(), visit.getPlannedEndTime()]).toEqual([null, null, null])
})

test('each carer has a status and times of their own', () => {
  const visit = new Visit({
    nurse_id: 5,
    additionalUsers: [7],
    actualStartTime: at(9),
    additionalNurseActivities: [activity(7, { status: 'STARTED', startTime: at(10) })],
  })
  expect([visit.getStatus(5), visit.getStatus(), visit.getStatus('7')]).toEqual([
    'NOT_STARTED',
    'NOT_STARTED',
    'STARTED',
  ])
  expect([visit.getActualStartTime(5), visit.getActualStartTime(7)]).toEqual([at(9), at(10)])
  expect(visit.isNotStartedByAnyone()).toBe(false)
  visit.set('additionalNurseActivities', [activity(7, { status: 'OK' })])
  expect(visit.getStatus(7)).toBe('OK')
  visit.setAsCancelled('OTHER', '')
  expect(visit.getStatus(7)).toBe('CANCELLED')
})

test.each<[what: string, minutes: number, values: Partial<VisitRecord>, billActualTime?: boolean]>([
  ['the planned time, rounded up', 60, { plannedStartTime: at(9), plannedEndTime: at(9, 40) }],
  ['the minutes set by hand', 20, { billableTime: 20, plannedStartTime: at(9), plannedEndTime: at(10) }],
  ['nothing when cancelled', 0, { status: 'CANCELLED', plannedStartTime: at(9), plannedEndTime: at(10) }],
  ['nothing without times', 0, {}],
  [
    'the reported time if the organisation wants it',
    60,
    {
      plannedStartTime: at(9),
      plannedEndTime: at(9, 20),
      actualStartTime: at(10),
      actualEndTime: at(10, 30, 10),
    },
    true,
  ],
  [
    'every carer except those who were removed',
    60 + 25,
    {
      plannedStartTime: at(9),
      plannedEndTime: at(10),
      additionalUsers: [7],
      additionalNurseActivities: [
        activity(7, { billedTime: 25 }),
        activity(8, { billedTime: 40, isDeleted: true }),
      ],
    },
  ],
])('bills %s', (_, minutes, values, billActualTime) => {
  Object.assign(vl, { productCollection: new ProductCollection([{ id: 1, roundingMethod: 30 }]) })
  if (billActualTime) setTenantSettings({ properties: { visitsUseActualTimeAsBilled: 'true' } })
  expect(new Visit({ nurse_id: 5, visitTypeId: 1, ...values }).getBilledDuration()).toBe(minutes)
})

test('reported times of all carers add up in whole minutes', () => {
  const visit = new Visit({
    actualStartTime: at(9),
    actualEndTime: at(9, 10, 1),
    additionalUsers: [7, 8],
    additionalNurseActivities: [
      activity(7, { startTime: at(9), endTime: at(9, 5) }),
      activity(8, { startTime: at(9) }),
    ],
  })
  expect(visit.getCombinedActualDuration()).toBe(11 + 5)
})

test.each([
  ['an ordinary day', new Date(2024, 2, 5)],
  ['the day on which clocks go forward', new Date(2024, 2, 31)],
  ['the day on which clocks go back', new Date(2024, 9, 27)],
])('10 o’clock is ten hours into %s', (_, day) => {
  const ten = new Date(day).setHours(10)
  const series = slot({
    slotStartTime: null,
    recurrence: { slotStartTime: ten } as RecurrenceInfoRecord['recurrence'],
  })
  expect(new Visit(series).getCompensatedDifferenceSinceDayStartForSlot(day)).toBe(10 * TIME_HOUR)
  const visit = new Visit({
    plannedStartTime: ten,
    actualStartTime: ten,
    ...slot({ slotStartTime: ten + TIME_HOUR }),
  })
  expect(visit.getCompensatedDifferenceSinceDayStart(day)).toBe(10 * TIME_HOUR)
  expect(visit.getCompensatedDifferenceSinceDayStart(day, true)).toBe(11 * TIME_HOUR)
  expect(visit.getCompensatedDifferenceSinceDayStartForActual(day)).toBe(10 * TIME_HOUR)
})

test.each([
  [30, 45, 45],
  [60, 45, 60],
])('a slot of %i minutes for a visit of %i minutes becomes %i minutes long', (span, duration, expected) => {
  const visit = new Visit(slot({ slotStartTime: at(9), slotEndTime: at(9, span), duration }))
  visit.expandSlotToDuration()
  expect(visit.getSlotEndTime()).toBe(at(9, expected))
})

test.each([
  [null, 'Morning wash'],
  ['', ''],
])(
  'a slot that becomes a planned visit of a carer keeps what was changed for it alone: %j',
  (own, description) => {
    const recurrence = { description: 'Morning wash', services: [3], requiredCompliances: [4] }
    const info = { slotStartTime: at(9), duration: 45, recurrence: recurrence as RecurrenceRecord }
    const visit = new Visit({ description: own, requiredCompliances: [4, 5], ...slot(info) })
    visit.init(5)
    expect(visit.toJSON()).toMatchObject({
      nurse_id: 5,
      plannedStartTime: at(9),
      plannedEndTime: at(9, 45),
      description,
      services: [],
      requiredCompliances: [4, 5],
    })
  },
)

test.each<
  [
    what: string,
    required: number[],
    held: [id: number, date: number | null, expires: number | null][],
    fits: boolean,
  ]
>([
  ['nothing required', [], [], true],
  ['held without dates', [1], [[1, null, null]], true],
  [
    'one held twice, the other one missing',
    [1, 2],
    [
      [1, null, null],
      [1, null, null],
    ],
    false,
  ],
  ['expires on the day of the visit', [1], [[1, null, at(0)]], true],
  ['expired the day before', [1], [[1, null, at(-24)]], false],
  ['begins the day after', [1], [[1, at(24), null]], false],
])('certifications: %s', (_, required, held, fits) => {
  const certifications = held.map(([id, date, expires]) => ({ date, expires, certification: { id } }))
  Object.assign(vl, {
    nurseCollection: new NurseCollection([{ id: 5, certifications } as unknown as Partial<CarerRecord>]),
  })
  const visit = new Visit({ plannedStartTime: at(9), requiredCompliances: required })
  expect(visit.complianceMatchForCarerId('5')).toBe(fits)
})

test("a certification begins on the organisation's day, even in a browser in another time zone", () => {
  setTenantSettings({ timezone: 'Europe/Dublin' })
  // Midnight in Dublin
  const held = { date: at(2), expires: null, certification: { id: 1 } }
  Object.assign(vl, {
    nurseCollection: new NurseCollection([
      { id: 5, certifications: [held] } as unknown as Partial<CarerRecord>,
    ]),
  })
  const fitsAt = (plannedStartTime: number) =>
    new Visit({ plannedStartTime, requiredCompliances: [1] }).complianceMatchForCarerId(5)
  expect([at(1), at(9)].map(fitsAt)).toEqual([false, true])
})

test('a visit takes place at the client’s address unless another location is planned', () => {
  const client = { get: () => ({ latitude: 60, longitude: 25 }) }
  const planned = (visitPlannedLocation: object | null) =>
    new Visit({
      taskType: { type: 'CLIENT_VISIT', taskName: null, visitPlannedLocation } as VisitRecord['taskType'],
    })
  expect(planned(null).getLocation(client)).toEqual({ lat: 60, lng: 25 })
  expect(planned({ latitude: 61, longitude: 24 }).getLocation(client)).toEqual({ lat: 61, lng: 24 })
  expect(planned({}).hasLocation()).toBe(false)
})
