import { beforeEach, expect, test } from 'vitest'
import { TIME_DAY } from '../../src/common/constants'
import type { NotificationRecord } from '../../src/model/notification/NotificationRecord'
import type { VisitRecord } from '../../src/model/visit/VisitRecord'
import { at, elements, says, testOrganisation } from './organisation.fixture'

type Organisation = ReturnType<typeof testOrganisation>
type Planned = Awaited<ReturnType<Organisation['plan']>>
type Name = 'maeve' | 'declan'

let organisation: Organisation
beforeEach(() => {
  organisation = testOrganisation()
})

const time = (clock: string) => at(`2026-06-02 ${clock}`)

/** Maeve's visit, with Declan helping. */
const planBoth = (start = '08:00') => {
  const { ids, plan } = organisation
  return plan(`2026-06-02 ${start}`, { carers: [ids.maeve, ids.declan], requiredUsers: 2 })
}
const seen = async ({ id }: Planned): Promise<Planned> =>
  (await organisation.as('manager').get(`visits/${id}`)).body
/** The office changes the carers of the visit in its current state. */
async function give(visit: Planned, ...carers: Name[]) {
  const { as, ids } = organisation
  const [nurse_id = null, ...additionalUsers] = carers.map((name) => ids[name])
  const sent = { ...(await seen(visit)), nurse_id, additionalUsers }
  expect((await as('manager').put(`api/v2/visits/${visit.id}`, sent)).status).toBe(200)
}
async function moveToTomorrow(visit: Planned) {
  const { plannedStartTime, plannedEndTime, recurrenceInfo } = visit
  const later = (time: number | null | undefined) => time! + TIME_DAY
  const slotStartTime = later(recurrenceInfo.slotStartTime)
  const slotEndTime = later(recurrenceInfo.slotEndTime)
  const moved = {
    ...visit,
    plannedStartTime: later(plannedStartTime),
    plannedEndTime: later(plannedEndTime),
    recurrenceInfo: { ...recurrenceInfo, slotStartTime, slotEndTime },
  }
  expect((await organisation.as('manager').put(`api/v2/visits/${visit.id}`, moved)).status).toBe(200)
}
const release = ({ id }: Planned) => organisation.as('manager').put(`api/v2/visits/release/${id}`)

/** Sends this copy of the visit from the phone, on which Declan is signed in by now. */
function report(visit: Planned, start: string, end?: string, more: Partial<VisitRecord> = {}) {
  const times = { actualStartTime: time(start), actualEndTime: end ? time(end) : null }
  return organisation
    .as('declan')
    .put(`visits/${visit.id}`, says(visit, { ...more, ...times, status: end ? 'OK' : 'STARTED' }))
}
/** The same for the additional carer's part. */
function help({ additionalNurseActivities: [part] }: Planned, start: string, end?: string) {
  const times = { startTime: time(start), endTime: end ? time(end) : null }
  const sent = { ...part, ...times, status: end ? 'OK' : 'STARTED' }
  return organisation.as('declan').put(`api/v1/additionalNurseActivity/${part!.id}`, sent)
}

const helped = (visit: Planned) => help(visit, '08:05', '08:25')
const made = (visit: Planned) => report(visit, '08:02', '08:30')
const takenOff = (visit: Planned) => give(visit, 'maeve')

/** "maeve 08:02-08:30, declan 08:05-": the carers of the visit, and when they were there. */
async function whoWasThere(visit: Planned) {
  const { ids } = organisation
  const record: VisitRecord = await seen(visit)
  const clock = (moment: number | null) =>
    moment ? new Date(moment + 3_600_000).toISOString().slice(11, 16) : ''
  const told = (id: number | null, status: string, start: number | null, end: number | null) => {
    const name = Object.entries(ids).find(([, one]) => one === id)?.[0] ?? 'nobody'
    return status === 'NOT_STARTED' ? name : `${name} ${clock(start)}-${clock(end)}`
  }
  const parts = record.additionalNurseActivities
  expect(record.additionalUsers).toEqual(parts.map(({ nurseId }) => nurseId))
  return [
    told(record.nurse_id, record.status, record.actualStartTime, record.actualEndTime),
    ...parts.map((part) => told(part.nurseId, part.status, part.startTime, part.endTime)),
  ].join(', ')
}

test.each<[string, (visit: Planned) => Promise<unknown>, string]>([
  ['given to somebody else', (visit) => give(visit, 'declan'), 'maeve 08:02-'],
  ['released', release, 'maeve 08:02-'],
  [
    'given to a colleague whom its carer helps',
    (visit) => give(visit, 'declan', 'maeve'),
    'maeve 08:02-, declan',
  ],
])('a visit started offline and %s meanwhile keeps its carer', async (_case, change, expected) => {
  const visit = await organisation.plan('2026-06-02 08:00', { carers: [organisation.ids.maeve] })
  await change(visit)
  await report(visit, '08:02')
  expect(await whoWasThere(visit)).toBe(expected)
  await report(visit, '08:02', '08:30')
  expect(await whoWasThere(visit)).toBe(expected.replace('08:02-', '08:02-08:30'))
})

test('a visit that a colleague has already started keeps that carer, and the hours of the other are kept aside', async () => {
  const { as, backend, ids, plan } = organisation
  const visit = await plan('2026-06-02 08:00', { carers: [ids.maeve] })
  await give(visit, 'declan')
  await report(await seen(visit), '09:00')
  await report(visit, '08:02', '08:30', { notes: 'Slept well' })
  expect(await whoWasThere(visit)).toBe('declan 09:00-')
  expect((await as('manager').get(`visits/${visit.id}`)).body.notes).toBe('Slept well')
  const times = { actualStartTime: time('08:02'), actualEndTime: time('08:30') }
  expect(backend.visits.strays.all()).toMatchObject([{ visitId: visit.id, sent: times }])
  // The office is told and can correct it.
  const { notifications } = (await as('manager').get('api/v2/notifications')).body
  const hours = JSON.stringify({ startTime: time('08:02'), endTime: time('08:30') })
  expect(notifications).toMatchObject([
    { type: 'VISIT_NOTE', relatesToNurse: ids.maeve, note: 'HOURS_NOT_COUNTED', noteDesc: hours },
  ])
})

test('a carer who cancels a started visit and then continues it keeps the start', async () => {
  const { as, ids, plan } = organisation
  const visit = await plan('2026-06-02 08:00', { carers: [ids.maeve] })
  await give(visit, 'declan', 'maeve')
  const send = (changes: Partial<VisitRecord>) =>
    as('maeve').put(`visits/${visit.id}`, says(visit, { ...changes, actualStartTime: time('08:02') }))
  await send({ status: 'CANCELLED' })
  await send({ status: 'STARTED' })
  expect(await whoWasThere(visit)).toBe('maeve 08:02-, declan')
})

test('a report from the office on a visit without a carer makes nobody its carer', async () => {
  const visit = await organisation.plan('2026-06-02 08:00')
  await organisation.as('manager').put(`visits/${visit.id}`, { ...visit, status: 'OK' })
  expect((await seen(visit)).nurse_id).toBeNull()
})

test('a visit that the office has marked as done for a colleague takes no times from its former carer', async () => {
  const { as, ids, plan } = organisation
  const visit = await plan('2026-06-02 08:00', { carers: [ids.maeve] })
  await give(visit, 'declan')
  await as('manager').put(`api/v2/visits/${visit.id}`, { ...(await seen(visit)), status: 'OK' })
  await report(visit, '08:02')
  expect(await whoWasThere(visit)).toBe('declan -')
})

test.each<[string, (visit: Planned) => Promise<unknown>, string]>([
  ['taken off', (visit) => give(visit, 'maeve'), 'maeve, declan 08:05-08:25'],
  ['taken off with everybody', release, 'declan 08:05-08:25'],
  ['made the main one', (visit) => give(visit, 'declan'), 'declan 08:05-08:25'],
])('an additional carer who was %s meanwhile keeps the hours', async (_case, change, expected) => {
  const visit = await planBoth()
  await change(visit)
  await help(visit, '08:05')
  expect(await whoWasThere(visit)).toBe(expected.replace('08:25', ''))
  await help(visit, '08:05', '08:25')
  await help(visit, '08:05', '08:25')
  expect(await whoWasThere(visit)).toBe(expected)
})

test("an additional carer who has started as the main one keeps the hours when the former main carer's copy arrives", async () => {
  const visit = await organisation.plan('2026-06-02 08:00', { carers: [organisation.ids.maeve] })
  await give(visit, 'maeve', 'declan')
  const both = await seen(visit)
  await give(visit, 'declan')
  await help(both, '08:05')
  await report(visit, '08:02', '08:30')
  expect(await whoWasThere(visit)).toBe('declan 08:05-')
})

test('an additional carer keeps the hours when the main carer is taken off or the visit is taken over', async () => {
  const { as, ids } = organisation
  const [taken, overtaken] = [await planBoth(), await planBoth('10:00')]
  for (const visit of [taken, overtaken]) await help(visit, '08:05')
  await give(taken, 'declan')
  await as('declan').post('api/v2/visits/assignToSelf', { visitId: overtaken.id, carerId: ids.maeve })
  for (const visit of [taken, overtaken]) {
    expect(await whoWasThere(visit)).toBe('declan 08:05-')
    await help(visit, '08:05', '08:25')
    expect(await whoWasThere(visit)).toBe('declan 08:05-08:25')
  }
})

test('two carers who made a released visit are both its carers, whichever report arrives first', async () => {
  const [first, second] = [await planBoth(), await planBoth('10:00')]
  for (const visit of [first, second]) await release(visit)
  await help(first, '08:05', '08:25')
  await report(first, '08:02')
  await report(first, '08:02', '08:30')
  await report(second, '08:02', '08:30')
  await help(second, '08:05', '08:25')
  for (const visit of [first, second])
    expect(await whoWasThere(visit)).toBe('maeve 08:02-08:30, declan 08:05-08:25')
})

test('a main carer who became an additional one while at work can end the visit from an older copy', async () => {
  const visit = await planBoth()
  await report(visit, '08:02')
  const copy = await seen(visit)
  await give(visit, 'declan', 'maeve')
  await report(copy, '08:02', '08:30')
  expect(await whoWasThere(visit)).toBe('maeve 08:02-08:30, declan')
})

test('a carer who started as the main one and is now an additional one ends only their own part', async () => {
  const visit = await planBoth()
  await give(visit, 'declan')
  const declans = await seen(visit)
  await report(declans, '08:05')
  // Maeve's older copy: Declan came to help.
  await report(visit, '08:02')
  await report(declans, '08:05', '08:25')
  expect(await whoWasThere(visit)).toBe('maeve 08:02-, declan 08:05-08:25')
  await report(visit, '08:02', '08:30')
  expect(await whoWasThere(visit)).toBe('maeve 08:02-08:30, declan 08:05-08:25')
  // All hours count, so the office has nothing to correct.
  expect(organisation.backend.visits.strays.count).toBe(0)
})

test.each<[string, ((visit: Planned) => Promise<unknown>)[], seen: string, told: string[]]>([
  ['alone', [helped], 'maeve, declan', ['HOURS_NOT_COUNTED']],
  ['heard before the main carer', [helped, made], 'maeve 08:02-08:30, declan 08:05-08:25', ['']],
  ['heard after the main carer', [made, helped], 'maeve 08:02-08:30, declan 08:05-08:25', ['']],
])(
  'an additional carer who came before the phone heard of the move to tomorrow is needed again only if nobody made the visit: %s',
  async (_case, reports, expected, told) => {
    const visit = await planBoth()
    await moveToTomorrow(visit)
    // Each report is sent twice, as after a lost answer.
    for (const report of [...reports, ...reports]) await report(visit)
    expect(await whoWasThere(visit)).toBe(expected)
    const { notifications } = (await organisation.as('manager').get('api/v2/notifications')).body
    expect(notifications.map(({ note }: { note: string | null }) => note ?? '')).toEqual(told)
  },
)

test.each<[string, ((visit: Planned) => Promise<unknown>)[]]>([
  ['taken off', [takenOff, helped, made]],
  ['taken off after reporting', [helped, takenOff, made]],
  ['made the main one', [(visit) => give(visit, 'declan'), helped, made]],
])(
  'an additional carer who made a visit before it was moved to tomorrow and who was %s keeps the hours',
  async (_case, steps) => {
    const visit = await planBoth()
    await moveToTomorrow(visit)
    for (const step of steps) await step(visit)
    expect(await whoWasThere(visit)).toBe('maeve 08:02-08:30, declan 08:05-08:25')
  },
)

test('a carer who takes a cancellation back ends only the news of that cancellation', async () => {
  const { as, ids } = organisation
  const visit = await planBoth()
  await moveToTomorrow(visit)
  const told = async (sender: Name, status: 'CANCELLED' | 'NOT_STARTED') => {
    await as(sender).put(`visits/${visit.id}`, {
      ...says({ ...(await seen(visit)), nurse_id: ids[sender] }, { status }),
      notify: true,
    })
    const { notifications } = (await as('manager').get('api/v2/notifications')).body
    return notifications.map(({ relatesToNurse, relatesToVisit, note }: NotificationRecord) => [
      relatesToNurse,
      note ?? relatesToVisit!.status,
    ])
  }
  const cancelled = [ids.maeve, 'CANCELLED']
  expect(await told('maeve', 'CANCELLED')).toEqual([cancelled])
  await helped(visit)
  const uncounted = [ids.declan, 'HOURS_NOT_COUNTED']
  // Maeve may still be ill.
  const planned = [ids.declan, 'NOT_STARTED']
  expect(await told('declan', 'NOT_STARTED')).toEqual([cancelled, uncounted, planned])
})

test('two carers who make tomorrow’s visit today both keep their hours, even if the additional one reports first', async () => {
  const visit = await planBoth()
  await moveToTomorrow(visit)
  const known = await seen(visit)
  await helped(known)
  await made(known)
  expect(await whoWasThere(visit)).toBe('maeve 08:02-08:30, declan 08:05-08:25')
  expect((await organisation.as('manager').get('api/v2/notifications')).body.notifications).toEqual([])
})

test('an additional carer who came today for a visit that was moved to tomorrow still has to come tomorrow', async () => {
  const visit = await planBoth()
  await moveToTomorrow(visit)
  const known = await seen(visit)
  await helped(known)
  const started = { status: 'STARTED', actualStartTime: time('08:02') + TIME_DAY } as const
  await organisation.as('maeve').put(`visits/${visit.id}`, says(known, started))
  expect(await whoWasThere(visit)).toBe('maeve 08:02-, declan')
})

test('an additional carer who started on the old day of a moved visit and comes again has started on the new day', async () => {
  const visit = await planBoth()
  await moveToTomorrow(visit)
  await help(visit, '08:05')
  const tomorrow = { status: 'STARTED', startTime: time('08:05') + TIME_DAY }
  const [part] = visit.additionalNurseActivities
  await organisation.as('declan').put(`api/v1/additionalNurseActivity/${part!.id}`, { ...part, ...tomorrow })
  expect((await seen(visit)).additionalNurseActivities).toMatchObject([tomorrow])
})

test('two carers who swap roles keep their times when one ends the visit from an older copy', async () => {
  const visit = await planBoth()
  await report(visit, '08:02')
  await help(visit, '08:05')
  const copy = await seen(visit)
  await give(visit, 'declan', 'maeve')
  await report(copy, '08:02', '08:30')
  expect(await whoWasThere(visit)).toBe('maeve 08:02-08:30, declan 08:05-')
})

test("after two carers have swapped roles, the first one's older copy keeps what the other has recorded", async () => {
  const { as, ids, plan } = organisation
  const visit = await plan('2026-06-02 08:00', { carers: [ids.maeve] })
  const record = (copy: Planned, notes: string, timestamp: number) => {
    const weight = { id: null, visitId: null, serviceElementId: elements.number, value: timestamp, timestamp }
    const changes = { notes, actualStartTime: timestamp, serviceValues: [weight] }
    return as('maeve').put(`visits/${visit.id}`, says(copy, { ...changes, status: 'STARTED' }))
  }
  await record(visit, 'Slept', 1)
  await give(visit, 'declan', 'maeve')
  await record(await seen(visit), 'Slept\nAte', 2)
  await give(visit, 'maeve', 'declan')
  // Her phone has the newest revision, but has kept its own notes and values.
  const { revisionTimestamp } = await seen(visit)
  await record(Object.assign(visit, { revisionTimestamp }), 'Slept well', 1)
  const { notes, serviceValues } = (await seen(visit)) as VisitRecord
  expect(notes).toBe('Slept well\nAte')
  expect(serviceValues).toContainEqual(
    expect.objectContaining({ serviceElementId: elements.number, value: 2 }),
  )
})

test('two carers who go on writing in their own copies leave each other’s values and texts as they are', async () => {
  const { ids, plan } = organisation
  const visit = await plan('2026-06-02 08:00', { carers: [ids.maeve] })
  const record = (copy: Planned, notes: string, values: [element: number, value: unknown, at: number][]) => {
    const serviceValues = values.map(([serviceElementId, value, timestamp]) => {
      return { id: null, visitId: null, serviceElementId, value, timestamp }
    })
    // Ended and restarted, both offline.
    const changes = { status: 'RESTARTED', actualStartTime: copy.nurse_id, notes, serviceValues } as const
    return organisation.as('maeve').put(`visits/${visit.id}`, says(copy, changes as Partial<VisitRecord>))
  }
  const { note, number } = elements
  await record(visit, 'Slept', [[number, 70, 1]])
  await give(visit, 'declan', 'maeve')
  const declans = await seen(visit)
  await record(visit, 'Slept\nFell', [
    [number, 71, 3],
    [note, 'Red', 3],
  ])
  for (const end of ['Ate', 'Ate\nDrank'])
    await record(declans, `Slept\n${end}`, [
      [number, 70, 1],
      [note, 'Reddish', 2],
    ])
  const { notes, serviceValues } = (await seen(visit)) as VisitRecord
  expect(notes).toBe('Slept\nFell\nAte\nDrank')
  const valueOf = (id: number) => serviceValues!.find((value) => value.serviceElementId === id)!.value
  expect([valueOf(number), valueOf(note)]).toEqual([71, 'Red\nReddish'])
})

test('an older copy from the office keeps a dose that one of two carers has marked since', async () => {
  const { as, plan, ids } = organisation
  const visit = await plan('2026-06-02 08:00', { carers: [ids.maeve] })
  await report(visit, '08:02')
  await give(visit, 'declan', 'maeve')
  await report(await seen(visit), '08:05')
  await give(visit, 'maeve', 'declan')
  const copy = await seen(visit)
  const mark = { medicineId: 1, name: 'Burana', timestamp: '2026-06-02T07:10:00.000Z' }
  const value = { id: null, visitId: null, serviceElementId: elements.medicines, timestamp: time('08:10') }
  const serviceValues = [{ ...value, value: JSON.stringify([mark]) }]
  await as('maeve').put(`visits/${visit.id}`, says(visit, { serviceValues }))
  const empty = [{ ...value, value: '[]' }]
  await as('manager').put(`api/v2/visits/${visit.id}`, { ...copy, description: 'Ring', serviceValues: empty })
  expect(JSON.stringify((await seen(visit)).serviceValues)).toContain('Burana')
})

test('a visit that was started, cancelled and given to a colleague has no start any more', async () => {
  const { as, ids, plan } = organisation
  const visit = await plan('2026-06-02 08:00', { carers: [ids.maeve] })
  await report(visit, '08:02')
  const times = { actualStartTime: time('08:02'), status: 'CANCELLED' }
  await as('maeve').put(`visits/${visit.id}`, { ...visit, ...times })
  const uncancelled = { ...(await seen(visit)), status: 'NOT_STARTED', nurse_id: ids.declan }
  const { body } = await as('manager').put(`api/v2/visits/${visit.id}`, uncancelled)
  // The phone would take any start for its own carer's.
  expect(body).toMatchObject({ status: 'NOT_STARTED', nurse_id: ids.declan, actualStartTime: null })
})

test.each(['STARTED', 'OK'] as const)(
  'a visit that its main carer has reported as %s is not cancelled by an additional carer, but the office is told why',
  async (status) => {
    const { as, backend, ids, plan } = organisation
    const told: unknown[] = []
    backend.visits.onSaved(({ lateCancellation }) => told.push(lateCancellation?.cancellationReason))
    const old = await plan('2026-06-02 08:00', { carers: [ids.maeve] })
    await give(old, 'declan', 'maeve')
    await as('declan').put(`visits/${old.id}`, says(await seen(old), { status, actualStartTime: 5 }))
    const { revisionTimestamp } = await seen(old)
    const cancellation = {
      cancellationReason: 'CANCELLED_BY_OTHERS',
      cancellationNotes: 'Her son has called',
    }
    const cancelled = { status: 'CANCELLED', notify: true, cancellation } as Partial<VisitRecord>
    await as('maeve').put(`visits/${old.id}`, { ...says(old, cancelled), revisionTimestamp })
    const left = { status, nurse_id: ids.declan, actualStartTime: 5, notes: 'Her son has called' }
    expect(await seen(old)).toMatchObject(left)
    expect(told.at(-1)).toBe('CANCELLED_BY_OTHERS')
  },
)

test('carers who swap roles while at work keep their hours', async () => {
  const visit = await planBoth()
  await report(visit, '08:02')
  await help(visit, '08:05')
  await give(visit, 'declan', 'maeve')
  expect(await whoWasThere(visit)).toBe('declan 08:05-, maeve 08:02-')
  await give(visit, 'maeve', 'declan')
  expect(await whoWasThere(visit)).toBe('maeve 08:02-, declan 08:05-')
})

test('minutes that the office has set for a carer stay theirs when the carers of a visit swap roles', async () => {
  const visit = await planBoth()
  await made(visit)
  await helped(visit)
  await organisation.as('manager').put(`api/v2/visits/${visit.id}`, { billableTime: 45 })
  const billed = async () => {
    const { billableTime, additionalNurseActivities } = (await seen(visit)) as VisitRecord
    return [billableTime, ...additionalNurseActivities.map(({ billedTime }) => billedTime)]
  }
  await give(visit, 'declan', 'maeve')
  expect(await billed()).toEqual([null, 45])
  await give(visit, 'maeve', 'declan')
  expect(await billed()).toEqual([45, null])
  await give(visit, 'declan')
  expect(await billed()).toEqual([null])
})
