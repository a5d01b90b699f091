import { notifications, notificationsStore } from '@mantine/notifications'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { now, setTime } from '../../common/clock'
import { TIME_HOUR, TIME_MINUTE } from '../../common/constants'
import { getDateStart, getDayAfter } from '../../common/dates'
import { dirtyState } from '../../common/dirty'
import { vent } from '../../common/events'
import { leaveQuestion, mayLeave } from '../../common/navigation/leaving'
import { vl } from '../../common/vl'
import { openOffice, type Ask } from '../../model/office.fixture'
import type { Visit } from '../../model/visit/Visit'
import type { VisitRecord } from '../../model/visit/VisitRecord'
import { WorkSlot } from '../../model/work/WorkSlot'
import { askToRelease } from './day/askToRelease'
import { DayView } from './day/DayView'
import { PlanningPage } from './day/PlanningPage'
import { DayBoard } from './DayBoard'
import { countOfOthers, getReleasable } from './tools/releaseVisible'
import { WeekBoard } from './WeekBoard'

const drag = vi.hoisted(() => ({ isOn: false }))
vi.mock('../../ui/drag', () => ({ isDragging: () => drag.isOn }))
const asked = vi.hoisted(() => ({ text: '', onAction: (): unknown => undefined }))
vi.mock('../../ui/dialog', () => ({ ask: (question: typeof asked) => Object.assign(asked, question) }))

let office: Awaited<ReturnType<typeof openOffice>>
let colleague: Ask
let board: DayBoard

const at = (hours: number) => getDateStart(now()).getTime() + hours * TIME_HOUR
const lost = () => Promise.reject(new TypeError('No network'))
const ofCarer = (id: number) => board.laneOf(id).visits.map((visit) => board.storedOf(visit).id)
const free = () =>
  board.unallocated.find(
    (visit) => visit.id !== null && !visit.isAllocated() && visit.getRequiredUsers() === 1,
  )!
const planned = () =>
  board.lanes
    .flatMap(({ visits }) => visits)
    .find((visit) => visit.isNotStartedByAnyone() && visit.isClientVisit() && visit.numberOfCarers() === 1)!
const storedVisit = ({ id }: Pick<Visit, 'id'>) => colleague<VisitRecord>('GET', `api/v2/visits/${id}`)
const lanes = () => board.lanes.map(({ carerId }) => carerId)
const hasUnsaved = () => board.changes.byVisit.size > 0

beforeEach(async () => {
  dirtyState.drop()
  office = await openOffice('manager')
  colleague = await office.as('coordinator')
  board = new DayBoard(new Date(now()))
  await board.reload()
})

describe('a drop', () => {
  it('shows at once, changes the record after the answer, and picks up what a colleague has written', async () => {
    const [visit, carer] = [free(), lanes()[0]!]
    await colleague('PUT', `api/v2/visits/${visit.id}?updateRecurrence=ONLY_THIS`, {
      ...(await storedVisit(visit)),
      description: 'Ring twice',
    })
    const saving = board.allocate(visit, carer, at(15))
    const [drawn] = board.laneOf(carer).visits.filter((one) => board.stateOf(one) === 'saving')
    expect([drawn?.getPlannedStartTime(), visit.isAllocated(), hasUnsaved()]).toEqual([at(15), false, true])
    expect(await saving).toBe(true)
    expect(visit.toJSON()).toMatchObject({
      nurse_id: carer,
      plannedStartTime: at(15),
      description: 'Ring twice',
    })
    expect([await storedVisit(visit), hasUnsaved()]).toMatchObject([{ nurse_id: carer }, false])
    expect(board.unallocated).not.toContain(visit)
  })

  it('stays for Retry when the network fails, and is then sent only once', async () => {
    const [first, second, carer] = [free(), planned(), lanes()[0]!]
    const other = lanes().find((id) => !second.allocatedToUser(id))!
    office.network = lost
    await Promise.all([
      board.allocate(first, carer, at(15)),
      board.allocate(second, other, null, second.getCarerId()),
    ])
    expect([board.changes.failed.length, ofCarer(carer).includes(first.id)]).toEqual([2, true])
    office.network = (_request, go) => go()
    office.requests.length = 0
    await Promise.all([board.changes.retry(), board.changes.retry()])
    expect(office.requests).toEqual(Array(2).fill('PUT api/v2/visits/allocate'))
    expect([hasUnsaved(), (await storedVisit(second)).nurse_id]).toEqual([false, other])
  })

  it('counts as saved at once if only the answer was lost, and can go on to another carer', async () => {
    const stopFollowing = board.follow()
    const [visit, [first, second]] = [free(), lanes()]
    office.loseAnswers('PUT')
    await board.allocate(visit, first!, at(15))
    expect([hasUnsaved(), ofCarer(first!).includes(visit.id)]).toEqual([false, true])
    office.network = (_request, go) => go()
    expect(await board.allocate(visit, second!, null, first)).toBe(true)
    stopFollowing()
  })

  it('lets two clicks move on two days while it is being saved', async () => {
    const page = new PlanningPage({})
    const today = page.date
    page.board = board
    void board.allocate(free(), lanes()[0]!, at(15))
    await Promise.all([page.turn(1), page.turn(1)])
    expect(page.date).toEqual(getDayAfter(today, 2))
  })

  it('is saved before the user moves on to the next day; only a failed one raises a question', async () => {
    const [visit, carer] = [free(), lanes()[0]!]
    void board.allocate(visit, carer, at(15))
    expect([await mayLeave(), leaveQuestion.answer, hasUnsaved()]).toEqual([true, null, false])
    office.network = lost
    void board.release(visit)
    const leaving = mayLeave()
    await vi.waitFor(() => leaveQuestion.answer!(false))
    expect([await leaving, board.changes.failed.length]).toEqual([false, 1])
  })

  it("is refused when a colleague was quicker, and the colleague's version shows", async () => {
    const [visit, [mine, theirs]] = [free(), lanes()]
    const given = await colleague('PUT', 'api/v2/visits/allocate', {
      ...(await storedVisit(visit)),
      nurse_id: theirs,
      plannedStartTime: at(13),
      plannedEndTime: at(14),
    })
    expect(await board.allocate(visit, mine!, at(15))).toBe(false)
    expect([visit.getCarerId(), hasUnsaved()]).toEqual([theirs, false])

    await colleague('PUT', `api/v2/visits/${visit.id}?updateRecurrence=ONLY_THIS`, {
      ...given,
      status: 'STARTED',
    })
    expect(await board.release(visit)).toBe(false)
    expect([visit.getCarerId(), visit.get('status')]).toEqual([theirs, 'STARTED'])
  })

  it('removes the visit when a colleague has deleted it', async () => {
    const visit = free()
    await colleague('POST', 'api/v2/visits/delete?updateRecurrence=ONLY_THIS', await storedVisit(visit))
    expect(await board.allocate(visit, lanes()[0]!, at(15))).toBe(false)
    expect([board.visits.has(visit), hasUnsaved()]).toEqual([false, false])
  })

  it("sends only what it changes: a colleague's new time stays, and is never overwritten unseen", async () => {
    const visit = planned()
    const [main, length] = [visit.getCarerId()!, visit.getDuration() * TIME_MINUTE]
    const carer = lanes().find((id) => id !== main)!
    const from = (start: number) => ({ plannedStartTime: start, plannedEndTime: start + length })
    await colleague('PUT', 'api/v2/visits/allocate', { ...(await storedVisit(visit)), ...from(at(13)) })
    expect(await board.allocate(visit, main, at(16), main)).toBe(false)
    expect(visit.toJSON()).toMatchObject({ nurse_id: main, ...from(at(13)) })

    await colleague('PUT', 'api/v2/visits/allocate', { ...(await storedVisit(visit)), ...from(at(14)) })
    expect(await board.allocate(visit, carer, null, main)).toBe(true)
    expect(await storedVisit(visit)).toMatchObject({ nurse_id: carer, ...from(at(14)) })
  })

  it('stores an occurrence of a series only once, even if the first answer was lost', async () => {
    await board.show(getDayAfter(now(), 1))
    const visit = board.unallocated.find((one) => one.isNew() && one.getRequiredUsers() === 1)!
    const count = board.visits.length
    office.network = async ({ method }, go) => {
      const answer = await go()
      return method === 'GET' ? answer : lost()
    }
    await board.allocate(visit, lanes()[0]!)
    expect([board.changes.failed.length, visit.id]).toEqual([1, null])
    office.network = (_request, go) => go()
    await board.changes.retry()
    expect([visit.getCarerId(), hasUnsaved()]).toEqual([lanes()[0], false])
    await board.reload()
    expect([board.visits.length, board.visits.get(visit.id) === visit]).toEqual([count, true])
  })
})

it("fills the free place of a visit under way, but doesn't move the carer who is there", async () => {
  const { id } = planned()
  const path = `api/v2/visits/${id}?updateRecurrence=ONLY_THIS`
  await colleague('PUT', path, { ...(await storedVisit({ id })), requiredUsers: 2 })
  await colleague('PUT', path, { ...(await storedVisit({ id })), status: 'STARTED' })
  await board.reload()
  const visit = board.unallocated.find((one) => one.id === id)!
  const [main, view] = [visit.getCarerId()!, new DayView(board)]
  expect([view.canMove(visit, null), view.canMove(visit, main)]).toEqual([true, false])
  const helper = lanes().find((carer) => carer !== main)!
  expect(await board.allocate(visit, helper, at(15), null)).toBe(true)
  expect(await storedVisit({ id })).toMatchObject({
    nurse_id: main,
    additionalUsers: [helper],
    status: 'STARTED',
  })
})

it('keeps a released visit in its row until the back end has agreed', async () => {
  const visit = planned()
  const carer = visit.getCarerId()!
  const releasing = board.release(visit)
  expect(ofCarer(carer)).toContain(visit.id)
  await releasing
  expect([ofCarer(carer).includes(visit.id), board.unallocated.includes(visit)]).toEqual([false, true])
  expect(board.lanes.some(({ carerId }) => carerId === carer)).toBe(true)
})

describe("following colleagues' changes", () => {
  it('picks up new, changed and deleted visits, and drops a failed change once a colleague has changed the visit', async () => {
    const single = async (visit: Visit) => {
      const { id, ...copy } = await storedVisit(visit)
      const slot = { ...copy.recurrenceInfo, id: null, recurrenceId: null, recurrence: { frequency: null } }
      return colleague<VisitRecord>('POST', 'api/v2/visits', { ...copy, recurrenceInfo: slot })
    }
    const deleted = await single(free())
    await board.reload()
    const [changed, [mine, theirs]] = [free(), lanes()]
    expect(board.visits.get(deleted.id)).toBeDefined()
    office.network = lost
    await board.allocate(changed, mine!, at(15))
    office.network = (_request, go) => go()
    const record = await storedVisit(changed)
    await colleague('PUT', 'api/v2/visits/allocate', {
      ...record,
      nurse_id: theirs,
      plannedStartTime: at(16),
      plannedEndTime: at(17),
    })
    await colleague('POST', 'api/v2/visits/delete?updateRecurrence=ONLY_THIS', deleted)
    const added = await single(free())
    setTime(now() + TIME_MINUTE)
    drag.isOn = true
    board.visits.restartChangePoll()
    await vi.waitFor(() => expect(office.requests).toContain(`GET api/v2/visits/${added.id}`))
    await new Promise((resolve) => setTimeout(resolve, 150))
    expect(board.visits.get(added.id)).toBeUndefined()
    drag.isOn = false
    await vi.waitFor(() => expect(board.visits.get(added.id)).toBeDefined())
    board.visits.destroyUpdatingModel()
    expect([changed.getCarerId(), hasUnsaved()]).toEqual([theirs, false])
    expect(board.visits.get(deleted.id)).toBeUndefined()
  })

  it.each([
    ['at once', true, 0],
    ['within minutes if polls have no mark of it', false, 3 * TIME_MINUTE],
  ])("picks up a carer's absence that a colleague enters, %s", async (_when, hasMark, later) => {
    const [carer] = lanes()
    office.network = async ({ path }, go) => {
      const answer = await go()
      if (hasMark || !/ping|workDataRange/.test(path)) return answer
      const { seriesChanged: _, ...known } = (await answer.json()) as { seriesChanged: number }
      return new Response(JSON.stringify(known), answer)
    }
    await board.reload()
    const absence = { startTime: at(3), endTime: at(4), description: 'Sick' }
    await colleague('POST', `nurses/${carer}/interruptions`, absence)
    setTime(now() + later)
    office.requests.length = 0
    board.visits.restartChangePoll()
    await vi.waitFor(() => expect(board.absencesByCarer.get(carer!)).toHaveLength(1))
    board.visits.destroyUpdatingModel()
    expect(office.requests.map((request) => request.split('/')[2])).toEqual(['ping', 'workDataRange'])
  })

  it("picks up a colleague's changes to working times and to a client's no-go carers", async () => {
    const visit = planned()
    const [carer, client] = [visit.getCarerId()!, visit.getClientId()!]
    const planner = await office.as('manager')
    const { workSlots } = await planner('GET', `api/v2/workSlots/${at(0)}/${at(24)}?nurseId=${carer}`)
    for (const { id, rootId } of workSlots) await planner('DELETE', `workslots/${id ?? rootId}?from=${at(0)}`)
    const shift = { nurseId: carer, slotStartTime: at(3), slotEndTime: at(4) }
    await planner('POST', 'workslots', shift)
    await planner('PUT', `clients/${client}`, {
      ...(await planner('GET', `clients/${client}`)),
      unwantedNurses: [carer],
    })
    setTime(now() + 16 * TIME_MINUTE)
    board.visits.restartChangePoll()
    await vi.waitFor(() =>
      expect(board.laneOf(carer).workSlots.map((slot) => slot.toJSON())).toMatchObject([shift]),
    )
    await vi.waitFor(() => expect(visit.getObjections(carer)).toEqual(['unwanted']))
    board.visits.destroyUpdatingModel()
  })

  it.each([
    ['described', () => ({ description: 'Ring twice' }), 1, []],
    ['given to somebody else', (other: number) => ({ nurse_id: other }), 0, ['A colleague has changed']],
  ] as const)(
    'a drop that failed to save, of a visit that a colleague has since %s',
    async (_how, change, left, told) => {
      const visit = planned()
      const [main, mine, theirs] = [
        visit.getCarerId()!,
        ...lanes().filter((id) => !visit.allocatedToUser(id)),
      ] as [number, number, number]
      office.network = lost
      await board.allocate(visit, mine, null, main)
      office.network = (_request, go) => go()
      notifications.clean()
      const path = `api/v2/visits/${visit.id}?updateRecurrence=ONLY_THIS`
      await colleague('PUT', path, { ...(await storedVisit(visit)), ...change(theirs) })
      await board.reload()
      const words = notificationsStore
        .getState()
        .notifications.map(({ message }) => String(message).slice(0, 23))
      expect([board.changes.failed.length, words]).toEqual([left, told])
      await board.changes.retry()
      expect((await storedVisit(visit)).nurse_id).toBe(left ? mine : theirs)
    },
  )

  it('lists a visit as unfilled only while the client is at home', async () => {
    const visit = free()
    const path = `clients/${visit.getClientId()}/interruptions`
    const absence = { startTime: visit.getStartTime(), endTime: visit.getEndTime(), description: 'Hospital' }
    const poll = async (isOpen: boolean) => {
      board.visits.restartChangePoll()
      await vi.waitFor(() => expect(board.unallocated.includes(visit)).toBe(isOpen))
      board.visits.destroyUpdatingModel()
    }
    const { id } = await colleague('POST', path, absence)
    await poll(false)
    await colleague('DELETE', `${path}/${id}`)
    await poll(true)
  })

  it('keeps a visit that was stored while an older poll waited for a drag to end', async () => {
    drag.isOn = true
    board.visits.restartChangePoll()
    await vi.waitFor(() => expect(office.requests.join()).toContain('ping/manager'))
    await new Promise((resolve) => setTimeout(resolve, 150))
    const visit = free()
    const slot = { ...visit.get('recurrenceInfo'), id: null, recurrenceId: null, recurrence: {} }
    const added = await colleague<VisitRecord>('POST', 'api/v2/visits', {
      client_id: visit.getClientId(),
      recurrenceInfo: slot,
    })
    board.take([added])
    setTime(now() + TIME_MINUTE)
    const followed = vi.spyOn(board.visits, 'onPolled')
    drag.isOn = false
    await vi.waitFor(() => expect(followed).toHaveBeenCalled())
    board.visits.destroyUpdatingModel()
    expect(board.visits.get(added.id)).toBeDefined()
  })

  it('keeps a working time that was entered while the day was loading again', async () => {
    const [carer] = lanes()
    let enter = () => Promise.resolve()
    office.network = async (_request, go) => {
      const answer = await go()
      await enter()
      return answer
    }
    enter = async () => {
      enter = () => Promise.resolve()
      const planner = await office.as('manager')
      const hours = { nurseId: carer!, slotStartTime: at(3), slotEndTime: at(4) }
      board.addWorkSlot(new WorkSlot({ ...hours, id: await planner('POST', 'workslots', hours) }))
    }
    await board.reload()
    expect(board.laneOf(carer!).workSlots.some((slot) => slot.get('slotStartTime') === at(3))).toBe(true)
  })

  it('reloads the day when a series or many visits have changed, and leaves no stale visits behind', async () => {
    const poll = async (isThere: () => boolean) => {
      office.requests.length = 0
      board.visits.restartChangePoll()
      await vi.waitFor(() => expect(isThere()).toBe(true))
      board.visits.destroyUpdatingModel()
      expect(office.requests.filter((path) => path.includes('api/v2/visits/'))).toEqual([])
    }
    await board.show(getDayAfter(now(), 1))
    const visit = board.unallocated.find((one) => one.isNew() && one.getRecurrence()?.frequency)!
    const [count, { slotStartTime, slotEndTime }] = [board.visits.length, visit.get('recurrenceInfo')]
    const later = { slotStartTime: slotStartTime! + TIME_HOUR, slotEndTime: slotEndTime! + TIME_HOUR }
    await colleague('POST', 'api/v2/visits?updateRecurrence=ALL_RECURRING', {
      ...visit.toJSON(),
      recurrenceInfo: { ...visit.get('recurrenceInfo'), ...later },
    })
    await poll(() => visit.getStartTime() === later.slotStartTime)
    expect(board.visits).toHaveLength(count)

    const given = getReleasable(board)
    expect(given.length).toBeGreaterThan(30)
    await (
      await office.as('manager')
    )('PUT', 'api/v2/visits/releaseVisits', given)
    await poll(() => !getReleasable(board).length)
  })

  it('releases only visits that are in the row both when the question appears and when it is answered', async () => {
    const [visit, found] = [planned(), free()]
    const [carer, other] = [visit.getCarerId()!, lanes().find((id) => !visit.allocatedToUser(id))!]
    const mine = ofCarer(carer).length
    void askToRelease(board.laneOf(carer))
    const given = { ...(await storedVisit(visit)), nurse_id: other }
    board.take([await colleague('PUT', 'api/v2/visits/allocate', given)])
    await board.allocate(found, carer, at(23))
    asked.onAction()
    await vi.waitFor(() => expect(hasUnsaved()).toBe(false))
    expect(ofCarer(carer).length).toBeLessThan(mine)
    expect((await storedVisit(visit)).nurse_id).toBe(other)
    expect((await storedVisit(found)).nurse_id).toBe(carer)
  })

  it('never replaces a newer version by an older one, nor draws over a change that is being saved', async () => {
    const [visit, [mine, theirs]] = [free(), lanes()]
    const old = await storedVisit(visit)
    const newer = { ...old, nurse_id: theirs!, revisionTimestamp: old.revisionTimestamp! + 1 }
    const saving = board.allocate(visit, mine!, at(15))
    board.take([newer, old])
    expect([visit.getCarerId(), ofCarer(mine!).includes(visit.id)]).toEqual([theirs, true])
    await saving
    expect(visit.getCarerId()).toBe(mine)
  })
})

it("a carer doesn't count as working during an absence", async () => {
  const isAtWork = (id: number) => board.laneOf(id).isWorkingBetween(at(21), at(21.5))
  const carer = lanes().find(
    (id) => isAtWork(id) && board.laneOf(id).visits.every((visit) => visit.getEndTime()! <= at(21)),
  )!
  await colleague('POST', `nurses/${carer}/interruptions`, {
    description: 'Ill',
    startTime: at(21),
    endTime: at(24),
  })
  await board.show(new Date(now()))
  expect(isAtWork(carer)).toBe(false)
  expect(board.laneOf(carer).isWorkingBetween(at(20), at(21))).toBe(true)
})

it('tells two carers of the same name apart in the question about releasing their visits', () => {
  const [one, other] = board.lanes.map(({ carer }) => carer!)
  const { firstnames, lastname } = other!.attributes
  one!.set({ firstnames, lastname })
  for (const carer of [one!, other!]) {
    void askToRelease(board.laneOf(carer.id!))
    expect(asked.text).toContain(`(${carer.get('employeeId')})`)
  }
})

it("doesn't release tonight's visits together with tomorrow's", async () => {
  const isHomeBy = (hours: number) => (id: number) =>
    board.laneOf(id).visits.every((visit) => visit.getEndTime()! <= at(hours))
  const nurse_id = lanes().find(isHomeBy(22))!
  const slot = { slotStartTime: at(22), slotEndTime: at(30), duration: 480, recurrence: { frequency: null } }
  const client_id = planned().getClientId()
  const { id } = await colleague('POST', 'api/v2/visits', { client_id, nurse_id, recurrenceInfo: slot })
  await board.show(getDayAfter(now(), 1))
  expect(ofCarer(nurse_id)).toContain(id)
  expect(getReleasable(board)).not.toContain(id)
  void askToRelease(board.laneOf(nurse_id))
  asked.onAction()
  await vi.waitFor(() => expect(hasUnsaved()).toBe(false))
  expect((await storedVisit({ id })).nurse_id).toBe(nurse_id)
})

it('loads only the first and the last day when the user clicks through several', async () => {
  office.requests.length = 0
  await Promise.all([1, 2, 3, 4].map((days) => board.show(getDayAfter(now(), days))))
  const asked = office.requests.filter((path) => path.includes('workDataRange'))
  expect(asked.map((path) => Number(path.split('/').at(-2)))).toEqual(
    [1, 4].map((days) => getDayAfter(now(), days).getTime()),
  )
  expect(board.state).toBe('ready')
})

it('shows the visits of a client who has just joined the team', async () => {
  board.setTeam(2)
  const given = board.shownVisits.find((visit) => visit.isClientVisit())!
  const client = await colleague('POST', 'clients', {
    firstnames: 'Una',
    lastname: 'New',
    teamsForClient: [2],
  })
  const slot = {
    ...given.get('recurrenceInfo'),
    id: null,
    recurrenceId: null,
    recurrence: { frequency: null },
  }
  const { id } = await colleague('POST', 'api/v2/visits', {
    client_id: client.id,
    recurrenceInfo: slot,
  })
  board.take([await storedVisit({ id })])
  await vi.waitFor(() => expect(board.unallocated.map((visit) => visit.id)).toContain(id))
})

it('has a row for a new carer who works that day', async () => {
  const planner = await office.as('manager')
  const { id } = await planner('POST', 'nurses', { username: 'una', firstnames: 'Una', lastname: 'New' })
  await planner('POST', 'workslots', { nurseId: id, slotStartTime: at(8), slotEndTime: at(16) })
  await board.reload()
  await vi.waitFor(() => expect(lanes()).toContain(id))
})

it("keeps showing a released visit to another team's client while it has no carer", async () => {
  board.setTeam(2)
  const isOfOthers = (visit: Visit) =>
    !vl.clientCollection?.get(visit.getClientId())?.getTeamsForClient()?.includes(2)
  const visit = board.shownVisits.find((one) => getReleasable(board).includes(one.id!) && isOfOthers(one))!
  const carer = visit.getCarerId()!
  const ofOthers = countOfOthers(board)
  await board.release(visit)
  expect([board.unallocated.includes(visit), ofOthers - countOfOthers(board)]).toEqual([true, 1])
  board.setTeam(1)
  board.setTeam(2)
  expect([board.unallocated.includes(visit), lanes().includes(carer)]).toEqual([false, true])
})

it('a week reloads when its window gets the focus', async () => {
  const week = new WeekBoard(new Date(now()))
  await week.reload()
  const stop = week.follow()
  const visit = planned()
  const other = lanes().find((id) => !visit.allocatedToUser(id))!
  await colleague('PUT', 'api/v2/visits/allocate', { ...(await storedVisit(visit)), nurse_id: other })
  setTime(now() + TIME_MINUTE)
  vent.fire('global:focus')
  await vi.waitFor(() => expect(week.visits.get(visit.id)?.getCarerId()).toBe(other))
  stop()
})

it('has no unsaved changes left once it is closed', async () => {
  office.network = lost
  const saving = board.allocate(free(), lanes()[0]!, at(15))
  board.close()
  await saving
  board.take([])
  expect([hasUnsaved(), vl.dirty]).toEqual([false, null])
})

it("shows a team's carers and those who help it out, then the carers added by hand", () => {
  const everybody = lanes()
  board.setTeam(2)
  const ofTeam = lanes()
  expect(ofTeam.length).toBeLessThan(everybody.length)
  const stranger = everybody.find((id) => !ofTeam.includes(id))!
  board.addCarer(stranger)
  expect(lanes()).toEqual([...ofTeam, stranger])
  board.setTeam('all')
  expect(lanes()).toEqual(everybody)
})
