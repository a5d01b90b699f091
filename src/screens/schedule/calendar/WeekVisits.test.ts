import type { ReactElement } from 'react'
import { beforeEach, expect, test, vi } from 'vitest'
import { atClock, getDayAfter, getWeekStart } from '../../../common/dates'
import { now } from '../../../common/clock'
import { TIME_HOUR } from '../../../common/constants'
import type { RequestError } from '../../../common/http'
import { openOffice } from '../../../model/office.fixture'
import { loadShared } from '../../../model/sharedData'
import type { Visit } from '../../../model/visit/Visit'
import { regions } from '../../../ui/regions'
import { flexibleMinutes, timesOf } from '../editor/visitTimes'
import type { ClientScheduleModalProps } from '../saving/ClientScheduleModal'
import { moveSpan } from './calendarTime'
import { getDrawnSpan } from './placeVisits'
import { WeekVisits } from './WeekVisits'

const drag = vi.hoisted(() => ({ isOn: false }))
vi.mock('../../../ui/drag', () => ({ isDragging: () => drag.isOn }))
const toasts = vi.hoisted(() => ({ showWarning: vi.fn<(text: string) => void>() }))
vi.mock('../../../ui/toasts', () => toasts)

const carer = 21
let office: Awaited<ReturnType<typeof openOffice>>
let week: WeekVisits
/** A meeting that the carer has today. */
let task: Visit

beforeEach(async () => {
  office = await openOffice('manager')
  week = new WeekVisits('nurse', carer)
  await week.show({ first: getWeekStart(now()), size: 7 })
  task = week.visits.find((visit) => visit.isTask())!
})

const later = () => moveSpan(getDrawnSpan(task)!, 1, 60)
const find = () => week.visits.find(({ id }) => id === task.id)!

test('a moved task shows at its new time', async () => {
  const span = later()
  expect(await week.setSpan(task, span)).toBe(true)
  expect(getDrawnSpan(find())).toEqual(span)
})

test.each([
  ['an hour longer', '2027-10-29', 555],
  ['an hour shorter', '2027-03-26', 435],
  ['as long as others', '2027-03-10', 495],
])('a visit moved to a night that is %s still ends at the same clock time', async (_, day, minutes) => {
  const ask = await office.as('admin')
  const slotStartTime = Date.parse(`${day}T21:30`)
  const slotEndTime = atClock(getDayAfter(slotStartTime, 1), '05:45')
  const recurrenceInfo = { slotStartTime, slotEndTime, duration: 495, recurrence: { frequency: null } }
  const { id } = await ask('POST', 'api/v2/visits', { client_id: 13, recurrenceInfo })
  week = new WeekVisits('client', 13)
  await week.show({ first: getWeekStart(slotStartTime), size: 7 })
  const visit = week.visits.find((one) => one.id === id)!
  await week.setSpan(visit, moveSpan(getDrawnSpan(visit)!, 1, 0))
  const moved = week.visits.find((one) => one.id === id)!
  expect([moved.getDuration(), flexibleMinutes(timesOf(moved.attributes))]).toEqual([minutes, 0])
})

test('a refused move leaves the visit as it was, and shows what colleagues have changed meanwhile', async () => {
  const before = task.toJSON()
  const other = week.visits.find((visit) => visit.id && visit !== task)!
  const ask = await office.as('admin')
  const theirs = { ...other.toJSON(), description: 'Ring the bell' }
  await ask('PUT', `api/v2/visits/${other.id}?updateRecurrence=ONLY_THIS`, theirs)
  office.network = ({ method }, go) =>
    method === 'PUT' ? Promise.resolve(new Response('{"errors":{"2004":"No"}}', { status: 400 })) : go()
  await expect(week.setSpan(task, later())).rejects.toMatchObject({
    status: 400,
  } satisfies Partial<RequestError>)
  expect(find().toJSON()).toEqual(before)
  expect(week.visits.find(({ id }) => id === other.id)!.getDescription()).toBe('Ring the bell')
  expect(week.saving.size).toBe(0)
})

test('shows a move whose answer was lost, and blames no colleague if the user repeats it without having seen that', async () => {
  const seen = task
  office.loseAnswers('PUT')
  const span = later()
  await expect(week.setSpan(seen, span)).rejects.toThrow('error 0')
  await vi.waitFor(() => expect(getDrawnSpan(find())).toEqual(span))
  office.network = (_request, go) => go()
  expect(await week.setSpan(seen, span)).toBe(true)
})

test('shows the name of a carer whom a colleague has just added', async () => {
  const carers = await loadShared('nurseCollection')
  const ask = await office.as('admin')
  const { id } = await ask('POST', 'nurses', {
    firstnames: 'Zoe',
    lastname: 'New',
    username: 'zoe',
    password: '7391',
  })
  await ask('PUT', `visits/${task.id}`, { ...task.toJSON(), additionalUsers: [id] })
  await week.load()
  await vi.waitFor(() => expect(carers.get(id)?.getFullName()).toBe('New Zoe'))
})

test('shows the change of a colleague who was quicker at once', async () => {
  const ask = await office.as('admin')
  const theirs = moveSpan(getDrawnSpan(task)!, 0, 120)
  await ask('PUT', `visits/${task.id}`, {
    ...task.toJSON(),
    plannedStartTime: theirs.start,
    plannedEndTime: theirs.end,
  })
  await expect(week.setSpan(task, later())).rejects.toThrow(/colleague/i)
  expect(getDrawnSpan(find())).toEqual(theirs)
})

test('moving a task that a colleague has deleted removes it and says so', async () => {
  const ask = await office.as('admin')
  await ask('POST', 'api/v2/visits/delete?updateRecurrence=ONLY_THIS', task.toJSON())
  await expect(week.setSpan(task, later())).rejects.toThrow(/no longer planned/)
  expect(find()).toBeUndefined()
})

test('a refresh shows what colleagues have changed, but not during a drag, nor over a move that is being saved', async () => {
  const ask = await office.as('admin')
  await ask('PUT', `visits/${task.id}`, { ...task.toJSON(), description: 'In room 2' })
  drag.isOn = true
  const whileDragging = week.refresh()
  await new Promise((resolve) => setTimeout(resolve, 150))
  expect(find()).toBe(task)
  drag.isOn = false
  await whileDragging
  expect(find().getDescription()).toBe('In room 2')

  let answer = () => {}
  const isHeld = new Promise<void>((resolve) => (answer = resolve))
  office.network = async ({ method }, go) => {
    const before = await go()
    if (method === 'GET') await isHeld
    return before
  }
  const refresh = week.refresh()
  office.network = (_request, go) => go()
  const span = moveSpan(getDrawnSpan(find())!, 1, 60)
  const moving = week.setSpan(find(), span)
  await week.refresh()
  await moving
  answer()
  await refresh
  expect([getDrawnSpan(find()), week.isLoading]).toEqual([span, false])
})

test('closing the question about a series shows what colleagues have changed meanwhile', async () => {
  week = new WeekVisits('client', 12)
  await week.show({ first: getDayAfter(getWeekStart(now()), 7), size: 7 })
  const [visit, other] = week.visits.filter((one) => !one.isAllocated() && one.getRecurrence()?.frequency)
  const ask = await office.as('admin')
  const theirs = { ...other!.toJSON(), description: 'Ring the bell' }
  await ask('POST', 'api/v2/visits?updateRecurrence=ONLY_THIS', theirs)
  const moving = week.setSpan(visit!, moveSpan(getDrawnSpan(visit!)!, 0, 60))
  const question = await vi.waitFor(() => regions.modals.find(({ name }) => name === 'seriesQuestion')!.view)
  ;(question as ReactElement<ClientScheduleModalProps>).props.onClose()
  expect(await moving).toBe(false)
  expect(week.visits.some((one) => one.getDescription() === 'Ring the bell')).toBe(true)
})

test('ignores a late answer to an earlier request', async () => {
  const first = getWeekStart(now())
  let answerFirst = () => {}
  const isHeld = new Promise<void>((resolve) => (answerFirst = resolve))
  office.network = async ({ path }, go) => {
    if (path.includes(`/${first.getTime()}/`)) await isHeld
    return go()
  }
  const late = week.show({ first, size: 7 })
  await week.show({ first: getDayAfter(first, 70), size: 7 })
  answerFirst()
  await late
  expect(week.visits).toEqual([])
  expect(week.isLoading).toBe(false)
})

test('a failed load keeps the visits, and is reported until a load succeeds', async () => {
  const { length } = week.visits
  office.network = () => Promise.reject(new TypeError('offline'))
  await week.load()
  expect([week.hasFailed, week.visits.length]).toEqual([true, length])
  office.network = (_request, go) => go()
  await week.load()
  expect(week.hasFailed).toBe(false)
})

test('warns a user who gives a visit to a carer who is ill', async () => {
  const ask = await office.as('admin')
  const start = getDayAfter(now(), 30).setHours(9)
  const ill = { description: 'Ill', startTime: start, endTime: start + TIME_HOUR }
  await ask('POST', `nurses/${carer}/interruptions`, ill)
  for (const hours of [0, 2]) {
    const slotStartTime = start + hours * TIME_HOUR
    const slot = { slotStartTime, slotEndTime: slotStartTime + TIME_HOUR / 2, duration: 30 }
    await ask('POST', 'api/v2/visits', {
      client_id: 3,
      recurrenceInfo: { ...slot, recurrence: { frequency: null } },
    })
  }
  const client = new WeekVisits('client', 3)
  await client.show({ first: getWeekStart(start), size: 7 })
  expect(client.visits).toHaveLength(2)
  for (const visit of client.visits) expect(await client.allocate(visit, carer)).toBe(true)
  await vi.waitFor(() => expect(toasts.showWarning).toHaveBeenCalled())
  expect(toasts.showWarning.mock.calls).toEqual([[expect.stringMatching(/absences: Ill/)]])
})

test('a dropped carer is sent as an allocation, and an occurrence that is not stored yet as a new visit', async () => {
  const ask = await office.as('admin')
  const slotStartTime = getWeekStart(getDayAfter(now(), 30)).setHours(9)
  const slot = { slotStartTime, slotEndTime: slotStartTime + TIME_HOUR, duration: 30 }
  const recurrenceInfo = { ...slot, recurrence: { frequency: 'days: 1' } }
  await ask('POST', 'api/v2/visits', { client_id: 3, recurrenceInfo })
  const client = new WeekVisits('client', 3)
  await client.show({ first: getWeekStart(slotStartTime), size: 7 })
  const [stored, occurrence] = client.visits
  office.requests.length = 0
  for (const visit of [stored!, occurrence!]) await client.allocate(visit, carer)
  expect(office.requests.filter((request) => !request.startsWith('GET'))).toEqual([
    'PUT api/v2/visits/allocate',
    'POST api/v2/visits?updateRecurrence=ONLY_THIS',
  ])
  const given = client.visits.filter((visit) => visit.hasNurse(carer))
  expect(given.map((visit) => visit.getPlannedStartTime())).toEqual([
    slotStartTime,
    getDayAfter(slotStartTime, 1).setHours(9),
  ])
})
