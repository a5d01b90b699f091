import { afterEach, beforeEach, describe, expect, test } from 'vitest'
import { setTenantSettings } from '../../common/tenantSettings.fixture'
import { setClock } from '../../common/clock'
import { TIME_HOUR } from '../../common/constants'
import { vl } from '../../common/vl'
import { Service } from '../../model/service/Service'
import { User } from '../../model/user/User'
import { Visit } from '../../model/visit/Visit'
import type { VisitRecord } from '../../model/visit/VisitRecord'
import {
  canAddServices,
  canCancel,
  canUncancel,
  getProcessText,
  getServicesToAdd,
  isLocationCheckNeeded,
  isReadOnly,
  isShortVisit,
  type VisitMoment,
} from './visitRules'

const present = new Date(2027, 0, 4, 12).getTime()
const inHours = (hours: number) => present + hours * TIME_HOUR

beforeEach(() => {
  setClock({ now: () => present, setTimeout: () => null, clearTimeout: () => undefined })
  Object.assign(vl, { phoneApp: true, user: new User({ id: 7 }) })
})
afterEach(() => {
  setClock()
  Object.assign(vl, { phoneApp: false })
})

const taskType = (type: 'CLIENT_VISIT' | 'CARER_TASK') => ({
  type,
  taskName: null,
  visitPlannedLocation: null,
})
const visitWith = (values: Partial<VisitRecord>) =>
  new Visit({ id: 5, nurse_id: 7, client_id: 3, plannedStartTime: present, ...values })

test.each<[string, Partial<VisitRecord>, string | null]>([
  ['not started', {}, 'visits.start visit'],
  ['started', { status: 'STARTED' }, 'functions.end and save'],
  ['opened again', { status: 'RESTARTED' }, 'functions.end and save'],
  ['done', { status: 'OK' }, 'visits.edit visit'],
  ['cancelled', { status: 'CANCELLED' }, null],
  ["another carer's", { nurse_id: 8 }, null],
  ["nobody's", { nurse_id: null }, null],
  ['tomorrow, 23 hours ahead', { plannedStartTime: inHours(23) }, 'visits.start visit'],
  ['25 hours ahead', { plannedStartTime: inHours(25) }, null],
  ['last week', { plannedStartTime: inHours(-170), status: 'OK' }, 'visits.edit visit'],
  ['a task', { taskType: taskType('CARER_TASK') }, 'visits.start event'],
  ['a task that is done', { taskType: taskType('CARER_TASK'), status: 'OK' }, 'visits.edit event'],
])('the button for a visit that is %s', (_, values, text) => {
  expect(getProcessText(visitWith(values))).toBe(text)
})

test.each([
  [7, 'STARTED', false],
  [7, 'RESTARTED', false],
  [7, 'OK', true],
  [8, 'STARTED', true],
] as const)('a visit of carer %i that is %s is read-only: %s', (nurse_id, status, readOnly) => {
  expect(isReadOnly(visitWith({ nurse_id, status }))).toBe(readOnly)
})

test.each<[string, Partial<VisitRecord>, string[]]>([
  ['not started', {}, ['add', 'cancel']],
  ['started', { status: 'STARTED' }, ['add', 'cancel']],
  ['opened again', { status: 'RESTARTED' }, ['add']],
  ['done', { status: 'OK' }, []],
  ['cancelled', { status: 'CANCELLED' }, ['uncancel']],
  ["another carer's", { nurse_id: 8 }, []],
  ["another carer's, cancelled", { nurse_id: 8, status: 'CANCELLED' }, []],
  ['a task', { taskType: taskType('CARER_TASK') }, []],
])('what can be done with a visit that is %s', (_, values, functions) => {
  const offered = () => {
    const visit = visitWith(values)
    const can = { add: canAddServices(visit), cancel: canCancel(visit), uncancel: canUncancel(visit) }
    return Object.keys(can).filter((name) => can[name as keyof typeof can])
  }
  setTenantSettings({ properties: { visitCancellingEnabled: 'true', addServicesToVisits: 'true' } })
  expect(offered()).toEqual(functions)
  setTenantSettings({})
  expect(offered()).toEqual([])
})

test('offers only services that the visit lacks and that are not filtered out', () => {
  setTenantSettings({ properties: { filteredServices: '12,15' } })
  const catalogue = [11, 12, 13, 15, 16].map((id) => new Service({ id }))
  const offered = getServicesToAdd(visitWith({ services: [13] }), catalogue)
  expect(offered.map(({ id }) => id)).toEqual([11, 16])
})

test.each([
  [15, 2, true],
  [15, 3, false],
  [16, 7, true],
  [16, 8, false],
  [30, 14, true],
  [30, 15, false],
  [45, 33, true],
  [45, 34, false],
  [0, 1, false],
])('%i minutes planned, %i reported: short %s', (planned, reported, isShort) => {
  expect(isShortVisit(reported, planned)).toBe(isShort)
})

describe('the location check', () => {
  const place = { latitude: 60, longitude: 25 }
  const at = (metres: number, accuracy: number) =>
    ({ coords: { latitude: 60 + metres / 111_195, longitude: 25, accuracy } }) as never
  const recorded = { startLocationLat: 60 } as VisitRecord['visitLocation']

  test.each<[string, Partial<VisitRecord>, VisitMoment, unknown, boolean]>([
    ['at the client', {}, 'start', at(60, 30), false],
    ['perhaps not at the client', {}, 'start', at(60, 50), true],
    ['no position', {}, 'start', null, true],
    ['the start is recorded', { visitLocation: recorded }, 'start', at(900, 5), false],
    ['the end is not', { visitLocation: recorded }, 'end', at(900, 5), true],
    ['no place is known', { taskType: { ...taskType('CARER_TASK') } }, 'start', null, false],
  ])('%s', (_, values, moment, position, isNeeded) => {
    setTenantSettings({ properties: { visitDistanceVerificationEnabled: 'true' } })
    const visit = visitWith(values)
    const client = visit.isClientVisit() ? { get: () => place } : null
    const check = () => isLocationCheckNeeded(visit, client as never, moment, position as never)
    expect(check()).toBe(isNeeded)
    setTenantSettings({})
    expect(check()).toBe(false)
  })
})
