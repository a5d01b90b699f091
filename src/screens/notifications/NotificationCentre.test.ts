import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { pageEvents } from '../../common/events'
import { vl } from '../../common/vl'
import { openOffice } from '../../model/office.fixture'
import { NotificationCentre } from './NotificationCentre'

let office: Awaited<ReturnType<typeof openOffice>>
let centre: NotificationCentre
let stop: () => void
let title: number

beforeEach(async () => {
  office = await openOffice('manager', { demoOrg: 'ie' })
  vl.settings().set('properties', [{ name: 'notificationPollCycleSec', value: '0.05' }] as never)
  pageEvents.on('global:notificationschange', ({ amount }) => (title = amount))
  centre = new NotificationCentre()
  stop = centre.start()
  await vi.waitUntil(() => centre.isLoaded)
})
afterEach(() => {
  stop()
  vi.unstubAllGlobals()
})

const callForHelp = async () => {
  const carer = await office.as('carer1')
  await carer('POST', 'api/v1/emergencymessages', { latitude: 0, longitude: 0, timestamp: 1 })
}

test('an open list takes in only alarms, with calls for help first; the rest waits until it is closed', async () => {
  const before = title
  expect(before).toBe(centre.notifications.length)
  await callForHelp()
  await vi.waitFor(() => expect(title).toBe(before + 1))
  expect(centre.hasNew).toBe(true)

  centre.setOpen(true)
  const carer = await office.as('carer1')
  await carer('POST', 'api/v1/clientnotes/addNewNote', { clientId: 2, note: 'The lift is broken' })
  await callForHelp()
  const { notifications } = office.backend as any
  notifications.raise('BED_MONITOR_ALERT', { relatesToClient: 2 })
  await vi.waitFor(() => expect(title).toBe(before + 3))
  expect(centre.notifications.slice(0, 3).map((one) => one.get('type'))).toEqual(
    Array<string>(3).fill('EMERGENCY_MESSAGE'),
  )
  centre.setOpen(false)
  expect(centre.hasNew).toBe(true)
  await vi.waitFor(() => expect(title).toBe(before + 4))
})

test('the notification of a note disappears when the note is dismissed', async () => {
  const carer = await office.as('carer1')
  const note = await carer('POST', 'api/v1/clientnotes/addNewNote', {
    clientId: 2,
    note: 'The lift is broken',
  })
  const told = () => centre.notifications.some((one) => one.get('note') === String(note.id))
  await centre.refresh()
  expect(told()).toBe(true)
  await carer('PUT', `api/v1/clientnotes/dismissNote/${note.id}`, note)
  await centre.refresh()
  expect(told()).toBe(false)
})

test('a refused dismissal changes nothing, and what a colleague has dismissed disappears here too', async () => {
  const [first] = centre.notifications
  const { status } = first!.attributes
  office.network = ({ method }, go) =>
    method === 'PUT' ? Promise.resolve(new Response('{"errors":{"2004":""}}', { status: 400 })) : go()
  await expect(centre.accept(first!)).rejects.toThrow('400')
  expect(centre.notifications[0]).toBe(first)
  expect(first!.get('status')).toBe(status)

  office.network = (_request, go) => go()
  const colleague = await office.as('admin')
  const other = centre.notifications[1]!
  await colleague('PUT', `notifications/${other.id}`, { ...other.toJSON(), status: 'OK' })
  await centre.accept(first!)
  await centre.refresh()
  expect(centre.notifications).not.toContain(first)
  expect(centre.notifications).not.toContain(other)
})

test('a network failure keeps the list and gives the reason; then the whole list is loaded again', async () => {
  const known = centre.notifications.length
  office.network = () => Promise.reject(new TypeError('Failed to fetch'))
  await centre.refresh()
  expect([centre.isLoaded, centre.notifications.length, centre.loadError]).toEqual([
    true,
    known,
    expect.any(Error),
  ])
  const colleague = await office.as('admin')
  const { id } = centre.notifications[0]!
  await colleague('PUT', `notifications/${id}`, { status: 'OK' })
  office.network = (_request, go) => go()
  await vi.waitFor(() => expect(centre.notifications).toHaveLength(known - 1))
  expect(centre.loadError).toBeUndefined()
})

test('loads again at once after a new sign-in over the page', async () => {
  vl.settings().set('properties', [{ name: 'notificationPollCycleSec', value: '60' }] as never)
  office.network = () => Promise.resolve(new Response('{"errors":{"2000":""}}', { status: 500 }))
  await centre.refresh()
  expect(centre.loadError).toBeDefined()
  office.network = (_request, go) => go()
  pageEvents.fire('login')
  await vi.waitFor(() => expect(centre.loadError).toBeUndefined())
})

test('a late answer does not bring back a dismissed notification', async () => {
  let release: (() => void) | undefined
  office.network = async ({ path }, go) => {
    const answer = await go()
    if (path === 'api/v2/notifications') await new Promise<void>((resolve) => (release = resolve))
    return answer
  }
  const refreshed = centre.refresh()
  const [first] = centre.notifications
  await vi.waitFor(() => expect(release).toBeDefined())
  await centre.accept(first!)
  release!()
  await refreshed
  expect(centre.notifications.map(({ id }) => id)).not.toContain(first!.id)
})

test('dismisses all notifications of late carers that were seen at once, and no others', async () => {
  const others = centre.notifications.length - centre.carerLate.length
  // A colleague was faster, and some back ends send null for an empty list.
  office.network = ({ path }, go) =>
    path.startsWith('notifications/ack') ? Promise.resolve(new Response('null')) : go()
  await centre.dismissCarerNotifications()
  office.network = (_request, go) => go()
  expect(centre.carerLate).toHaveLength(3)
  await centre.dismissCarerNotifications()
  expect(centre.carerLate).toHaveLength(0)
  expect(title).toBe(others)
})
