import { beforeEach, expect, test } from 'vitest'
import { setTenantSettings } from '../../common/tenantSettings.fixture'
import { setLanguage } from '../../common/texts'
import { vl } from '../../common/vl'
import { Client } from '../../model/client/Client'
import type { CustomerNoteRecord } from '../../model/client/ClientRecord'
import { Service } from '../../model/service/Service'
import type { ServiceElementRecord, ServiceValueRecord } from '../../model/service/ServiceRecord'
import { Visit } from '../../model/visit/Visit'
import type {
  AdditionalNurseActivityRecord,
  TaskTypeRecord,
  VisitRecord,
} from '../../model/visit/VisitRecord'
import { getVisitLook } from '../../model/visit/visitLines'
import {
  clientHasActiveNotes,
  getAccessory,
  getMapLink,
  getRowTimes,
  getSaveAddress,
  getServiceStates,
  isLate,
} from './visitRowRules'

const me = 7
const at = (day: number, hours: number, minutes = 0) => new Date(2026, 2, day, hours, minutes).getTime()
const selectedDate = new Date(2026, 2, 12)
const visitOf = (values: Partial<VisitRecord>) =>
  new Visit({ id: 5, nurse_id: me, plannedStartTime: at(12, 9), plannedEndTime: at(12, 10, 30), ...values })

beforeEach(() => {
  setLanguage('fi-FI')
  Object.assign(vl, { clientCollection: null })
  setTenantSettings({ country: 'FI', properties: { clientNotesEnabled: 'true' } })
})

test.each<[string, Partial<VisitRecord>, string, string]>([
  ['not begun', {}, '09:00 - 10:30', '1 t 30 min'],
  ['half an hour', { plannedEndTime: at(12, 9, 30) }, '09:00 - 09:30', '30 min'],
  ['under way', { status: 'STARTED', actualStartTime: at(12, 9, 5) }, '09:00 - 10:30', '09:05 - '],
  [
    'done',
    { status: 'OK', actualStartTime: at(12, 9, 5), actualEndTime: at(12, 10) },
    '09:00 - 10:30',
    '09:05 - 10:00',
  ],
  [
    'begun the evening before',
    {
      status: 'OK',
      plannedStartTime: at(11, 23, 30),
      plannedEndTime: at(12, 0, 30),
      actualStartTime: at(11, 23),
    },
    '(11.3.) 23:30 - 00:30',
    '(11.3.) 23:00 - ',
  ],
  ['cancelled', { status: 'CANCELLED' }, '09:00 - 10:30', ''],
])('the times of a visit that is %s', (_name, values, planned, addition) => {
  expect(getRowTimes(visitOf(values), me, selectedDate)).toEqual({ planned, addition })
})

test('an additional carer sees and saves their own part of a visit', () => {
  const activity = { id: 31, nurseId: me, status: 'STARTED', startTime: at(12, 9, 10) }
  const shared = visitOf({
    nurse_id: 8,
    additionalUsers: [me],
    additionalNurseActivities: [activity as AdditionalNurseActivityRecord],
  })
  expect(getVisitLook(shared.getStatus(me))).toBe('started')
  expect(getRowTimes(shared, me, selectedDate).addition).toBe('09:10 - ')
  expect(getSaveAddress(shared, me)).toBe('api/v1/additionalNurseActivity/31')
  expect(getSaveAddress(shared, 8)).toBe('visits/5')
})

test('a visit is late once the tolerance is over, unless it has begun', () => {
  const time = at(12, 9, 16)
  expect(isLate(visitOf({}), me, at(12, 9, 15))).toBe(false)
  expect(isLate(visitOf({}), me, time)).toBe(true)
  expect(isLate(visitOf({ status: 'STARTED' }), me, time)).toBe(false)
  expect(isLate(visitOf({ taskType: { type: 'CARER_TASK' } as TaskTypeRecord }), me, time)).toBe(false)
  setTenantSettings({ properties: { lateWindowAlarm: '30' } })
  expect(isLate(visitOf({}), me, time)).toBe(false)
})

type Facts = Parameters<typeof getAccessory>[0]
const facts: Facts = { serviceStates: [], isUnsent: false, hasNotes: false, status: 'NOT_STARTED' }
test.each<[string, Partial<Facts>]>([
  ['open', {}],
  ['complete', { status: 'OK' }],
  ['note', { status: 'OK', hasNotes: true }],
  ['processing', { hasNotes: true, serviceStates: ['PROCESSING'] }],
  ['unsent', { isUnsent: true, hasNotes: true, serviceStates: ['PROCESSING'] }],
  ['error', { isUnsent: true, serviceStates: ['PROCESSING', 'No such receiver'] }],
])('the sign "%s" wins over those that matter less', (sign, changes) => {
  expect(getAccessory({ ...facts, ...changes })).toBe(sign)
})

test('only the states of services count, and only those that are not OK', () => {
  const elements = [
    { id: 1, uiType: 'STATUS' },
    { id: 2, uiType: 'TEXTFIELD' },
    { id: 3, uiType: 'STATUS' },
  ] as ServiceElementRecord[]
  const values = [
    { serviceElementId: 1, value: 'OK' },
    { serviceElementId: 2, value: 'Slept well' },
    { serviceElementId: 3, value: 'PROCESSING' },
  ] as ServiceValueRecord[]
  const services = [new Service({ id: 8, serviceElements: elements })]
  expect(getServiceStates(visitOf({ serviceValues: values }), services)).toEqual(['PROCESSING'])
})

test('a dismissed note no longer shows', () => {
  const clientWith = (...dismissedBy: (number | null)[]) =>
    new Client({
      customerNotes: dismissedBy.map((by, id) => ({ id, dismissedBy: by }) as CustomerNoteRecord),
    })
  expect(clientHasActiveNotes(clientWith(4, null))).toBe(true)
  expect(clientHasActiveNotes(clientWith(4))).toBe(false)
  setTenantSettings({})
  expect(clientHasActiveNotes(clientWith(null))).toBe(false)
})

test('the map opens at the coordinates, else at the address as it is written', () => {
  const home = {
    addressRoad: 'Mylly & Ranta #3',
    addressPostalCode: '41999',
    addressPostOffice: 'Esimerkkilä',
  }
  const clientAt = (latitude: number, longitude: number) =>
    new Client({ id: 3, clientAddress: { ...home, latitude, longitude } as never })
  expect(getMapLink(visitOf({}), clientAt(60.18, 24.95))).toBe(
    'https://maps.google.com/maps?ie=UTF-8&q=60.18,24.95',
  )
  expect(getMapLink(visitOf({}), clientAt(0, 0))).toBe(
    'https://maps.google.com/maps?ie=UTF-8&daddr=Mylly%20%26%20Ranta%20%233%2C%2041999%2C%20Esimerkkil%C3%A4',
  )
  expect(getMapLink(visitOf({}), new Client({ id: 3 }))).toBeNull()
})
