import { beforeEach, describe, expect, it, vi } from 'vitest'
import { now } from '../../../common/clock'
import { getDayAfter, getModelDateString } from '../../../common/dates'
import { Interruption, type InterruptionOwner } from '../../../model/interruption/Interruption'
import { openOffice, type Ask } from '../../../model/office.fixture'
import { getCarerSummaries } from '../../../model/sharedData'
import type { VisitRecord } from '../../../model/visit/VisitRecord'
import { InterruptionEditing } from './InterruptionEditing'

const toasts = vi.hoisted(() => ({ showWarning: vi.fn<(text: string) => void>() }))
vi.mock('../../../ui/toasts', () => toasts)

let office: Awaited<ReturnType<typeof openOffice>>
let ask: Ask
let absent: number
let colleague: number
let third: number
const saved: string[] = []

/** A day on which nobody has any visits yet. */
const at = (hours: number, minutes = 0) => getDayAfter(now(), 30).setHours(hours, minutes)

async function plan(hours: number, nurse_id: number, more: Partial<VisitRecord> = {}) {
  const [start, end] = [at(hours), at(hours + 1)]
  const recurrenceInfo = { slotStartTime: start, slotEndTime: end, duration: 60 }
  const times = { plannedStartTime: start, plannedEndTime: end }
  return ask<VisitRecord>('POST', 'api/v2/visits', {
    client_id: 3,
    nurse_id,
    ...times,
    recurrenceInfo,
    ...more,
  })
}

const carersOf = async ({ id }: VisitRecord) => {
  const { nurse_id, additionalUsers } = await ask<VisitRecord>('GET', `visits/${id}`)
  return [nurse_id, ...additionalUsers]
}
const absences = async () => (await ask<object[]>('GET', `nurses/${absent}/interruptions`)).length

function absence(owner: InterruptionOwner = { nurseId: absent }) {
  saved.length = 0
  const day = new Interruption({ description: 'Ill', startTime: at(8), endTime: at(20) }, owner)
  return new InterruptionEditing(day, {
    onSaved: () => saved.push('saved'),
    onDeleted: () => saved.push('deleted'),
  })
}

const hours = (editing: InterruptionEditing) =>
  editing.clash?.visits.map((visit) => new Date(visit.getStartTime()!).getHours())

describe('an absence that clashes with visits', () => {
  beforeEach(async () => {
    toasts.showWarning.mockClear()
    office = await openOffice('manager')
    ask = await office.as('admin')
    const free = (await getCarerSummaries()).filter((carer) => carer.isEnabled())
    ;[absent, colleague, third] = free.slice(0, 3).map(({ id }) => id!) as [number, number, number]
  })

  it('is saved once some of them have gone to a colleague and the others are released', async () => {
    const late = await plan(14, absent)
    const early = await plan(9, absent)
    const shared = await plan(11, absent, { additionalUsers: [third], requiredUsers: 2 })
    const before = await absences()
    const editing = absence()
    expect([await editing.save(), hours(editing)]).toEqual([false, [9, 11, 14]])
    const [first, ...others] = editing.clash!.visits
    others.forEach((visit) => editing.choose(visit, false))
    expect([await editing.assign(colleague), hours(editing)]).toEqual([false, [11, 14]])
    expect(first!.id).toBe(early.id)
    expect([await editing.release(), saved]).toEqual([true, ['saved']])
    expect([await carersOf(early), await carersOf(shared), await carersOf(late)]).toEqual([
      [colleague],
      [third],
      [null],
    ])
    expect(await absences()).toBe(before + 1)
  })

  it('gives no visit to a colleague who is away as well', async () => {
    const visit = await plan(9, absent)
    const away = { description: 'Holiday', startTime: at(0), endTime: at(10) }
    await ask('POST', `nurses/${colleague}/interruptions`, away)
    const editing = absence()
    await editing.save()
    expect([await editing.assign(colleague), await carersOf(visit)]).toEqual([false, [absent]])
    expect(editing.failure.join()).toContain('Holiday')
    expect([await editing.assign(third), await carersOf(visit), saved]).toEqual([true, [third], ['saved']])
  })

  it('warns of the visits in the rest of the night when it ends at midnight', async () => {
    const night = { slotStartTime: at(21), slotEndTime: at(31) }
    await ask('POST', 'workslots', { nurseId: absent, ...night })
    await plan(26, absent)
    await plan(35, absent)
    const editing = absence()
    editing.setClockTime('endTime', '23:59')
    expect(await editing.save()).toBe(true)
    await vi.waitFor(() => expect(toasts.showWarning).toHaveBeenCalled())
    expect(toasts.showWarning.mock.calls).toEqual([[expect.stringMatching(/released: [^,]* 02:00 [^,]*$/)]])
  })

  it.each([
    ['of the carer', () => ({ nurseId: absent }), /^Ardcloona Fergal: .*starts: [^,]* 07:00 [^,]*$/],
    ['of the client', () => ({ clientId: 3 }), /starts: [^,]* 07:00 Ardcloona Fergal$/],
  ])('%s warns of visits before its start, also when it moves to another day', async (_, owner, told) => {
    await plan(7, absent)
    const editing = absence(owner())
    const day = getModelDateString(editing.form.get('startTime'))
    for (const field of ['endTime', 'startTime'] as const)
      editing.setDay(field, getModelDateString(getDayAfter(at(0), 1)))
    expect(await editing.save()).toBe(true)
    editing.setDay('startTime', day)
    expect([await editing.save(), saved]).toEqual([true, ['saved', 'saved']])
    await vi.waitFor(() => expect(toasts.showWarning.mock.calls).toEqual([[expect.stringMatching(told)]]))
  })

  it('leaves a visit with the carer to whom a colleague has given it meanwhile', async () => {
    const visit = await plan(9, absent)
    const editing = absence()
    await editing.save()
    const { nurse_id: _, ...stored } = await ask<VisitRecord>('GET', `visits/${visit.id}`)
    await ask('PUT', 'api/v2/visits/allocate', { ...stored, nurse_id: third })
    expect([await editing.release(), await carersOf(visit)]).toEqual([true, [third]])
  })

  it('keeps the visits that could not be released, and says why', async () => {
    await plan(9, absent)
    const stuck = await plan(11, absent)
    const editing = absence()
    await editing.save()
    office.network = ({ path }, go) =>
      path.includes(`release/${stuck.id}`) ? Promise.reject(new TypeError('Failed to fetch')) : go()
    expect([await editing.release(), hours(editing), editing.failure]).toEqual([
      false,
      [11],
      ['Connection error'],
    ])
    office.network = (_request, go) => go()
    office.requests.length = 0
    expect(await editing.release()).toBe(true)
    expect(office.requests.filter((request) => request.includes('release'))).toHaveLength(1)
  })

  it('changes no visit when the other carer is busy', async () => {
    const visits = [await plan(9, absent), await plan(11, absent)]
    await plan(11, colleague, { client_id: 9 })
    const editing = absence()
    await editing.save()
    expect([await editing.assign(colleague), editing.failure]).toEqual([
      false,
      [expect.stringContaining('could not be assigned to another carer')],
    ])
    expect([hours(editing), await Promise.all(visits.map(carersOf))]).toEqual([
      [9, 11],
      [[absent], [absent]],
    ])
  })

  it('changes no visit while a typed time of the absence means nothing', async () => {
    const visit = await plan(9, absent)
    const editing = absence()
    await editing.save()
    editing.form.unread.set('time', { text: '17:10', reason: 'Choose a half hour', over: '08:00' })
    expect([await editing.release(), await editing.assign(colleague)]).toEqual([false, false])
    expect(await carersOf(visit)).toEqual([absent])
  })

  it('takes all carers off when the client is away', async () => {
    const visit = await plan(9, absent, { additionalUsers: [third], requiredUsers: 2 })
    const editing = absence({ clientId: 3 })
    await editing.save()
    expect([await editing.release(), await carersOf(visit)]).toEqual([true, [null]])
  })

  it('is refused when it is there already, and the message names the first one', async () => {
    expect(await absence().save()).toBe(true)
    const before = await absences()
    const second = absence()
    expect([await second.save(), await absences()]).toEqual([false, before])
    expect(second.failure).toEqual([expect.stringContaining('already been added: Ill ')])
  })

  it('needs another time when one of the visits has begun', async () => {
    await plan(11, absent)
    const begun = await plan(9, absent)
    await ask('PUT', `visits/${begun.id}`, { ...begun, status: 'STARTED', actualStartTime: at(9) })
    const editing = absence()
    await editing.save()
    expect([editing.clash?.isStarted, hours(editing)]).toEqual([true, [9]])
    editing.setClockTime('startTime', '12:00')
    expect([editing.clash, await editing.save()]).toEqual([null, true])
  })
})

describe('the times of an absence', () => {
  const editingOf = (startTime: number, endTime: number | null = null, nurseId?: number) =>
    new InterruptionEditing(
      new Interruption({ id: 1, startTime, endTime }, nurseId ? { nurseId } : { clientId: 3 }),
      {
        onSaved: () => {},
        onDeleted: () => {},
      },
    )
  const of = (day: number, time = 0, minutes = 0) => new Date(2027, 2, day, time, minutes).getTime()

  it('keep their clock time when the day changes, even if the clocks change', () => {
    const editing = editingOf(of(26, 9, 15))
    editing.setDay('startTime', '2027-03-28')
    expect(editing.form.get('startTime')).toBe(of(28, 9, 15))
  })

  it('use the day of the start when only the time of the end is set', () => {
    const editing = editingOf(of(10, 8))
    editing.setClockTime('endTime', '16:30')
    expect(editing.form.get('endTime')).toBe(of(10, 16, 30))
    editing.setDay('endTime', null)
    expect([editing.form.get('endTime'), editing.getClockTime('endTime')]).toEqual([null, '16:30'])
  })

  it('include the whole last day of an illness', () => {
    const editing = editingOf(of(10, 8), null, 7)
    editing.setDay('endTime', '2027-03-10')
    expect(editing.form.get('endTime')).toBe(of(10, 23, 59))
  })

  it('must not end where they begin', () => {
    const editing = editingOf(of(10, 8))
    editing.setDay('endTime', '2027-03-10')
    expect(editing.isReversed).toBe(true)
    editing.setDay('endTime', '2027-03-11')
    expect(editing.isReversed).toBe(false)
  })
})
