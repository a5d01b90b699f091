import { beforeEach, expect, test } from 'vitest'
import type { NotificationRecord } from '../../src/model/notification/NotificationRecord'
import type { ServiceValueRecord } from '../../src/model/service/ServiceRecord'
import type { VisitRecord } from '../../src/model/visit/VisitRecord'
import { at, elements, says, testOrganisation } from './organisation.fixture'

type Organisation = ReturnType<typeof testOrganisation>
let organisation: Organisation
const { note, number, image, status } = elements

beforeEach(() => {
  organisation = testOrganisation()
})

const value = (
  serviceElementId: number,
  recorded: string | number | null,
  timestamp = 1000,
): ServiceValueRecord => ({
  id: null,
  visitId: null,
  serviceElementId,
  value: recorded,
  timestamp,
})
const recorded = (visit: { serviceValues?: { serviceElementId: number | null; value: unknown }[] }) =>
  visit.serviceValues!.map((one) => [one.serviceElementId, one.value])
const revisions = async (id: number) =>
  (await organisation.as('manager').get(`api/v2/visits/${id}/logs`)).body.docs.map(
    (entry: { type: string }) => entry.type,
  )

test('a save sent three times stores each value once and is logged once', async () => {
  const { as, ids, plan } = organisation
  const heard: unknown[] = []
  const visit = await plan('2026-06-02 08:00', { carers: [ids.maeve] })
  organisation.backend.visits.onSaved(({ notify }) => heard.push(notify))
  const sent = {
    ...visit,
    status: 'OK',
    notes: 'Slept well',
    notify: true,
    actualStartTime: at('2026-06-02 08:02'),
    serviceValues: [value(note, 'Ate porridge'), value(number, 37.5)],
    features: [{ featureType: 'SLEEP_IN', checked: true, wakingHours: '1.5' }],
  }
  const answers = []
  for (let time = 0; time < 3; time++) answers.push((await as('maeve').put(`visits/${visit.id}`, sent)).body)

  expect(recorded(answers[2])).toEqual([
    [status, 'PROCESSING'],
    [note, 'Ate porridge'],
    [number, 37.5],
  ])
  expect(answers[2]).toEqual(answers[0])
  expect(answers[2].features).toEqual(sent.features)
  expect(answers[2].notify).toBe(false)
  expect(heard).toEqual([true])
  expect(await revisions(visit.id)).toEqual(['VISIT_END', 'VISIT_CREATE_AND_ASSIGN'])
})

test('a carer who made a re-planned visit offline becomes its carer and leaves the plan as it is', async () => {
  const { as, ids, plan } = organisation
  const old = await plan('2026-06-02 08:00', { carers: [ids.maeve], description: 'By the back door' })
  const { body: replanned } = await as('manager').put(`api/v2/visits/${old.id}`, {
    ...old,
    nurse_id: ids.declan,
    plannedStartTime: at('2026-06-02 10:00'),
    plannedEndTime: at('2026-06-02 10:30'),
    description: 'By the front door',
    services: [1, 2],
  })
  const sent = {
    ...old,
    status: 'OK',
    notes: 'All well',
    actualStartTime: 5,
    serviceValues: [value(note, 'Tea')],
    services: [1, 3],
  }
  const { status, body } = await as('declan').put(`visits/${old.id}`, sent)

  expect(status).toBe(200)
  expect(body).toMatchObject({ status: 'OK', notes: 'All well', actualStartTime: 5, services: [1, 2, 3] })
  // The carer whose copy it is, not the one signed in on the phone now.
  expect(body.nurse_id).toBe(ids.maeve)
  expect(await revisions(old.id)).toEqual([
    'VISIT_END',
    'VISIT_ASSIGN',
    'VISIT_ASSIGN',
    'VISIT_CREATE_AND_ASSIGN',
  ])
  for (const field of ['plannedStartTime', 'plannedEndTime', 'description', 'recurrenceInfo']) {
    expect(body[field]).toEqual(replanned[field])
  }
})

const oneDay = 24 * 3_600_000
const toTime = (time: number) => ({ plannedStartTime: time, plannedEndTime: time + 1_800_000 })
test.each([
  ['with its carer', toTime, '08:05'],
  ['without a carer', () => ({ nurse_id: null }), '08:05'],
  ['hours late', toTime, '21:00'],
])(
  'a visit made before the phone heard of its move to another day (%s) stays on the old day, and the office is told',
  async (_how, more, came) => {
    const { as, ids, plan } = organisation
    const heard: unknown[] = []
    organisation.backend.visits.onSaved(({ notify }) => heard.push(notify))
    const old = await plan('2026-06-02 08:00', { carers: [ids.maeve] })
    const { slotStartTime, slotEndTime, duration } = old.recurrenceInfo
    const times = { slotStartTime: slotStartTime! + oneDay, slotEndTime: slotEndTime! + oneDay }
    const slot = { ...times, duration: 45 }
    const moved = { ...old, recurrenceInfo: { ...old.recurrenceInfo, ...slot }, ...more(slot.slotStartTime) }
    expect((await as('manager').put(`api/v2/visits/${old.id}`, moved)).status).toBe(200)
    const started = { status: 'STARTED', actualStartTime: at(`2026-06-02 ${came}`) } as const
    const { body } = await as('maeve').put(`visits/${old.id}`, says(old, started))
    const { plannedStartTime } = old
    expect(body).toMatchObject({ ...started, plannedStartTime, recurrenceInfo: { slotStartTime, duration } })
    expect(heard.at(-1)).toBe(true)
  },
)

test.each([
  ['tomorrow', oneDay],
  ['the afternoon', oneDay / 4],
])(
  'a visit that the office has moved to %s stays when its carer cancels it at the old time, and the office is told',
  async (_when, later) => {
    const { as, ids, plan, backend } = organisation
    const heard: unknown[] = []
    backend.visits.onSaved(({ lateCancellation }) => heard.push(lateCancellation?.cancellationReason))
    const old = await plan('2026-06-02 08:00', { carers: [ids.maeve] })
    const { slotStartTime, slotEndTime } = old.recurrenceInfo
    const slot = { slotStartTime: slotStartTime! + later, slotEndTime: slotEndTime! + later }
    const next = toTime(slot.slotStartTime)
    const moved = { ...old, recurrenceInfo: { ...old.recurrenceInfo, ...slot }, ...next }
    expect((await as('manager').put(`api/v2/visits/${old.id}`, moved)).status).toBe(200)
    const cancellation = { cancellationReason: 'CLIENT_NOT_PRESENT' }
    const cancelled = { status: 'CANCELLED', notify: true, cancellation } as Partial<VisitRecord>
    const { changes, ...copy } = says(old, cancelled)
    const atTheDoor = changes.map((change) => ({ ...change, at: at('2026-06-02 08:05') }))
    const { body } = await as('maeve').put(`visits/${old.id}`, { ...copy, changes: atTheDoor })
    expect(body).toMatchObject({ status: 'NOT_STARTED', nurse_id: ids.maeve, ...next })
    expect(heard.at(-1)).toBe('CLIENT_NOT_PRESENT')
  },
)

test('a late save never overwrites what the carer who took over the visit has documented', async () => {
  const { as, ids, plan } = organisation
  const old = await plan('2026-06-02 08:00', { carers: [ids.maeve] })
  await as('declan').post('api/v2/visits/assignToSelf', { visitId: old.id, carerId: ids.maeve })
  const { body: taken } = await as('declan').get(`visits/${old.id}`)
  const done = {
    status: 'OK',
    notes: 'Dressing changed',
    actualStartTime: 7,
    serviceValues: [value(number, 130, 2000)],
  }
  await as('declan').put(`visits/${old.id}`, { ...taken, ...done })

  const late = {
    cancellation: { cancellationReason: 'CLIENT_NOT_PRESENT' },
    notes: 'Nobody opened',
    serviceValues: [value(note, 'Rang twice'), value(number, 120, 1500)],
  }
  const sent = { ...old, status: 'CANCELLED', actualStartTime: null, ...late }
  await as('maeve').put(`visits/${old.id}`, sent)
  const { body } = await as('maeve').put(`visits/${old.id}`, sent)

  expect(body).toMatchObject({ status: 'OK', actualStartTime: 7, notes: 'Dressing changed\nNobody opened' })
  expect(body.cancellation.cancellationReason).toBeNull()
  expect(recorded(body)).toContainEqual([number, 130])
  expect(recorded(body)).toContainEqual([note, 'Rang twice'])
})

test('the first carer can still end a visit that the office gave to a colleague while it was under way', async () => {
  const { as, ids, plan } = organisation
  const visit = await plan('2026-06-02 08:00', { carers: [ids.maeve] })
  const running = await as('maeve').put(`visits/${visit.id}`, {
    ...visit,
    status: 'STARTED',
    actualStartTime: 5,
  })
  await as('manager').put(`api/v2/visits/${visit.id}`, { ...running.body, nurse_id: ids.declan })
  const { body } = await as('maeve').put(`visits/${visit.id}`, {
    ...visit,
    status: 'OK',
    actualStartTime: 5,
    actualEndTime: 9,
  })
  expect(body).toMatchObject({ nurse_id: ids.declan, status: 'OK', actualEndTime: 9 })
})

test.each([
  { stored: 'STARTED', copy: 'NOT_STARTED' },
  { stored: 'OK', copy: 'NOT_STARTED' },
  { stored: 'OK', copy: 'STARTED' },
  { stored: 'OK', copy: 'OK' },
])('an old copy "$copy" empties no field of a "$stored" visit', async ({ stored, copy }) => {
  const { as, ids, plan } = organisation
  const visit = await plan('2026-06-02 08:00', { carers: [ids.maeve] })
  const documented = {
    status: stored,
    notes: 'Slept badly',
    actualStartTime: 5,
    userStartTime: 5,
    visitLocation: { ...visit.visitLocation, startLocationLat: 53 },
    serviceValues: [value(note, 'New', 2000), value(number, 0, 2000)],
  }
  await as('maeve').put(`visits/${visit.id}`, { ...visit, ...documented })
  const { body } = await as('maeve').put(`visits/${visit.id}`, {
    ...visit,
    status: copy,
    notes: null,
    actualHourNotes: 'Traffic',
    serviceValues: [value(note, 'Old', 1000), value(number, '', 3000)],
  })
  expect(body).toMatchObject({
    status: stored,
    notes: 'Slept badly',
    actualStartTime: 5,
    actualHourNotes: 'Traffic',
    visitLocation: { startLocationLat: 53 },
  })
  expect(recorded(body).slice(1)).toEqual([
    [note, 'New\nOld'],
    [number, 0],
  ])
})

test.each([
  ['STARTED', 'CANCELLED'],
  ['OK', 'RESTARTED'],
] as const)('an office save from when a visit was "%s" leaves it "%s"', async (former, status) => {
  const { as, ids, plan } = organisation
  const visit = await plan('2026-06-02 08:00', { carers: [ids.maeve] })
  const started = says(visit, { status: former, actualStartTime: 5 })
  const { body: read } = await as('maeve').put(`visits/${visit.id}`, started)
  await as('maeve').put(`visits/${visit.id}`, says(visit, { status }))
  const { body } = await as('manager').put(`api/v2/visits/${read.id}`, { ...read, description: 'Ring first' })
  expect(body).toMatchObject({ status, description: 'Ring first' })
})

test('an office save from before the start changes the plan and undoes no documentation', async () => {
  const { as, ids, plan } = organisation
  const read = await plan('2026-06-02 08:00', { carers: [ids.maeve] })
  const started = { status: 'STARTED', actualStartTime: 5, serviceValues: [value(note, 'Awake', 2000)] }
  await as('maeve').put(`visits/${read.id}`, { ...read, ...started })
  const { body } = await as('manager').put(`api/v2/visits/${read.id}`, { ...read, description: 'Ring first' })
  expect(body).toMatchObject({ status: 'STARTED', actualStartTime: 5, description: 'Ring first' })
  expect(recorded(body)).toContainEqual([note, 'Awake'])
  // Nor can a newer copy undo the start: the carer is there.
  const back = { ...body, status: 'NOT_STARTED' }
  expect((await as('manager').put(`api/v2/visits/${read.id}`, back)).body.status).toBe('STARTED')
})

test('a deleted visit that did take place comes back, beside the new visit of its day', async () => {
  const { as, ids, plan, backend } = organisation
  const visit = await plan('2026-06-02 08:00', { carers: [ids.maeve], frequency: 'days: 1' })
  const { recurrence } = visit.recurrenceInfo
  await as('manager').post('api/v2/visits/delete?updateRecurrence=ALL_RECURRING', visit)
  const sent = { ...visit, notes: 'Nobody there yet' }
  expect(await as('maeve').put(`visits/${visit.id}`, sent)).toEqual({ status: 200, body: {} })
  expect((await as('maeve').get(`visits/${visit.id}`)).status).toBe(404)
  // The series is planned again, and its first visit is given to another carer.
  backend.visits.changeSeries({ ...backend.visits.series.get(recurrence.id)!, seriesEndTime: null })
  const again = { ...visit, id: null, nurse_id: ids.declan }
  expect((await as('manager').post('api/v2/visits?updateRecurrence=ONLY_THIS', again)).status).toBe(200)

  const done = { ...visit, status: 'OK', actualStartTime: 5, serviceValues: [value(note, 'Tea')] }
  await as('maeve').put(`visits/${visit.id}`, done)
  const day = `${at('2026-06-02 00:00')}/${at('2026-06-03 00:00')}`
  const { body } = await as('manager').get(`visits/rangeAll/${day}`)
  expect(body).toMatchObject([
    { id: visit.id, status: 'OK', nurse_id: ids.maeve, actualStartTime: 5, notes: 'Nobody there yet' },
    { status: 'NOT_STARTED', nurse_id: ids.declan },
  ])
  expect(recorded(body[0])).toContainEqual([note, 'Tea'])
  expect((await as('maeve').put('visits/4711', { ...visit, notes: 'Done' })).body).toEqual({})
  expect(backend.visits.strays.all()).toMatchObject([{ visitId: 4711, sent: { notes: 'Done' } }])
})

test('a cancellation keeps its first canceller and time, and only a copy that knows of it can undo it', async () => {
  const { as, ids, plan, backend } = organisation
  const visit = await plan('2026-06-02 08:00', { carers: [ids.maeve] })
  const cancelled = {
    ...visit,
    status: 'CANCELLED',
    cancellation: { cancellationReason: 'OTHER', cancellationNotes: 'Snow' },
  }
  // Maeve's phone, on which Declan has signed in since.
  const { body: first } = await as('declan').put(`visits/${visit.id}`, cancelled)
  const { body: second } = await as('manager').put(`visits/${visit.id}`, cancelled)
  expect(first.cancellation.cancellationUserId).toEqual({
    id: ids.maeve,
    firstnames: 'maeve',
    lastname: 'Tester',
  })
  expect(second.cancellation).toEqual(first.cancellation)
  const { docs } = (await as('manager').get(`api/v2/visits/${visit.id}/logs`)).body
  expect(docs[0]).toMatchObject({ type: 'VISIT_CANCELLED', authorId: backend.people.user(ids.maeve)!.uuid })
  // The log still records who really sent it.
  expect(backend.visits.logs.all().at(-1)).toMatchObject({ id: docs[0].id, senderId: ids.declan })

  expect((await as('maeve').put(`visits/${visit.id}`, visit)).body.status).toBe('CANCELLED')
  const { body } = await as('maeve').put(`visits/${visit.id}`, says(first, { status: 'NOT_STARTED' }))
  expect(body.status).toBe('NOT_STARTED')
  expect(Object.values(body.cancellation)).toEqual([null, null, null, null])
})

test('a cancellation with a reason that only the phone knows arrives with its notes', async () => {
  const { as, ids, plan } = organisation
  const visit = await plan('2026-06-02 08:00', { carers: [ids.maeve] })
  const cancellation = { cancellationReason: 'ROAD_CLOSED', cancellationNotes: 'Snow' }
  const cancelled = { status: 'CANCELLED', cancellation } as unknown as Partial<VisitRecord>
  expect((await as('manager').put(`api/v2/visits/${visit.id}`, { ...visit, ...cancelled })).status).toBe(400)
  const { body } = await as('maeve').put(`visits/${visit.id}`, says(visit, cancelled))
  expect(body.cancellation).toMatchObject({ cancellationReason: 'OTHER', cancellationNotes: 'Snow' })
})

test('a visit cancelled offline counts as cancelled at that time, not when the phone is back online', async () => {
  const { as, backend, ids, plan } = organisation
  const visit = await plan('2026-06-02 08:00', { carers: [ids.maeve] })
  const send = async (copy: VisitRecord, more: Partial<VisitRecord>, time: number) => {
    const { changes, ...sent } = says(copy, more)
    const { body } = await as('maeve').put(`visits/${visit.id}`, {
      ...sent,
      changes: [{ ...changes[0], at: time }],
    })
    return body
  }
  const cancellation = { ...visit.cancellation, cancellationReason: 'CLIENT_NOT_PRESENT' as const }
  const atTheDoor = backend.now() - 5 * 3_600_000
  const cancelled = await send(visit, { status: 'CANCELLED', cancellation }, atTheDoor)
  expect(cancelled.cancellation.cancellationTimestamp).toBe(atTheDoor)
  await send(visit, { status: 'NOT_STARTED', cancellation: visit.cancellation }, atTheDoor)
  // The phone's clock is ahead.
  const again = await send(visit, { status: 'CANCELLED', cancellation }, backend.now() + 3_600_000)
  expect(again.cancellation.cancellationTimestamp).toBeLessThanOrEqual(backend.now())
})

test("a visit given to a colleague meanwhile isn't cancelled by its former carer, but the office reads the reason", async () => {
  const { as, ids, plan } = organisation
  const old = await plan('2026-06-02 08:00', { carers: [ids.maeve] })
  const give = async (nurse_id: number | null) => {
    const { body } = await as('manager').get(`visits/${old.id}`)
    expect((await as('manager').put(`api/v2/visits/${old.id}`, { ...body, nurse_id })).status).toBe(200)
  }
  const told = async () =>
    (await as('manager').get('api/v2/notifications')).body.notifications.map((one: NotificationRecord) => [
      one.relatesToNurse,
      one.relatesToVisit!.status,
      one.note,
      one.noteDesc,
    ])
  const cancellation = { cancellationReason: 'CLIENT_NOT_PRESENT', cancellationNotes: 'Rang twice' }
  const changes = { status: 'CANCELLED', notify: true, notes: 'Key was gone', cancellation }
  const cancelled = says(old, changes as Partial<VisitRecord>)
  await give(ids.declan)
  // The answer is lost, and Declan starts before the save comes again.
  await as('maeve').put(`visits/${old.id}`, cancelled)
  const { body: declans } = await as('declan').get(`visits/${old.id}`)
  expect(declans).toMatchObject({ status: 'NOT_STARTED', nurse_id: ids.declan })
  expect(declans.notes).toBe('Key was gone\nRang twice')
  await as('declan').put(`visits/${old.id}`, { ...declans, status: 'STARTED', actualStartTime: 5 })
  const { body } = await as('maeve').put(`visits/${old.id}`, cancelled)
  expect(body).toMatchObject({ status: 'STARTED', actualStartTime: 5, notes: declans.notes })
  expect(await told()).toEqual([[ids.maeve, 'NOT_STARTED', 'CLIENT_NOT_PRESENT', 'Rang twice']])
})

test.each<[string, (ids: Organisation['ids']) => object]>([
  ['nobody has', () => ({ nurse_id: null })],
  ['the same carer helps with', ({ maeve, declan }) => ({ nurse_id: declan, additionalUsers: [maeve] })],
])('a carer can still cancel a visit that %s by now', async (_case, carers) => {
  const { as, ids, plan } = organisation
  const old = await plan('2026-06-02 08:00', { carers: [ids.maeve] })
  await as('manager').put(`api/v2/visits/${old.id}`, { ...old, ...carers(ids) })
  const cancellation = { cancellationReason: 'OTHER' }
  const cancelled = { ...old, status: 'CANCELLED', actualStartTime: 5, cancellation }
  const { body } = await as('maeve').put(`visits/${old.id}`, cancelled)
  expect(body).toMatchObject({ status: 'CANCELLED', actualStartTime: null })
})

test('a visit given to a colleague while under way goes back to not started when its first carer cancels it', async () => {
  const { as, ids, plan } = organisation
  const visit = await plan('2026-06-02 08:00', { carers: [ids.maeve] })
  const started = { ...visit, status: 'STARTED', actualStartTime: 5 }
  const { body: running } = await as('maeve').put(`visits/${visit.id}`, started)
  await as('manager').put(`api/v2/visits/${visit.id}`, { ...running, nurse_id: ids.declan })
  const { body } = await as('maeve').put(`visits/${visit.id}`, { ...started, status: 'CANCELLED' })
  expect(body).toMatchObject({ nurse_id: ids.declan, status: 'NOT_STARTED', actualStartTime: null })
})

test("a cancellation that arrives again does not undo the office's un-cancelling", async () => {
  const { as, ids, plan } = organisation
  const visit = await plan('2026-06-02 08:00', { carers: [ids.maeve] })
  const cancelled = says(visit, { status: 'CANCELLED' })
  const { body } = await as('maeve').put(`visits/${visit.id}`, cancelled)
  await as('manager').put(`api/v2/visits/${visit.id}`, { ...body, status: 'NOT_STARTED' })
  expect((await as('maeve').put(`visits/${visit.id}`, cancelled)).body.status).toBe('NOT_STARTED')
})

const began = at('2026-06-02 08:05')
test('an additional carer reports separately from the visit, even after being taken off it', async () => {
  const { as, ids, plan } = organisation
  const visit = await plan('2026-06-02 08:00', { carers: [ids.maeve, ids.declan] })
  const [activity] = visit.additionalNurseActivities
  const path = `api/v1/additionalNurseActivity/${activity!.id}`
  const sent = { ...activity, status: 'STARTED', startTime: began }
  const { body } = await as('declan').put(path, sent)
  expect((await as('declan').put(path, sent)).body).toEqual(body)
  const { body: after } = await as('declan').get(`visits/${visit.id}`)
  expect(after).toMatchObject({
    status: 'NOT_STARTED',
    additionalNurseActivities: [{ status: 'STARTED', startTime: began }],
  })
  expect(after.revisionTimestamp).toBeGreaterThan(visit.revisionTimestamp!)

  const { body: alone } = await as('manager').put(`api/v2/visits/${visit.id}`, {
    ...after,
    additionalUsers: [],
  })
  expect((await as('declan').put(path, { ...sent, status: 'OK', endTime: began + 4 })).body).toEqual({})
  const { body: back } = await as('manager').put(`api/v2/visits/${visit.id}`, {
    ...alone,
    additionalUsers: visit.additionalUsers,
  })
  expect(back.additionalNurseActivities).toMatchObject([
    { id: activity!.id, status: 'OK', endTime: began + 4 },
  ])
})

test('a late report of an additional carer keeps the minutes that the office bills', async () => {
  const { as, ids, plan } = organisation
  const visit = await plan('2026-06-02 08:00', { carers: [ids.maeve, ids.declan] })
  const [activity] = visit.additionalNurseActivities
  const billed = { ...visit, additionalNurseActivities: [{ ...activity, billedTime: 25 }] }
  await as('manager').put(`api/v2/visits/${visit.id}`, billed)
  const late = { ...activity, status: 'OK', startTime: began, endTime: began + 5 }
  expect((await as('declan').put(`api/v1/additionalNurseActivity/${activity!.id}`, late)).body).toMatchObject(
    {
      status: 'OK',
      billedTime: 25,
    },
  )
})

test('photos survive later saves, and the same picture is stored once', async () => {
  const { as, ids, plan, backend } = organisation
  const visit = await plan('2026-06-02 08:00', { carers: [ids.maeve] })
  const send = async (bytes: string) => {
    const form = new FormData()
    form.set('file-data', new File([bytes], 'photo.jpg', { type: 'image/jpeg' }))
    const request = new Request('http://phone', { method: 'POST', body: form })
    const answer = await backend.app.inject({
      method: 'POST',
      url: `/servicevalues/${visit.id}/${image}/image`,
      headers: { as: String(ids.maeve), 'content-type': request.headers.get('content-type')! },
      payload: Buffer.from(await request.arrayBuffer()),
    })
    return { status: answer.statusCode, body: answer.json() }
  }
  const first = await send('GIF8 wound')
  expect(first.body).toMatchObject({
    visitId: visit.id,
    serviceElementId: image,
    value: expect.stringMatching(/^\d+$/),
  })
  expect(await send('GIF8 wound')).toEqual(first)
  const second = await send('GIF8 other wound')
  expect((await send('<svg>')).body).toEqual({
    errors: { 3006: { params: { mimeType: 'image/jpeg' } } },
  })

  const photographs = [first.body, { ...second.body, id: null }]
  await as('maeve').put(`visits/${visit.id}`, { ...visit, status: 'STARTED', serviceValues: photographs })
  const { body } = await as('maeve').put(`visits/${visit.id}`, { ...visit, status: 'OK', serviceValues: [] })
  expect(recorded(body)).toEqual([
    [status, 'PROCESSING'],
    [image, first.body.value],
    [image, second.body.value],
  ])
})

test('only the back end sets the status of reports', async () => {
  const { as, ids, plan, backend } = organisation
  const visit = await plan('2026-06-02 08:00', { carers: [ids.maeve] })
  expect(recorded(visit)).toEqual([[status, '']])
  const { body } = await as('maeve').put(`visits/${visit.id}`, {
    ...visit,
    status: 'OK',
    serviceValues: [value(status, 'OK')],
  })
  expect(recorded(body)).toEqual([[status, 'PROCESSING']])
  backend.minute()
  const { body: sent } = await as('maeve').put(`visits/${visit.id}`, {
    ...visit,
    status: 'OK',
    serviceValues: [value(status, 'Sent', at('2026-12-01 08:00'))],
  })
  expect(recorded(sent)).toEqual([[status, 'OK']])
  expect(sent.revisionTimestamp).toBeGreaterThan(body.revisionTimestamp)
})

test('people can change visits only as their role allows', async () => {
  const { as, ids, plan } = organisation
  const visit = await plan('2026-06-02 08:00', { carers: [ids.maeve] })
  expect((await as('contact').put(`visits/${visit.id}`, visit)).status).toBe(403)
  expect((await as('maeve').put(`api/v2/visits/${visit.id}`, visit)).status).toBe(403)
  expect((await as('contact').get(`visits/${visit.id}`)).status).toBe(200)
  expect((await as('stranger').get(`visits/${visit.id}`)).status).toBe(403)
})

test('if two carers mark the same dose, both marks stay, each under its own carer', async () => {
  const { as, ids, plan } = organisation
  const { medicines } = elements
  const mark = (medicineId: number, clock: string, more = {}) => ({
    medicineId,
    name: 'Warfarin',
    type: 'MORNING',
    administered: true,
    timestamp: new Date(at(`2026-06-02 ${clock}`)).toISOString(),
    ...more,
  })
  const given = async (id: number) => {
    const { body } = await as('manager').get(`visits/${id}`)
    const list = recorded(body).find(([element]) => element === medicines)![1]
    return (JSON.parse(list as string) as (ReturnType<typeof mark> & { nurseId: number })[]).map(
      ({ medicineId, timestamp, nurseId }) =>
        `${medicineId} ${nurseId === ids.maeve ? 'maeve' : 'declan'} ${timestamp.slice(11, 16)}`,
    )
  }
  const old = await plan('2026-06-02 08:00', { carers: [ids.maeve] })
  const save = (copy: VisitRecord, ...marks: object[]) =>
    // It doesn't matter who is signed in.
    as('declan').put(
      `visits/${old.id}`,
      says(copy, { status: 'STARTED', serviceValues: [value(medicines, JSON.stringify(marks))] }),
    )
  await as('declan').post('api/v2/visits/assignToSelf', { visitId: old.id, carerId: ids.maeve })
  const { body: taken } = await as('declan').get(`visits/${old.id}`)
  await save(taken, mark(1, '08:10'), mark(2, '08:10'))
  await save(old, mark(1, '08:00'))
  expect(await given(old.id)).toEqual(['1 maeve 07:00', '1 declan 07:10', '2 declan 07:10'])
  const month = 'timestampStart=2026-05-31T23:00:00.000Z&timestampStop=2026-06-30T22:59:59.999Z'
  const { body: record } = await as('manager').get(`api/v1/clients/${ids.client}/emars?${month}`)
  expect(record.medicines[0].givens[1].morning).toMatchObject({
    errors: ['MEDICINE_GIVEN_TOO_MANY_TIMES'],
    details: [{ nurseId: ids.maeve }, { nurseId: ids.declan }],
  })
  // Neither knows of the other's marks, but each can remove and correct their own.
  await save(taken, mark(1, '08:15'))
  expect(await given(old.id)).toEqual(['1 maeve 07:00', '1 declan 07:15'])
  await save(old)
  const { body } = await save(taken, mark(1, '08:15', { nurseId: ids.declan }))
  expect(await given(old.id)).toEqual(['1 declan 07:15'])
  // A copy that still has a removed mark doesn't bring it back under another carer's name.
  await save(taken, mark(1, '08:00', { nurseId: ids.maeve }), mark(1, '08:15'))
  expect(await given(old.id)).toEqual(['1 declan 07:15'])
  // Nor does it undo a mark that its carer has corrected since.
  await save(old, mark(2, '08:00'))
  await save(old, mark(2, '08:20'))
  await save(taken, mark(1, '08:15'), mark(2, '08:00', { nurseId: ids.maeve }))
  expect(await given(old.id)).toEqual(['1 declan 07:15', '2 maeve 07:20'])
  // A copy that doesn't name its changes removes no marks.
  const serviceValues = [value(medicines, JSON.stringify([mark(2, '08:00')]))]
  await as('maeve').put(`visits/${old.id}`, { ...old, serviceValues })
  expect(await given(old.id)).toEqual(['1 declan 07:15', '2 maeve 07:20'])
  expect(body.nurse_id).toBe(ids.declan)
})

test("notes that two carers write without seeing each other's survive their later changes", async () => {
  const { as, ids, plan } = organisation
  const old = await plan('2026-06-02 08:00', { carers: [ids.maeve] })
  await as('declan').post('api/v2/visits/assignToSelf', { visitId: old.id, carerId: ids.maeve })
  const { body: taken } = await as('declan').get(`visits/${old.id}`)
  const write = async (copy: VisitRecord, notes: string) =>
    (await as('declan').put(`visits/${old.id}`, says(copy, { status: 'STARTED', notes }))).body.notes
  await write(taken, 'Dressing changed')
  expect(await write(old, 'Ate little')).toBe('Dressing changed\nAte little')
  expect(await write(taken, 'Dressing changed twice')).toBe('Dressing changed twice\nAte little')
  expect(await write(old, 'Ate')).toBe('Dressing changed twice\nAte')
})

test.each([
  ['of the main carer', 'maeve', 'NOT_STARTED'],
  ['from before the start', 'maeve', 'STARTED'],
  ['of another carer', 'declan', 'STARTED'],
] as const)(
  'a visit started, cancelled and un-cancelled offline has the right status: copy %s',
  async (from, owner, expected) => {
    const { as, ids, plan } = organisation
    const visit = await plan('2026-06-02 08:00', { carers: [ids.maeve] })
    const before = { ...visit, nurse_id: ids[owner] }
    const started = { status: 'STARTED', actualStartTime: 5 } as const
    await as('maeve').put(`visits/${visit.id}`, says(visit, started))
    const copy = from === 'of the main carer' ? visit : before
    const uncancelled = says(copy, { status: 'NOT_STARTED', notify: true })
    expect((await as('maeve').put(`visits/${visit.id}`, uncancelled)).body).toMatchObject({
      status: expected,
      actualStartTime: 5,
    })
  },
)

test('what a carer adds after the office has ended the visit is kept', async () => {
  const { as, ids, plan } = organisation
  const visit = await plan('2026-06-02 08:00', { carers: [ids.maeve] })
  const running = { ...visit, status: 'STARTED', actualStartTime: 5, notes: 'Slept well' }
  const { body } = await as('maeve').put(`visits/${visit.id}`, running)
  await as('manager').put(`api/v2/visits/${visit.id}`, { ...body, status: 'OK', actualEndTime: 90 })
  const write = async (more: object) => {
    const { notes, actualHourNotes, status } = (
      await as('maeve').put(`visits/${visit.id}`, { ...running, ...more })
    ).body
    return { notes, actualHourNotes, status }
  }
  const later = { notes: 'Slept well, ate little', actualHourNotes: 'Traffic' }
  expect(await write(later)).toEqual({ ...later, status: 'OK' })
  // An older copy that arrives late.
  expect(await write({ notes: 'Slept' })).toEqual({ ...later, status: 'OK' })
  expect((await write({ notes: 'Fell at noon' })).notes).toBe('Slept well, ate little\nFell at noon')
})

test("the office's corrections stay when the carer goes on writing", async () => {
  const { as, ids, plan } = organisation
  const visit = await plan('2026-06-02 08:00', { carers: [ids.maeve, ids.declan] })
  const [part] = visit.additionalNurseActivities
  const write = async (changes: Partial<VisitRecord>) =>
    (await as('maeve').put(`visits/${visit.id}`, says(visit, changes))).body
  const times = { actualStartTime: 5, actualEndTime: 90 }
  await write({ ...times, status: 'OK', notes: 'Slept', serviceValues: [value(number, 310)] })
  const ended = { ...part, status: 'OK', startTime: 5, endTime: 90 }
  const path = `api/v1/additionalNurseActivity/${part!.id}`
  await as('declan').put(path, ended)
  const { body: read } = await as('manager').get(`visits/${visit.id}`)
  await as('manager').put(`api/v2/visits/${visit.id}`, {
    ...read,
    actualEndTime: 60,
    serviceValues: [value(number, 31)],
    additionalNurseActivities: [{ ...ended, endTime: 60 }],
  })

  const body = await write({ notes: 'Slept well' })
  expect(body).toMatchObject({ actualStartTime: 5, actualEndTime: 60, notes: 'Slept well' })
  expect(recorded(body)).toContainEqual([number, 31])
  // The carer has measured again.
  expect(recorded(await write({ serviceValues: [value(number, 310, 2000)] }))).toContainEqual([number, 310])
  expect((await as('declan').put(path, { ...ended, status: 'RESTARTED' })).body.endTime).toBe(60)
  expect((await write({ actualEndTime: 80 })).actualEndTime).toBe(80)
})

test.each([
  ['', 'Daughter comes at five', 'Slept', 'Daughter comes at five\nSlept'],
  ['Slept', 'Slept\nDaughter called', 'Slept badly, fell', 'Slept badly, fell\nDaughter called'],
  ['Slept wel', 'Slept well', 'Slept wel, fell', 'Slept well, fell'],
  ['Gave 5 mg', 'Gave 10 mg', 'Gave five', 'Gave 10 mg\nGave five'],
  ['Slept. Fell', 'Slept', 'Slept. Fell. Ate', 'Slept. Ate'],
  ['Of another client', '', 'Of another client\nAte', 'Ate'],
  ['4', '5', 'Pressure 140/80', '5\nPressure 140/80'],
])('notes "%s", then "%s" by the office, "%s" by the carer', async (first, office, next, expected) => {
  const { as, ids, plan } = organisation
  const visit = await plan('2026-06-02 08:00', { carers: [ids.maeve] })
  const write = async (notes: string, copy: VisitRecord = visit) => {
    const sent = says(copy, {
      status: 'STARTED',
      actualStartTime: 5,
      notes,
      serviceValues: [value(note, notes)],
    })
    return (await as('maeve').put(`visits/${visit.id}`, sent)).body
  }
  const { serviceValues, ...read } = await write(first)
  const changed = serviceValues.map((one: { serviceElementId: number }) =>
    one.serviceElementId === note ? { ...one, value: office } : one,
  )
  await as('manager').put(`api/v2/visits/${visit.id}`, { ...read, notes: office, serviceValues: changed })
  const body = await write(next)
  expect(body.notes).toBe(expected)
  expect(recorded(body)).toContainEqual([note, expected])
  // Maeve continues from the joined text.
  expect((await write(`${expected}.`, body)).notes).toBe(`${expected}.`)
})

test('notes that the office adds between those of the carer all stay', async () => {
  const { as, ids, plan } = organisation
  const visit = await plan('2026-06-02 08:00', { carers: [ids.maeve] })
  const write = async (notes: string) =>
    (await as('maeve').put(`visits/${visit.id}`, says(visit, { status: 'STARTED', notes }))).body
  const add = async (text: string) => {
    const { body } = await as('manager').get(`visits/${visit.id}`)
    const notes = [body.notes, text].filter(Boolean).join('\n')
    await as('manager').put(`api/v2/visits/${visit.id}`, { ...body, notes })
  }
  await add('Daughter called')
  await add('She comes at five')
  expect((await write('Slept')).notes).toBe('Daughter called\nShe comes at five\nSlept')
  await add('She has a key')
  expect((await write('Fell')).notes).toBe('Daughter called\nShe comes at five\nFell\nShe has a key')
})

test('an older copy from the office keeps the end times that both carers have corrected', async () => {
  const { as, ids, plan } = organisation
  const visit = await plan('2026-06-02 08:00', { carers: [ids.maeve, ids.declan] })
  const [part] = visit.additionalNurseActivities
  const help = (endTime: number) =>
    as('declan').put(`api/v1/additionalNurseActivity/${part!.id}`, {
      ...part,
      status: 'OK',
      startTime: 5,
      endTime,
    })
  const end = (actualEndTime: number) =>
    as('maeve').put(`visits/${visit.id}`, says(visit, { status: 'OK', actualStartTime: 5, actualEndTime }))
  await help(90)
  await end(90)
  const { body: read } = await as('manager').get(`visits/${visit.id}`)
  await help(60)
  await end(60)
  const sent = { ...read, description: 'Ring first' }
  const { body } = await as('manager').put(`api/v2/visits/${visit.id}`, sent)
  expect(body).toMatchObject({
    description: 'Ring first',
    actualEndTime: 60,
    additionalNurseActivities: [{ endTime: 60 }],
  })
})

test('a carer who has used the same words as a colleague changes only their own', async () => {
  const { as, ids, plan } = organisation
  const visit = await plan('2026-06-02 08:00', { carers: [ids.maeve] })
  await as('manager').put('api/v2/visits/allocate', { ...visit, nurse_id: ids.declan })
  const copies = { maeve: visit, declan: { ...visit, nurse_id: ids.declan } }
  const write = async (who: 'maeve' | 'declan', notes: string) =>
    (await as(who).put(`visits/${visit.id}`, says(copies[who], { status: 'OK', notes }))).body.notes
  await write('declan', 'Fell')
  await write('maeve', 'Fell in the kitchen')
  expect(await write('maeve', 'Slipped in the kitchen')).toBe('Fell\nSlipped in the kitchen')
})

test("a colleague's older copy does not bring back a line that its carer has corrected", async () => {
  const { as, ids, plan } = organisation
  const visit = await plan('2026-06-02 08:00', { carers: [ids.maeve, ids.declan] })
  await as('maeve').put(`visits/${visit.id}`, says(visit, { status: 'STARTED', notes: 'Gave 10 mg' }))
  const { body: read } = await as('declan').get(`visits/${visit.id}`)
  await as('maeve').put(`visits/${visit.id}`, says(visit, { notes: 'Gave 5 mg' }))
  const sent = says({ ...read, nurse_id: ids.declan }, { notes: 'Gave 10 mg\nAte' })
  expect((await as('declan').put(`visits/${visit.id}`, sent)).body.notes).toBe('Gave 5 mg\nAte')
})

test('a deleted visit comes back when a carer who was last planned as an additional one reports it', async () => {
  const { as, ids, plan } = organisation
  const visit = await plan('2026-06-02 08:00', { carers: [ids.declan, ids.maeve] })
  await as('manager').post('api/v2/visits/delete', visit)
  const copy = { ...visit, nurse_id: ids.maeve, additionalUsers: [] }
  await as('maeve').put(`visits/${visit.id}`, says(copy, { status: 'OK', actualStartTime: 5 }))
  const { status, body } = await as('manager').get(`visits/${visit.id}`)
  expect([status, body.status, body.nurse_id]).toEqual([200, 'OK', ids.maeve])
})

test('the clock of a visit goes on when its notes are saved, and stops when it is paused', async () => {
  const { as, ids, plan } = organisation
  const visit = await plan('2026-06-02 08:00', { carers: [ids.maeve] })
  const send = async (changes: Partial<VisitRecord>) =>
    (await as('maeve').put(`visits/${visit.id}`, says(visit, changes))).body
  const running = { status: 'STARTED', actualStartTime: began, duration: 60_000, resumedAt: began } as const
  await send(running)
  expect(await send({ notes: 'Slept' })).toMatchObject(running)
  expect(await send({ duration: 600_000, resumedAt: undefined })).not.toHaveProperty('resumedAt')
})

test('a deleted visit comes back when its additional carer reports having been there', async () => {
  const { as, ids, plan } = organisation
  const visit = await plan('2026-06-02 08:00', { carers: [ids.maeve, ids.declan] })
  const [part] = visit.additionalNurseActivities
  await as('manager').post('api/v2/visits/delete', visit)
  const sent = { ...part, status: 'OK', startTime: began, endTime: began + 5 }
  await as('declan').put(`api/v1/additionalNurseActivity/${part!.id}`, sent)
  const { body } = await as('manager').get(`visits/${visit.id}`)
  expect(body.additionalNurseActivities).toMatchObject([{ status: 'OK', endTime: began + 5 }])
})

test("after an older data file has been restored, a phone's next save brings back what it had reported before", async () => {
  const { as, ids, plan, backend } = organisation
  const visit = await plan('2026-06-02 08:00', { carers: [ids.maeve] })
  const older = backend.visits.table.get(visit.id)!
  const said = { status: 'STARTED', actualStartTime: 5, notes: 'Slept', serviceValues: [value(number, 37.5)] }
  const { body } = await as('maeve').put(`visits/${visit.id}`, says(visit, said as Partial<VisitRecord>))
  backend.visits.table.update(older)

  const { revisionTimestamp } = body
  const ended = says(visit, { status: 'OK', actualEndTime: 9, revisionTimestamp })
  for (const notes of ['Slept', 'Slept\nDaughter called']) {
    const { body: again } = await as('maeve').put(`visits/${visit.id}`, ended)
    expect(again).toMatchObject({ status: 'OK', actualStartTime: 5, actualEndTime: 9, notes })
    expect(recorded(again)).toContainEqual([number, 37.5])
    // The second time, the save is no longer new.
    await as('manager').put(`api/v2/visits/${visit.id}`, { ...again, notes: 'Slept\nDaughter called' })
  }
})
