import { beforeEach, expect, test, vi } from 'vitest'
import { setTenantSettings } from '../common/tenantSettings.fixture'
import { vent } from '../common/events'
import { vl } from '../common/vl'
import { User } from '../model/user/User'
import { Visit } from '../model/visit/Visit'
import type { VisitRecord } from '../model/visit/VisitRecord'
import type { LocalNotification } from '../platform/localNotifications'

const phone = vi.hoisted(() => {
  const held = new Map<number, LocalNotification>()
  const changed: number[] = []
  const notifications = {
    schedule: (all: LocalNotification[]) => all.forEach((one) => held.set(one.id, one)),
    update: (all: LocalNotification[]) => changed.push(...all.map(({ id }) => id)),
    cancel: (id: number) => held.delete(id),
    onTrigger: () => undefined,
  }
  vi.stubGlobal('window', { velmoraShell: { notifications } })
  return { held, changed }
})
vi.mock('./theCache', () => ({ pouchManager: {} }))
import { tryScheduleNotification } from './mobileNotifications'

const at = (hour: number, minute = 0) => new Date(2026, 2, 12, hour, minute).getTime()
const visit = (values: Partial<VisitRecord> = {}) =>
  new Visit({
    id: 7,
    nurse_id: 21,
    status: 'NOT_STARTED',
    taskType: { type: 'CLIENT_VISIT' } as VisitRecord['taskType'],
    plannedStartTime: at(10),
    plannedEndTime: at(11),
    revisionTimestamp: 1,
    ...values,
  })
const reminders = () => [...phone.held.values()].map(({ at: time, text }) => [time, text])

beforeEach(() => {
  vi.setSystemTime(at(8))
  phone.held.clear()
  phone.changed.length = 0
  Object.assign(vl, { phoneApp: true, user: new User({ id: 21 }) })
  setTenantSettings({
    properties: {
      mobileNotificationVisitStartMomentsMin: '-15, 0, soon',
      mobileNotificationVisitEndMomentsMin: '0,10',
    },
  })
})

test('reminds of the start, then of the end, then no more', () => {
  tryScheduleNotification(visit())
  expect(reminders()).toEqual([
    [at(9, 45), 'Visit due in 15 minutes.'],
    [at(10), 'Visit due now.'],
  ])
  expect([...phone.held.keys()][0]).toBe(7_000_151)
  tryScheduleNotification(visit({ status: 'STARTED' }))
  expect(reminders()).toEqual([
    [at(11), 'Visit due to end now.'],
    [at(11, 10), 'End of visit overdue.'],
  ])
  tryScheduleNotification(visit({ status: 'OK' }))
  expect(reminders()).toEqual([])
})

test('reminds of a visit several times, however large its id is', () => {
  tryScheduleNotification(visit({ id: 1_798_988_400_123 }))
  expect(reminders()).toHaveLength(2)
  tryScheduleNotification(visit({ id: 1_798_988_400_123, status: 'STARTED' }))
  expect(reminders()).toHaveLength(2)
})

test('only a changed visit changes its reminders', () => {
  tryScheduleNotification(visit())
  tryScheduleNotification(visit())
  expect(phone.changed).toEqual([])
  tryScheduleNotification(visit({ revisionTimestamp: 2 }))
  expect(phone.changed).toHaveLength(2)
})

test('reminders end when another carer takes over the visit, and when another user signs in', () => {
  tryScheduleNotification(visit())
  tryScheduleNotification(visit({ nurse_id: 22 }))
  expect(reminders()).toEqual([])
  tryScheduleNotification(visit())
  vent.fire('login', { userChanged: true })
  expect([reminders(), localStorage.getItem('vlNotificationList')]).toEqual([[], '{}'])
})
