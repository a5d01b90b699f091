import { autorun } from 'mobx'
import { isValidElement } from 'react'
import { beforeEach, expect, it, vi } from 'vitest'
import { now } from '../../../common/clock'
import { TIME_MINUTE } from '../../../common/constants'
import { atClock, getDayAfter } from '../../../common/dates'
import { hashHistory } from '../../../common/navigation/HashHistory'
import { leaveQuestion } from '../../../common/navigation/leaving'
import { openOffice } from '../../../model/office.fixture'
import { vl } from '../../../common/vl'
import { getCarerSummaries, getClientSummaries, loadShared } from '../../../model/sharedData'
import { Visit } from '../../../model/visit/Visit'
import type { VisitRecord } from '../../../model/visit/VisitRecord'
import type { DialogProps } from '../../../ui/dialog'
import { regions } from '../../../ui/regions'
import { makeClientVisit } from '../calendar/newVisit'
import type { ClientScheduleModalProps } from '../saving/ClientScheduleModal'
import { endPath, seriesEndPath, timeConflict, VisitEditing } from './VisitEditing'
import { withEnd, withFlexibleStart, withPlannedStart, withStart } from './visitTimes'

let office: Awaited<ReturnType<typeof openOffice>>
let colleague: Awaited<ReturnType<typeof office.as>>
let client: number
let carers: number[]

const at = (time: string, day = 1) => atClock(getDayAfter(now(), day).getTime(), time)

beforeEach(async () => {
  office = await openOffice('manager')
  colleague = await office.as('coordinator')
  client = (await colleague('POST', 'clients', { firstnames: 'Una', lastname: 'Test' })).id
  carers = (await getCarerSummaries()).map((carer) => carer.id!)
  await getClientSummaries()
})

/** A visit at 10:00 for half an hour, flexible by half an hour. */
const plan = (more: object = {}, frequency: string | null = null): Promise<VisitRecord> =>
  colleague('POST', 'api/v2/visits', {
    client_id: client,
    recurrenceInfo: {
      slotStartTime: at('10:00'),
      slotEndTime: at('11:00'),
      duration: 30,
      recurrence: { frequency },
    },
    ...more,
  })
const stored = async ({ id }: { id: number | null }) =>
  new Visit(await colleague<VisitRecord>('GET', `visits/${id}`))
const save = (record: VisitRecord) =>
  colleague('PUT', `api/v2/visits/${record.id}?updateRecurrence=ONLY_THIS`, record)
const moved = (visit: VisitRecord, time: string) =>
  new Visit(visit).set({
    'recurrenceInfo.slotStartTime': at(time),
    'recurrenceInfo.slotEndTime': at(time) + 60 * TIME_MINUTE,
  })

it('refuses instructions that are too long, but leaves those from another system as they are', async () => {
  const visit = await plan({ description: 'Ring the bell. '.repeat(100) })
  const editing = new VisitEditing(new Visit(visit))
  editing.form.set('requiredUsers', 2)
  expect(await editing.save()).toBe(true)
  editing.form.set('description', `${visit.description}No sugar!`)
  expect([await editing.save(), Object.keys(editing.form.problems)]).toEqual([false, ['description']])
  expect((await stored(visit)).toJSON()).toMatchObject({ requiredUsers: 2, description: visit.description })
})

it('keeps what a colleague saves at the same moment', async () => {
  const visit = await plan()
  const editing = new VisitEditing(new Visit(visit))
  editing.form.set('description', 'Ring the bell')
  editing.chooseCarer(carers[0]!)
  office.network = async ({ method }, go) => {
    if (method === 'PUT') {
      office.network = (_request, goOn) => goOn()
      await save({ ...visit, requiredUsers: 2, notes: 'Be quick' })
    }
    return go()
  }
  expect(await editing.save()).toBe(true)
  expect((await stored(visit)).toJSON()).toMatchObject({
    description: 'Ring the bell',
    nurse_id: carers[0],
    plannedStartTime: at('10:00'),
    requiredUsers: 2,
    notes: 'Be quick',
  })
})

it('asks about a list that a colleague changes at the same moment', async () => {
  const visit = await plan({ services: [4] })
  const { form, save: saveMine } = new VisitEditing(new Visit(visit))
  form.set('services', [4, 6])
  office.network = async ({ method }, go) => {
    if (method === 'PUT') await save({ ...visit, services: [4, 11] })
    return go()
  }
  expect([await saveMine(), [...form.conflicts.keys()]]).toEqual([false, ['services']])
})

it('keeps the rest of an address when one line of it is changed', async () => {
  const place = {
    addressRoad: '4 Chapel Brae',
    addressPostOffice: 'Ballysampla',
    latitude: 53.2,
    longitude: -9,
  }
  const visit = await plan({ taskType: { visitPlannedLocation: place } })
  const editing = new VisitEditing(new Visit(visit))
  editing.form.set('taskType.visitPlannedLocation.addressRoad', '5 Chapel Brae')
  expect(await editing.save()).toBe(true)
  expect((await stored(visit)).get('taskType.visitPlannedLocation')).toMatchObject({
    ...place,
    addressRoad: '5 Chapel Brae',
  })
})

it('counts a chosen place as one change, and asks whose place counts when a colleague has chosen another one', async () => {
  const [mine, theirs] = (await loadShared('customVisitLocationCollection')).map((place) => place.toJSON())
  const visit = await plan()
  const { form, save: saveMine } = new VisitEditing(new Visit(visit))
  form.set('taskType.visitPlannedLocation', mine!)
  expect(form.changes).toEqual(['taskType.visitPlannedLocation'])
  await save({ ...visit, taskType: { ...visit.taskType, visitPlannedLocation: theirs! } })
  expect([await saveMine(), [...form.conflicts]]).toEqual([
    false,
    [['taskType.visitPlannedLocation', theirs]],
  ])
  form.takeTheirs('taskType.visitPlannedLocation')
  expect([await saveMine(), form.get('taskType.visitPlannedLocation')]).toEqual([true, theirs])
})

it("keeps a colleague's time and carer when only the instructions are changed", async () => {
  const visit = await plan()
  const editing = new VisitEditing(new Visit(visit))
  await save(moved(visit, '13:00').set('nurse_id', carers[0]!).toJSON())
  editing.form.set('description', 'Ring the bell')
  expect(await editing.save()).toBe(true)
  const now = await stored(visit)
  expect([now.getStartTime(), now.getCarerId(), now.getDescription()]).toEqual([
    at('13:00'),
    carers[0],
    'Ring the bell',
  ])
})

it('marks the flexible start as changed only when it is', async () => {
  const editing = new VisitEditing(new Visit(await plan()))
  editing.setTimes(withEnd(editing.times, '10:45'))
  expect(editing.hasOtherFlexibility).toBe(false)
  editing.setTimes(withFlexibleStart(editing.times, 45))
  expect(editing.hasOtherFlexibility).toBe(true)
})

it("doesn't save while the start can't be read, even if the flexible start changes", async () => {
  const editing = new VisitEditing(new Visit(await plan()))
  editing.form.unread.set(timeConflict, { text: '99', reason: 'No time', over: '10:00' })
  editing.setTimes(withFlexibleStart(editing.times, 45))
  expect(await editing.save()).toBe(false)
  editing.setTimes(withStart(editing.times, '11:00'))
  expect(await editing.save()).toBe(true)
})

it("doesn't save a visit that ends when it starts", async () => {
  const editing = new VisitEditing(new Visit(await plan()))
  editing.setTimes(withEnd(editing.times, '10:00'))
  expect([editing.times.duration, await editing.save()]).toEqual([0, false])
  expect(Object.keys(editing.form.problems)).toEqual([endPath])
  editing.setTimes(withEnd(editing.times, '10:45'))
  expect(await editing.save()).toBe(true)
})

it("doesn't end a series before the visit from which it is changed: the visits between would go unnoticed", async () => {
  const first = await plan({}, 'days: 1')
  const range = `${at('00:00', 4)}/${at('00:00', 5)}`
  const [later] = await colleague<VisitRecord[]>('GET', `api/v2/visits/client/${client}/${range}`)
  const editing = new VisitEditing(new Visit(later))
  editing.form.set(seriesEndPath, at('23:59', 2))
  expect([await editing.save(), Object.keys(editing.form.problems)]).toEqual([false, [seriesEndPath]])
  expect((await stored(first)).getRecurrence()?.seriesEndTime).toBeNull()
})

it.each(['mine', 'theirs'] as const)(
  'asks whose time counts when both have moved the visit: %s',
  async (choice) => {
    const visit = await plan()
    const editing = new VisitEditing(new Visit(visit))
    await save(moved(visit, '13:00').toJSON())
    editing.setTimes(withStart(editing.times, '15:00'))
    expect(await editing.save()).toBe(false)
    expect([...editing.form.conflicts.keys()]).toEqual(['recurrenceInfo.slotStartTime'])
    expect(editing.theirTimes?.slotStartTime).toBe(at('13:00'))
    if (choice === 'mine') editing.keepMyTimes()
    else editing.takeTheirTimes()
    expect(await editing.save()).toBe(true)
    const time = choice === 'mine' ? '15:00' : '13:00'
    const { slotStartTime, slotEndTime } = (await stored(visit)).getRecurrenceInfo()
    expect([slotStartTime, slotEndTime]).toEqual([at(time), at(time) + 60 * TIME_MINUTE])
  },
)

it("moves the carer's time together with the window, and keeps what was typed after a refusal", async () => {
  const visit = await plan({ nurse_id: carers[0] })
  const editing = new VisitEditing(new Visit(visit))
  editing.setTimes(withStart(editing.times, '14:00'))
  office.network = async ({ method }, go) =>
    method === 'PUT' ? Response.json({ errors: { 2006: '' } }, { status: 400 }) : go()
  await expect(editing.save()).rejects.toThrow('400')
  await expect(editing.cancelVisit('OTHER', '')).rejects.toThrow('400')
  office.network = (_request, go) => go()
  expect(await editing.save()).toBe(true)
  const now = await stored(visit)
  expect([now.getPlannedStartTime(), now.get('status')]).toEqual([at('14:00'), 'NOT_STARTED'])
})

it('asks before the cancellation of one visit drops a changed repetition', async () => {
  const visit = await plan({}, 'days: 1')
  const editing = new VisitEditing(new Visit(visit))
  editing.form.set('recurrenceInfo.recurrence.frequency', 'days: 2')
  const stopShowing = autorun(() => editing.form.hasChanges)
  const cancelling = editing.cancelVisit('OTHER', '')
  await vi.waitFor(() => leaveQuestion.answer!(false))
  expect([await cancelling, (await stored(visit)).get('status')]).toEqual([null, 'NOT_STARTED'])
  stopShowing()
})

it('saves a new carer for one occurrence only, even if a colleague has stored it meanwhile', async () => {
  await plan({}, 'days: 1')
  const range = `${at('00:00', 2)}/${at('00:00', 3)}`
  const read = async () => (await colleague('GET', `api/v2/visits/client/${client}/${range}`))[0]
  const occurrence = (await read()) as VisitRecord
  const editing = new VisitEditing(new Visit(occurrence))
  editing.chooseCarer(carers[0]!)
  await colleague('POST', 'api/v2/visits?updateRecurrence=ONLY_THIS', {
    ...occurrence,
    description: 'Ring the bell',
  })
  expect(await editing.save()).toBe(true)
  expect(regions.modals).toHaveLength(0)
  expect(await read()).toMatchObject({ nurse_id: carers[0], description: 'Ring the bell' })
})

it("saves another time for a visit's carer for that visit only: all following ones would stay as they are", async () => {
  const visit = await plan({ nurse_id: carers[0] }, 'days: 1')
  const editing = new VisitEditing(new Visit(visit))
  editing.setTimes(withPlannedStart(editing.times, '10:15'))
  expect(await editing.save()).toBe(true)
  expect((await stored(visit)).getPlannedStartTime()).toBe(at('10:15'))
})

it('takes over what a colleague changes in the series at the same moment, and asks about the time', async () => {
  const visit = await plan({}, 'days: 1')
  const editing = new VisitEditing(new Visit(visit))
  editing.chooseCarer(carers[0]!)
  office.network = async ({ method }, go) => {
    if (method !== 'PUT') return go()
    office.network = (_request, send) => send()
    const later = moved(visit, '13:00').set('description', 'Ring the bell')
    await colleague('PUT', `api/v2/visits/${visit.id}?updateRecurrence=ALL_RECURRING`, later.toJSON())
    return go()
  }
  expect(await editing.save()).toBe(false)
  expect(editing.theirTimes?.slotStartTime).toBe(at('13:00'))
  editing.takeTheirTimes()
  expect(await editing.save()).toBe(true)
  expect((await stored(visit)).toJSON()).toMatchObject({
    nurse_id: carers[0],
    plannedStartTime: at('13:00'),
    plannedEndTime: at('13:30'),
    description: 'Ring the bell',
  })
})

it('asks about the time of an occurrence whose series a colleague has moved, and says when the occurrence is gone', async () => {
  await plan({}, 'days: 1')
  const read = async (day: number) => {
    const range = `${at('00:00', day)}/${at('00:00', day + 1)}`
    return (await colleague<VisitRecord[]>('GET', `api/v2/visits/client/${client}/${range}`))[0]!
  }
  const occurrence = await read(2)
  const [editing, late] = [
    new VisitEditing(new Visit(occurrence)),
    new VisitEditing(new Visit(await read(3))),
  ]
  const time = { slotStartTime: at('13:00', 2), slotEndTime: at('14:00', 2) }
  const recurrenceInfo = { ...occurrence.recurrenceInfo, ...time }
  const all = 'updateRecurrence=ALL_RECURRING'
  await colleague('POST', `api/v2/visits?${all}`, { ...occurrence, recurrenceInfo })
  editing.setTimes(withStart(editing.times, '15:00'))
  editing.chooseCarer(carers[0]!)
  expect([await editing.save(), editing.theirTimes?.slotStartTime]).toEqual([false, at('13:00', 2)])
  editing.takeTheirTimes()
  expect(await editing.save()).toBe(true)
  expect(await read(2)).toMatchObject({ nurse_id: carers[0], plannedStartTime: at('13:00', 2) })

  await colleague('POST', `api/v2/visits/delete?${all}`, await read(3))
  late.form.set('description', 'Ring the bell')
  await expect(late.save()).rejects.toThrow('no longer planned')
  expect(late.form.changes).toEqual(['description'])
})

/** The dialog that has opened. */
const openQuestion = () =>
  vi.waitFor(() => {
    const view = regions.modals[0]?.view
    if (!isValidElement<DialogProps>(view)) throw new Error('No question is open')
    return view.props
  })

it.each<[string, keyof DialogProps, number | null]>([
  ['the coming midnight', 'onAction', 2],
  ['the one before', 'otherButtons', 1],
  ['neither', 'onClose', null],
])('asks which day is meant when 00:15 is typed for a start at 23:30: %s', async (_case, answer, day) => {
  const time = { slotStartTime: at('23:30'), slotEndTime: at('00:30', 2), duration: 30 }
  const visit = await plan({ recurrenceInfo: { ...time, recurrence: {} } })
  const editing = new VisitEditing(new Visit(visit))
  editing.typeTimes(withStart(editing.times, '00:30'))
  editing.typeTimes(withStart(editing.times, '00:15'))
  const saving = editing.save()
  const { onAction, otherButtons, onClose } = await openQuestion()
  if (answer === 'otherButtons' && isValidElement<{ onClick(): void }>(otherButtons))
    otherButtons.props.onClick()
  if (answer === 'onAction') onAction!()
  onClose()
  expect(await saving).toBe(day !== null)
  const start = day === null ? at('23:30') : at('00:15', day)
  expect((await stored(visit)).getRecurrenceInfo()).toMatchObject({
    slotStartTime: start,
    slotEndTime: start + 60 * TIME_MINUTE,
  })
})

it('puts an evening visit on the chosen day, even if it is planned at one in the morning', async () => {
  const editing = new VisitEditing(makeClientVisit(null, at('01:15')))
  editing.chooseClient(client)
  editing.typeTimes(withStart(editing.times, '21:00'))
  expect(await editing.save()).toBe(true)
  expect(editing.times.slotStartTime).toBe(at('21:00'))

  // The same for a visit on the day before.
  const late = new VisitEditing(makeClientVisit(null, at('01:15', 0)))
  late.chooseClient(client)
  late.chooseDay(at('01:15', -1))
  late.typeTimes(withStart(late.times, '21:00'))
  expect(await late.save()).toBe(true)
  expect(late.times.slotStartTime).toBe(at('21:00', -1))
})

it('asks before a typed end makes a visit last almost a day', async () => {
  const visit = await plan()
  const editing = new VisitEditing(new Visit(visit))
  editing.typeTimes(withEnd(editing.times, '09:45'))
  const saving = editing.save()
  ;(await openQuestion()).onClose()
  expect([await saving, (await stored(visit)).getRecurrenceInfo().duration]).toEqual([false, 30])
  const again = editing.save()
  const { onAction, onClose } = await openQuestion()
  await onAction!()
  onClose()
  expect([await again, (await stored(visit)).getRecurrenceInfo().duration]).toEqual([true, 1425])
})

it('asks nothing about a series once the user has left the page without saving', async () => {
  const editing = new VisitEditing(new Visit(await plan({}, 'days: 1')))
  editing.form.set('description', 'Ring the bell')
  office.network = ({ method }, go) => {
    if (method === 'PUT') hashHistory.run()
    return go()
  }
  expect(await editing.save()).toBe(false)
  expect(regions.modals).toHaveLength(0)
})

it('stays open when the question about the series is closed, even after a lost answer', async () => {
  const visit = await plan({}, 'days: 1')
  const editing = new VisitEditing(new Visit(visit))
  editing.form.set('description', 'Ring the bell')
  office.loseAnswers('PUT')
  await expect(editing.save()).rejects.toThrow('error 0')
  office.network = (_request, go) => go()
  const saving = editing.save()
  ;(await openQuestion()).onClose()
  expect(await saving).toBe(false)
  expect([editing.form.changes, editing.form.isSaving]).toEqual([['description'], false])
  expect((await stored(visit)).getDescription()).toBeNull()
})

it.each<[string, string | null, string]>([
  ['a visit', null, '10:00'],
  ['a series', 'days: 1', '10:00'],
  ['a visit that was changed since', null, '11:00'],
])('stores %s only once when the first answer was lost', async (_case, frequency, time) => {
  const editing = new VisitEditing(makeClientVisit(client, at('10:00')))
  editing.form.set('recurrenceInfo.recurrence.frequency', frequency)
  office.loseAnswers('POST')
  await expect(editing.save()).rejects.toThrow('error 0')
  office.network = (_request, go) => go()
  editing.setTimes(withStart(editing.times, time))
  expect(await editing.save()).toBe(true)
  const range = `${at('00:00')}/${at('00:00', 2)}`
  const visits = await colleague<VisitRecord[]>('GET', `api/v2/visits/client/${client}/${range}`)
  expect(visits.map(({ id, recurrenceInfo }) => [id, recurrenceInfo.slotStartTime])).toEqual([
    [editing.form.record.id, at(time)],
  ])
})

it("corrects a visit's time without a question after a lost answer, also on an organisation's own back end", async () => {
  office.becomeOwn()
  const visit = await plan()
  const editing = new VisitEditing(new Visit(visit))
  office.loseAnswers('PUT')
  editing.setTimes(withStart(editing.times, '11:00'))
  await expect(editing.save()).rejects.toThrow('error 0')
  office.network = (_request, go) => go()
  editing.setTimes(withStart(editing.times, '12:00'))
  expect([await editing.save(), editing.theirTimes]).toEqual([true, null])
  expect((await stored(visit)).getSlotStartTime()).toBe(at('12:00'))
})

it("gives a new visit the client's usual product, and changes nothing on a stored one", async () => {
  const record = await colleague('GET', `clients/${client}`)
  const information = { ...record.clientServiceInformation, defaultVisitTypeId: 1 }
  await colleague('PUT', `clients/${client}`, { ...record, clientServiceInformation: information })
  await vl.clientCollection!.fetch()
  const fresh = new VisitEditing(new Visit({ recurrenceInfo: new Visit().getRecurrenceInfo() }))
  fresh.chooseClient(client)
  expect(fresh.form.get('visitTypeId')).toBe(1)
  const old = new VisitEditing(new Visit(await plan()))
  expect([old.form.get('visitTypeId'), old.form.hasChanges]).toEqual([null, false])
})

/** Answers the question about a series with "all following". */
async function changeAll() {
  const view = await vi.waitFor(() => {
    const open = regions.modals.find(({ name }) => name === 'seriesQuestion')?.view
    if (!isValidElement<ClientScheduleModalProps>(open)) throw new Error('No question is open')
    return open
  })
  view.props.onChoose('allFollowing')
}

it.each([
  ['a new series', 'never arrived'],
  ['a new series', 'arrived without an answer'],
  ['a stored series', 'never arrived'],
  ['a stored series', 'arrived without an answer'],
])(
  "gives %s only the corrected time if the first save %s, and doesn't blame a colleague",
  async (kind, fault) => {
    const isNew = kind === 'a new series'
    const editing = new VisitEditing(
      isNew ? makeClientVisit(client, at('10:00')) : new Visit(await plan({}, 'days: 1')),
    )
    const save = async (time: string) => {
      editing.setTimes(withStart(editing.times, time))
      const saving = editing.save()
      // A save that ends before it asks tells more than a missing question.
      if (!isNew) await Promise.race([saving, changeAll()])
      return saving
    }
    if (isNew) editing.form.set('recurrenceInfo.recurrence.frequency', 'days: 1')
    office.network = async ({ method, path }, go) => {
      if (method === 'GET' || !(isNew || path.includes('updateRecurrence'))) return go()
      if (fault !== 'never arrived') await go()
      throw new TypeError('Failed to fetch')
    }
    await expect(save('12:00')).rejects.toThrow('error 0')
    office.network = (_request, go) => go()
    expect([await save('14:00'), editing.theirTimes]).toEqual([true, null])
    const range = `${at('00:00', 0)}/${at('00:00', 4)}`
    const visits = await colleague<VisitRecord[]>('GET', `api/v2/visits/client/${client}/${range}`)
    expect(visits.map((visit) => visit.recurrenceInfo.slotStartTime)).toEqual(
      [1, 2, 3].map((day) => at('14:00', day)),
    )
  },
)
