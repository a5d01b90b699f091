import { isValidElement } from 'react'
import { beforeEach, expect, it, vi } from 'vitest'
import { getDateStart, getDayAfter } from '../../../common/dates'
import { TIME_HOUR, TIME_MINUTE } from '../../../common/constants'
import { now } from '../../../common/clock'
import { openOffice } from '../../../model/office.fixture'
import { Visit } from '../../../model/visit/Visit'
import type { VisitRecord } from '../../../model/visit/VisitRecord'
import { regions } from '../../../ui/regions'
import { deleteVisit, OvertakenError, readAfresh, saveVisit } from './saveVisit'
import { affectedVisits, type ClientScheduleModalProps, type Reach } from './ClientScheduleModal'

type Office = Awaited<ReturnType<typeof openOffice>>
let office: Office
let client: number

const tomorrow = () => getDayAfter(now(), 1).getTime()
const at = (day: number, hours: number) => getDayAfter(tomorrow(), day).getTime() + hours * TIME_HOUR

/** The client's visits on the four days from tomorrow on. */
async function planned() {
  const ask = await office.as('admin')
  const range = `${tomorrow()}/${getDayAfter(tomorrow(), 4).getTime()}`
  const visits = await ask<VisitRecord[]>('GET', `api/v2/visits/client/${client}/${range}`)
  return visits.map((record) => new Visit(record))
}
const list = async () => (await planned()).map(inWords)
function inWords(visit: Visit) {
  const start = visit.getStartTime()!
  const day = Math.round((getDateStart(start).getTime() - tomorrow()) / (24 * TIME_HOUR))
  return [day, new Date(start).getHours(), visit.getDescription()].filter((part) => part !== null).join(' ')
}

beforeEach(async () => {
  office = await openOffice('manager')
  const ask = await office.as('manager')
  const added = await ask('POST', 'clients', { firstnames: 'Una', lastname: 'Test' })
  client = added.id
  await ask('POST', 'api/v2/visits', {
    client_id: client,
    recurrenceInfo: {
      slotStartTime: at(0, 10),
      slotEndTime: at(0, 11),
      duration: 30,
      recurrence: { frequency: 'days: 1' },
    },
  })
})

/** Answers the question about the series, once it is there. */
async function answer(reach: Reach | null) {
  const view = await vi.waitFor(() => {
    const open = regions.modals.find(({ name }) => name === 'seriesQuestion')?.view
    if (!isValidElement<ClientScheduleModalProps>(open)) throw new Error('No question is open')
    return open
  })
  if (reach) view.props.onChoose(reach)
  else view.props.onClose()
  const { kind, question } = view.props
  return affectedVisits(kind, question).map(([text, visits]) => [text, visits.map(inWords)])
}

function moved(visit: Visit, hours: number) {
  const copy = visit.clone()
  copy.setSlotStartTime(visit.getSlotStartTime()! + hours * TIME_HOUR)
  copy.setSlotEndTime(visit.getSlotEndTime()! + hours * TIME_HOUR)
  return copy
}

it.each<[string, Reach | null, string[]]>([
  ['only this', 'onlyThis', ['0 10', '1 12', '2 10', '3 10']],
  ['all following', 'allFollowing', ['0 10', '1 12', '2 12', '3 12']],
  ['a closed question changes nothing', null, ['0 10', '1 10', '2 10', '3 10']],
])('moves a visit of a series: %s', async (_case, reach, expected) => {
  const second = (await planned())[1]!
  const saving = saveVisit(moved(second, 2), { base: second.toJSON() })
  await answer(reach)
  expect((await saving)?.getSlotStartTime()).toBe(reach ? at(1, 12) : undefined)
  expect(await list()).toEqual(expected)
  expect(second.getSlotStartTime()).toBe(at(1, 10))
})

it('reads the current state of a visit from a calendar, even if it has been stored or deleted since', async () => {
  const colleague = await office.as('coordinator')
  const [stored, occurrence, next] = await planned()
  const cancelled = { ...occurrence!.toJSON(), status: 'CANCELLED' }
  const { id } = await colleague('POST', 'api/v2/visits?updateRecurrence=ONLY_THIS', cancelled)
  expect(await readAfresh(occurrence!)).toMatchObject({ id, attributes: { status: 'CANCELLED' } })
  // For a series, some back ends say when its first visit was.
  next!.set('recurrenceInfo.recurrence.slotStartTime', at(-30, 10))
  expect((await readAfresh(next!))?.getSlotStartTime()).toBe(at(2, 10))
  for (const visit of [stored!, next!]) {
    await colleague('POST', 'api/v2/visits/delete?updateRecurrence=ONLY_THIS', visit.toJSON())
    expect(await readAfresh(visit)).toBeNull()
  }
})

it('finds a night of a series again after a colleague has moved the series past midnight', async () => {
  const colleague = await office.as('coordinator')
  const visits = await planned()
  const late = moved(visits[0]!, 13).toJSON()
  await colleague('PUT', `api/v2/visits/${late.id}?updateRecurrence=ALL_RECURRING`, late)
  const [first, , shown] = await planned()
  const past = moved(first!, 4).toJSON()
  await colleague('PUT', `api/v2/visits/${past.id}?updateRecurrence=ALL_RECURRING`, past)
  expect((await readAfresh(shown!))?.getSlotStartTime()).toBe(at(3, 3))
  const changed = shown!.clone().set('description', 'Ring the bell')
  await saveVisit(changed, { base: shown!.toJSON(), onlyThis: true })
  expect(await list()).toContain('3 3 Ring the bell')
})

it("saves only this user's change on top of a colleague's, also for an occurrence that the colleague has stored", async () => {
  const colleague = await office.as('coordinator')
  for (const visit of (await planned()).slice(0, 2)) {
    const path = visit.isNew() ? 'visits' : `visits/${visit.id}`
    const move = { ...moved(visit, 3).toJSON() }
    await colleague(visit.isNew() ? 'POST' : 'PUT', `api/v2/${path}?updateRecurrence=ONLY_THIS`, move)
    const copy = visit.clone().set('description', 'Ring the bell')
    await saveVisit(copy, { base: visit.toJSON(), onlyThis: true })
  }
  expect((await list()).slice(0, 2)).toEqual(['0 13 Ring the bell', '1 13 Ring the bell'])
})

it('applies a change to an outdated occurrence on top of what a colleague has changed in its series', async () => {
  const [, second, third] = await planned()
  const colleague = await office.as('coordinator')
  await colleague('POST', 'api/v2/visits?updateRecurrence=ALL_RECURRING', moved(second!, 3).toJSON())
  const copy = third!.clone().set('description', 'Ring the bell')
  await saveVisit(copy, { base: third!.toJSON(), onlyThis: true })
  expect(await list()).toEqual(['0 10', '1 13', '2 13 Ring the bell', '3 13'])
  const move = saveVisit(moved(third!, 1), { base: third!.toJSON(), onlyThis: true })
  await expect(move).rejects.toThrow(OvertakenError)
})

it('refuses to give a carer an occurrence that a colleague has moved and thereby stored', async () => {
  const second = (await planned())[1]!
  const colleague = await office.as('coordinator')
  await colleague('POST', 'api/v2/visits?updateRecurrence=ONLY_THIS', moved(second, 3).toJSON())
  const given = second.clone()
  given.init((await colleague('GET', 'nurses'))[0].id)
  const saving = saveVisit(given, { base: second.toJSON(), onlyThis: true })
  await expect(saving).rejects.toThrow(OvertakenError)
})

it('refuses a move when a colleague has changed the time or carer, and the cancellation of a visit that has begun', async () => {
  const seen = (await planned())[0]!
  const colleague = await office.as('coordinator')
  const carer = (await colleague('GET', 'nurses'))[0].id
  const times = { plannedStartTime: at(0, 10), plannedEndTime: at(0, 10) + 30 * TIME_MINUTE }
  const path = `visits/${seen.id}`
  const given = await colleague('PUT', `api/v2/${path}?updateRecurrence=ONLY_THIS`, {
    ...seen.toJSON(),
    nurse_id: carer,
    ...times,
  })
  const move = saveVisit(moved(seen, 1), { base: seen.toJSON(), onlyThis: true })
  await expect(move).rejects.toThrow(OvertakenError)
  await expect(move).rejects.toMatchObject({ visit: { id: seen.id } })
  await expect(move).rejects.toThrow(/ first: \d+ [A-Z][a-z]+ 10:00, /)

  await colleague('PUT', `api/v2/${path}?updateRecurrence=ONLY_THIS`, { ...given, status: 'STARTED' })
  const cancelled = new Visit(given)
  cancelled.setAsCancelled('OTHER', '')
  await expect(saveVisit(cancelled, { base: given, onlyThis: true })).rejects.toThrow('already started')
  expect(await colleague('GET', path)).toMatchObject({ status: 'STARTED', plannedStartTime: at(0, 10) })
})

it('deletes this and all following visits, after naming by day those that were changed individually or have a carer', async () => {
  const [, second, third, fourth] = await planned()
  const onlyThis = { onlyThis: true }
  await saveVisit(fourth!.clone().set('description', 'Alone'), { base: fourth!.toJSON(), ...onlyThis })
  const given = third!.clone()
  given.init((await (await office.as('admin'))('GET', 'nurses'))[0].id)
  await saveVisit(given, { base: third!.toJSON(), ...onlyThis })
  const deleting = deleteVisit(second!)
  expect(await answer('allFollowing')).toEqual([
    ['form.schedule.modified visits delete', ['2 10', '3 10 Alone']],
  ])
  expect(await deleting).toBe(true)
  expect(await list()).toEqual(['0 10'])
})

it('says in words that a visit could not be deleted', async () => {
  const [visit] = await planned()
  const broken = new Response('', { status: 500, statusText: 'Internal Server Error' })
  office.network = () => Promise.resolve(broken)
  await expect(deleteVisit(visit!, { onlyThis: true })).rejects.toThrow('Error occurred during delete.')
})

it('names the visits that stay, and those that go with their carers, before it changes all following ones', async () => {
  const [, second, third, fourth] = await planned()
  const onlyThis = { onlyThis: true }
  await saveVisit(third!.clone().set('description', 'Alone'), { base: third!.toJSON(), ...onlyThis })
  const carer = (await (await office.as('admin'))('GET', 'nurses'))[0].id
  const given = fourth!.clone()
  given.init(carer)
  await saveVisit(given, { base: fourth!.toJSON(), ...onlyThis })
  const copy = second!.clone().set('recurrenceInfo.recurrence.frequency', 'weeks: 1')
  const saving = saveVisit(copy, { base: second!.toJSON() })
  expect(await answer(null)).toEqual([
    ['form.schedule.modified visits save', ['2 10 Alone']],
    ['form.schedule.dropped visits save', ['3 10']],
  ])
  await saving
})
