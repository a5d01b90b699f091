import { beforeEach, expect, test } from 'vitest'
import type { VisitRecord } from '../../src/model/visit/VisitRecord'
import { at, testOrganisation } from './organisation.fixture'

type Organisation = ReturnType<typeof testOrganisation>
let organisation: Organisation

beforeEach(() => {
  organisation = testOrganisation()
})

const slot = (visit: VisitRecord) => visit.recurrenceInfo.slotStartTime!
const written = (instant: number) =>
  new Date(instant + 3_600_000).toISOString().slice(5, 16).replace('T', ' ')

/** Of each visit in June: its slot, whether it is stored, its carer and its instructions. */
async function june() {
  const { as, ids } = organisation
  const range = `${at('2026-06-01 00:00')}/${at('2026-06-12 00:00')}`
  const { body } = await as('manager').get(`api/v2/visits/client/${ids.client}/${range}`)
  return body as VisitRecord[]
}
const list = async () =>
  (await june()).map((visit) =>
    [written(slot(visit)), visit.description, visit.nurse_id && 'carer'].filter(Boolean).join(' '),
  )
const onDay = async (day: string) => (await june()).find((visit) => written(slot(visit)).startsWith(day))!

const allocated = async (day: string, carer: number) => {
  const visit = await onDay(day)
  const { body } = await organisation.as('manager').post('api/v2/visits?updateRecurrence=ONLY_THIS', {
    ...visit,
    nurse_id: carer,
    plannedStartTime: slot(visit) + 600_000,
    plannedEndTime: slot(visit) + 2_400_000,
  })
  return body as VisitRecord
}

test('an occurrence is stored once, in place of the generated one', async () => {
  const { as, ids, plan } = organisation
  const first = await plan('2026-06-08 08:00', { frequency: 'days: 2' })
  const generated = await onDay('06-10')
  expect(generated).toMatchObject({
    id: null,
    recurrenceInfo: { id: null, recurrenceId: first.recurrenceInfo.recurrenceId },
  })
  const stored = await allocated('06-10', ids.maeve)
  // A colleague who still sees the occurrence without a carer is told, and saves over what is there now.
  const path = 'api/v2/visits?updateRecurrence=ONLY_THIS'
  const { status, body } = await as('manager').post(path, { ...generated, nurse_id: ids.declan })
  expect([status, Object.keys(body.errors)]).toEqual([400, ['2007']])
  expect(JSON.parse(body.data[0])).toEqual(stored)
  await as('manager').put(`api/v2/visits/${stored.id}?updateRecurrence=ONLY_THIS`, {
    ...stored,
    nurse_id: ids.declan,
    recurrenceInfo: {
      ...stored.recurrenceInfo,
      slotStartTime: at('2026-06-11 15:00'),
      slotEndTime: at('2026-06-11 16:00'),
    },
  })
  expect(await list()).toEqual(['06-08 08:00', '06-11 15:00 carer'])
})

test('a save or delete in a series asks first and changes nothing', async () => {
  const { as, ids, plan } = organisation
  const first = await plan('2026-06-08 08:00', { frequency: 'days: 1' })
  await allocated('06-09', ids.maeve)
  const changed = await onDay('06-10')
  await as('manager').post('api/v2/visits?updateRecurrence=ONLY_THIS', { ...changed, description: 'Alone' })
  const before = await june()

  const save = await as('manager').put(`api/v2/visits/${first.id}`, { ...first, description: 'All' })
  expect(save).toMatchObject({
    status: 409,
    body: { modifiedVisits: [{ description: 'Alone' }], hasCriticalChanges: false },
  })
  const { recurrence } = first.recurrenceInfo
  const daily = {
    ...first,
    recurrenceInfo: { ...first.recurrenceInfo, recurrence: { ...recurrence, frequency: 'weeks: 1' } },
  }
  expect((await as('manager').put(`api/v2/visits/${first.id}`, daily)).body.hasCriticalChanges).toBe(true)
  const remove = await as('manager').post('api/v2/visits/delete', first)
  expect(remove).toMatchObject({
    status: 409,
    body: { modifiedVisits: [{ description: 'Alone' }], allocatedVisits: [{ nurse_id: ids.maeve }] },
  })
  expect(await june()).toEqual(before)
})

test('"all following" reaches the later visits, stored ones too, and makes none twice', async () => {
  const { as, ids, plan } = organisation
  await plan('2026-06-04 08:00', { frequency: 'days: 1', description: 'Old' })
  const kept = await allocated('06-10', ids.maeve)
  const changed = await onDay('06-09')
  await as('manager').post('api/v2/visits?updateRecurrence=ONLY_THIS', { ...changed, description: 'Alone' })
  await as('manager').post('api/v2/visits/delete?updateRecurrence=ONLY_THIS', await onDay('06-08'))

  const visit = await onDay('06-07')
  const moved = { slotStartTime: at('2026-06-07 09:30'), slotEndTime: at('2026-06-07 10:30'), duration: 40 }
  const { status } = await as('manager').post('api/v2/visits?updateRecurrence=ALL_RECURRING', {
    ...visit,
    description: 'New',
    recurrenceInfo: { ...visit.recurrenceInfo, ...moved },
  })

  expect(status).toBe(200)
  expect(await list()).toEqual([
    '06-04 08:00 Old',
    '06-05 08:00 Old',
    '06-06 08:00 Old',
    '06-07 09:30 New',
    '06-09 08:00 Alone',
    '06-10 09:30 New carer',
    '06-11 09:30 New',
  ])
  expect(await onDay('06-10')).toMatchObject({
    id: kept.id,
    plannedStartTime: at('2026-06-10 09:40'),
    plannedEndTime: at('2026-06-10 10:20'),
  })
  // A board that still shows the old occurrence gives a carer to the one of that day.
  const start = at('2026-06-11 08:00')
  const length = visit.recurrenceInfo.slotEndTime! - slot(visit)
  const day = { origSlotStart: start, slotStartTime: start, slotEndTime: start + length }
  const recurrenceInfo = { ...visit.recurrenceInfo, ...day }
  const shown = { ...visit, nurse_id: ids.declan, plannedStartTime: start, recurrenceInfo }
  const path = 'api/v2/visits?updateRecurrence=ONLY_THIS'
  // What else was changed there isn't dropped without a word.
  const { body } = await as('manager').post(path, { ...shown, description: 'Ring the bell' })
  expect(JSON.parse(body.data[0])).toEqual(await onDay('06-11'))
  await as('manager').post(path, shown)
  expect((await list()).at(-1)).toBe('06-11 09:30 New carer')
  expect(await onDay('06-11')).toMatchObject({ plannedStartTime: at('2026-06-11 09:30') })
})

test('a new repetition drops untouched visits off its days and keeps what was done or changed', async () => {
  const { as, ids, plan } = organisation
  const first = await plan('2026-06-02 08:00', { frequency: 'days: 1' })
  await allocated('06-03', ids.maeve)
  const done = await allocated('06-05', ids.maeve)
  await as('maeve').put(`visits/${done.id}`, { ...done, status: 'OK', notes: 'Done' })
  const { recurrenceInfo } = first
  const sent = { ...recurrenceInfo, recurrence: { ...recurrenceInfo.recurrence, frequency: 'days: 4' } }
  await as('manager').put(`api/v2/visits/${first.id}?updateRecurrence=ALL_RECURRING`, {
    ...first,
    recurrenceInfo: sent,
  })

  expect(await list()).toEqual(['06-02 08:00', '06-05 08:00 carer', '06-06 08:00', '06-10 08:00'])
  expect(await onDay('06-05')).toMatchObject({
    id: done.id,
    notes: 'Done',
    recurrenceInfo: { recurrence: { frequency: null } },
  })
})

test('moving an occurrence with all that follow moves its weekday', async () => {
  const { as, plan } = organisation
  const first = await plan('2026-06-02 08:00', { frequency: 'weekdays: 2,4' })
  const times = { slotStartTime: at('2026-06-03 08:00'), slotEndTime: at('2026-06-03 09:00') }
  const recurrenceInfo = { ...first.recurrenceInfo, ...times }
  await as('manager').put(`api/v2/visits/${first.id}?updateRecurrence=ALL_RECURRING`, {
    ...first,
    recurrenceInfo,
  })
  expect(await list()).toEqual(['06-03 08:00', '06-04 08:00', '06-10 08:00', '06-11 08:00'])
})

test('deleting all that follow keeps what has been started, done or cancelled', async () => {
  const { as, ids, plan } = organisation
  await plan('2026-06-05 08:00', { frequency: 'days: 1' })
  const started = await allocated('06-08', ids.maeve)
  await allocated('06-09', ids.maeve)
  await as('maeve').put(`visits/${started.id}`, { ...started, status: 'STARTED' })
  await as('manager').post('api/v2/visits/delete?updateRecurrence=ALL_RECURRING', await onDay('06-07'))
  expect(await list()).toEqual(['06-05 08:00', '06-06 08:00', '06-08 08:00 carer'])
})

test('a single visit begins to repeat without a question', async () => {
  const { as, plan } = organisation
  const single = await plan('2026-06-08 08:00')
  const { recurrenceInfo } = single
  const repeating = { ...recurrenceInfo, recurrence: { ...recurrenceInfo.recurrence, frequency: 'days: 2' } }
  const { status } = await as('manager').put(`api/v2/visits/${single.id}`, {
    ...single,
    recurrenceInfo: repeating,
  })
  expect(status).toBe(200)
  expect(await list()).toEqual(['06-08 08:00', '06-10 08:00'])
})
