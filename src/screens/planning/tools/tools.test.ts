import { expect, it, vi } from 'vitest'
import { now } from '../../../common/clock'
import { TIME_HOUR } from '../../../common/constants'
import { getDayAfter } from '../../../common/dates'
import { vl } from '../../../common/vl'
import { openOffice } from '../../../model/office.fixture'
import { getUserSettings } from '../../../model/sharedData'
import { getUserProperty } from '../../../model/settings/userProperties'
import type { Visit } from '../../../model/visit/Visit'
import { getVisitKey } from '../../../model/visit/VisitsByCarer'
import { WorkSlot } from '../../../model/work/WorkSlot'
import { NewWorkingTime } from '../../../ui/people'
import { DayBoard } from '../DayBoard'
import { carersOf, type Team } from '../TeamFilter'
import { WeekBoard } from '../WeekBoard'
import { optimizeAll, optimizePreferred } from './assignVisits'
import { copyDay } from './copyDay'
import { CurrentlyRunningOptimizationModel } from './CurrentlyRunningOptimizationCollection'
import { getOpenDays } from './openDays'
import { makePreview } from './makePreview'
import { getReleasable, releaseVisible } from './releaseVisible'
import { saveShift } from './saveShift'
import { VisitSuggestionModel } from './VisitSuggestionModel'

vi.mock('../../../ui/drag', () => ({ isDragging: () => false }))

const tomorrow = () => getDayAfter(now(), 1)
/** Names visits by series and occurrence, which stay the same when a visit is stored. */
const namesOf = ({ visits }: DayBoard) =>
  visits.map((visit) => {
    const { recurrenceId, origSlotStart } = visit.getRecurrenceInfo()
    return `${recurrenceId}/${origSlotStart}`
  })

it('fills a day with one tool after another without duplicating a visit', async () => {
  await openOffice('manager', { demoDays: 8 })
  await getUserSettings()
  const board = new DayBoard(tomorrow())
  await board.reload()
  const [before, names] = [board.unallocated.length, namesOf(board)]
  await optimizePreferred(board)
  const between = board.unallocated.length
  await optimizeAll(board)
  expect(between).toBeLessThan(before)
  expect(board.unallocated.length).toBeLessThan(between)
  expect(namesOf(board).toSorted()).toEqual(names.toSorted())
  expect(getUserProperty('defaultOptimizationSelection')).toBe('optimizeAll')

  // A colleague sees the same.
  const other = new DayBoard(tomorrow())
  await other.reload()
  expect(other.unallocated).toHaveLength(board.unallocated.length)
})

it("releases the visits on the board that haven't begun, but not on closed days", async () => {
  await openOffice('manager')
  const board = new WeekBoard(new Date(now()))
  await board.reload()
  const all = getReleasable(board)
  const begun = board.visits.filter((visit) => !visit.isNotStartedByAnyone()).map(({ id }) => id)
  expect(all.length).toBeGreaterThan(50)
  expect(all.filter((id) => begun.includes(id))).toEqual([])

  const settings = vl.settings()
  settings.set('properties', [
    ...settings.get('properties').filter(({ name }) => name !== 'disableEditingPastVisits'),
    { name: 'disableEditingPastVisits', value: 'true' } as never,
  ])
  const today = getDayAfter(now(), 0).getTime()
  const starts = getReleasable(board).map((id) => board.visits.get(id)!.getStartTime()!)
  expect(Math.min(...starts)).toBeGreaterThanOrEqual(today)
  expect(getOpenDays(board)?.start.getTime()).toBe(today)
  expect(getOpenDays(new DayBoard(getDayAfter(now(), -1)))).toBeNull()
})

it.each([
  ['assigned', optimizePreferred],
  ['released', (board: DayBoard) => releaseVisible(board, getReleasable(board))],
])('shows at once which visits were %s if only the answer was lost', async (_, act) => {
  const office = await openOffice('manager')
  await getUserSettings()
  const board = new DayBoard(tomorrow())
  await board.reload()
  const stopFollowing = board.follow()
  const before = board.unallocated.length
  const path = /preferred|releaseVisits/i
  office.network = async (request, go) => {
    const answer = await go()
    if (path.test(request.path)) throw new TypeError('Failed to fetch')
    return answer
  }
  await act(board).catch(() => undefined)
  await vi.waitFor(() => expect(board.unallocated.length).not.toBe(before))
  stopFollowing()
})

it("doesn't release a visit that its carer has begun meanwhile", async () => {
  // The board reads from the document whether something is being dragged.
  vi.stubGlobal('document', { documentElement: { dataset: {} } })
  const office = await openOffice('manager')
  const board = new DayBoard(tomorrow())
  await board.reload()
  const id = getReleasable(board)[0]!
  const carer = await office.as('carer1')
  office.network = async ({ path }, go) => {
    if (path.endsWith('releaseVisits'))
      await carer('PUT', `visits/${id}`, { ...board.visits.get(id)!.toJSON(), status: 'STARTED' })
    return go()
  }
  await expect(releaseVisible(board, getReleasable(board))).rejects.toThrow('error 400')
  office.network = (_request, go) => go()
  expect(getReleasable(board).length).toBeGreaterThan(30)
  await releaseVisible(board, getReleasable(board))
  expect(getReleasable(board)).toEqual([])
  expect(board.visits.get(id)!.isAllocated()).toBe(true)
})

it("doesn't release a visit that a colleague has given to another team's carer, or found a carer for, while the dialog was open", async () => {
  vi.stubGlobal('document', { documentElement: { dataset: {} } })
  const office = await openOffice('manager')
  const board = new DayBoard(tomorrow(), 1)
  await board.reload()
  const { id } = board.shownVisits.find(
    (visit) => getReleasable(board).includes(visit.id!) && !board.filter.hasClient(visit),
  )!
  const open = board.unallocated.find((visit) => !visit.isAllocated() && board.filter.hasClient(visit))!
  const [stranger, own] = ['3', '1'].map(
    (team) => vl.nurseCollection!.find((carer) => String(carer.getTeamsForNurse()) === team)!.id,
  )
  const colleague = await office.as('coordinator')
  await colleague('PUT', 'api/v2/visits/allocate', { id, nurse_id: stranger })
  const { slotStartTime: plannedStartTime, slotEndTime: plannedEndTime } = open.getRecurrenceInfo()
  const found = { ...open.toJSON(), nurse_id: own, plannedStartTime, plannedEndTime }
  await colleague('POST', 'api/v2/visits?updateRecurrence=ONLY_THIS', found)
  await releaseVisible(board, getReleasable(board))
  await board.reload()
  const left = getReleasable(board).map((one) => board.visits.get(one)!)
  expect(left.map((visit) => visit.matchesToVisit(open))).toEqual([true])
  expect(board.visits.get(id)!.getCarerId()).toBe(stranger)
})

it("doesn't release a visit of the week that a colleague has found a carer for behind the dialog", async () => {
  vi.stubGlobal('document', { documentElement: { dataset: {} } })
  const office = await openOffice('manager')
  const board = new WeekBoard(tomorrow())
  await board.reload()
  const agreed = getReleasable(board)
  const open = board.visits.find((visit) => !visit.isAllocated() && visit.getStartTime()! > +tomorrow())!
  const { slotStartTime: plannedStartTime, slotEndTime: plannedEndTime } = open.getRecurrenceInfo()
  const carer = { nurse_id: vl.nurseCollection!.models[0]!.id, plannedStartTime, plannedEndTime }
  const colleague = await office.as('coordinator')
  const found = { ...open.toJSON(), ...carer }
  const { id } = await colleague('POST', 'api/v2/visits?updateRecurrence=ONLY_THIS', found)
  await board.reload()
  await releaseVisible(board, agreed)
  expect(getReleasable(board)).toEqual([id])
})

it('copies a day on the second attempt when a colleague was quicker, and counts what it left out', async () => {
  vi.stubGlobal('document', { documentElement: { dataset: {} } })
  const office = await openOffice('manager', { demoDays: 8 })
  const colleague = await office.as('coordinator')
  const board = new DayBoard(tomorrow())
  await board.reload()
  await releaseVisible(board, getReleasable(board))
  board.setTeam(1)
  const model = await new VisitSuggestionModel({ day: board.startDate, team: 1 }).fetch()
  const suggested = () => model.getCollection(model.getMatches()[0]!.key)
  const [first, second] = suggested().filter((visit) => visit.getRequiredUsers() === 1)
  const give = (visit: Visit, change: object) =>
    colleague('POST', 'api/v2/visits?updateRecurrence=ONLY_THIS', { ...visit.toJSON(), ...change })
  await give(first!, {})
  await expect(copyDay(board, suggested())).rejects.toThrow('error 400')
  expect(board.visits.filter((visit) => visit.matchesToVisit(first!))[0]?.isAllocated()).toBe(true)

  const stranger = vl.clientCollection!.find((client) => client.getTeamsForClient()[0] === 2)!
  const slot = { ...second!.get('recurrenceInfo'), id: null, recurrenceId: null, recurrence: {} }
  await give(second!, { id: null, client_id: stranger.id, recurrenceInfo: slot })
  const [start, end] = [board.startDate, board.endDate].map(Number)
  expect(await copyDay(board, suggested().setOverwrite(start!, end!))).toBe(1)
  const isGiven = (visit: Visit) => !!board.visits.find((one) => one.matchesToVisit(visit))?.isAllocated()
  expect(
    suggested()
      .filter((visit) => !isGiven(visit))
      .map(({ id }) => id),
  ).toEqual([second!.id])
})

it.each<Team>(['all', 1])('previews the day as the copy leaves it, team %s', async (team) => {
  vi.stubGlobal('document', { documentElement: { dataset: {} } })
  await openOffice('manager', { demoDays: 8 })
  const board = new DayBoard(tomorrow(), team)
  await board.reload()
  const model = await new VisitSuggestionModel({ day: board.startDate, team }).fetch()
  const suggested = model.getCollection(model.getMatches()[0]!.key)
  const carers = ({ shownVisits }: DayBoard) =>
    Object.fromEntries(shownVisits.map((visit) => [getVisitKey(visit), carersOf(visit)]))
  const [before, preview] = [carers(board), carers(makePreview(board, suggested.models))]
  const [start, end] = [board.startDate, board.endDate].map(Number)
  expect(await copyDay(board, suggested.setOverwrite(start!, end!))).toBe(0)
  expect(preview).toEqual(carers(board))
  expect(preview).not.toEqual(before)
})

it('previews no visit as kept if the back end may release the whole day', async () => {
  vi.stubGlobal('document', { documentElement: { dataset: {} } })
  await openOffice('manager')
  const board = new DayBoard(tomorrow())
  await board.reload()
  const { id } = board.visits.find(
    (visit) => visit.isAllocated() && visit.getStartTime()! > Number(board.startDate),
  )!
  const isKept = () => makePreview(board, []).visits.get(id)!.isAllocated()
  expect(isKept()).toBe(true)
  vl.settings().set({ properties: [] })
  expect(isKept()).toBe(false)
})

/** A board on which a carer has no working time yet. */
async function openFreeLane() {
  vi.stubGlobal('document', { documentElement: { dataset: {} } })
  const office = await openOffice('manager')
  const colleague = await office.as('manager')
  const board = new DayBoard(getDayAfter(now(), 3))
  await board.reload()
  const nurseId = vl.nurseCollection!.find((carer) => !board.laneOf(carer.id!).workSlots.length)!.id!
  const at = (hour: number) => board.startDate.getTime() + hour * TIME_HOUR
  return { office, colleague, board, nurseId, at }
}

it('saves a shift only once when an answer was lost, and keeps the end that a colleague has changed', async () => {
  const { office, colleague, board, nurseId, at } = await openFreeLane()
  const fresh = new WorkSlot({ nurseId, slotStartTime: at(8), slotEndTime: at(16) })
  const shifts = async () =>
    (await colleague('GET', `api/v2/workSlots/${at(0)}/${at(24)}?nurseId=${nurseId}`)).workSlots
  const added = new NewWorkingTime()
  office.loseAnswers()
  await expect(saveShift(board, fresh, { start: '08:00', end: '16:00' }, added)).rejects.toThrow('workslots')
  office.network = (_request, go) => go()
  expect(await saveShift(board, fresh, { start: '08:00', end: '16:00' }, added)).toBe(true)
  expect(await shifts()).toMatchObject([{ slotStartTime: at(8), slotEndTime: at(16) }])

  const [seen] = board.laneOf(nurseId).workSlots
  await colleague('PUT', `workslots/${seen!.id}`, { slotEndTime: at(18) })
  await saveShift(board, seen!, { start: '09:00', end: '16:00' }, new NewWorkingTime())
  expect(await shifts()).toMatchObject([{ slotStartTime: at(9), slotEndTime: at(18) }])
})

it.each(['never arrived', 'arrived without an answer'])(
  'a new shift with corrected times takes the place of the first one, which %s',
  async (fault) => {
    const { office, colleague, board, nurseId, at } = await openFreeLane()
    const fresh = new WorkSlot({ nurseId, slotStartTime: at(8), slotEndTime: at(12) })
    const added = new NewWorkingTime()
    office.network = async (_request, go) => {
      if (fault !== 'never arrived') await go()
      throw new TypeError('Failed to fetch')
    }
    await expect(saveShift(board, fresh, { start: '08:00', end: '12:00' }, added)).rejects.toThrow(
      'workslots',
    )
    office.network = (_request, go) => go()
    expect(await saveShift(board, fresh, { start: '13:00', end: '17:00' }, added)).toBe(true)
    const { workSlots } = await colleague('GET', `api/v2/workSlots/${at(0)}/${at(24)}?nurseId=${nurseId}`)
    expect(workSlots).toMatchObject([{ slotStartTime: at(13), slotEndTime: at(17) }])
  },
)

it('lists the past days that match best, with whole percentages', () => {
  const model = new VisitSuggestionModel({ day: new Date(now()), team: 7 })
  model.set({ slots: 8, matches: { 1000000000000: 1, 1100000000000: 6, 1200000000000: 6 } })
  expect(model.getMatches().map(({ key, percentage }) => [key, percentage])).toEqual([
    ['1100000000000', 75],
    ['1200000000000', 75],
    ['1000000000000', 13],
  ])
  expect(model.url()).toMatch(/\?limit=\d+&team=7$/)
})

it.each([
  ['all teams', { teamIds: null }, [3], true],
  ['one of the shown teams', { teamIds: [3] }, [5, 3], true],
  ['another team', { teamIds: [3] }, [5], false],
  ['no teams, while all are shown', {}, 'all', true],
  ['a day that ends as the shown one begins', { startDate: 500, endDate: 1000 }, 'all', false],
] as const)('a smart assignment for %s', (_case, job, selectedTeams, concerns) => {
  const model = new CurrentlyRunningOptimizationModel({ startDate: 1000, endDate: 1999, ...job } as never)
  const board = { startDate: new Date(1000), endDate: new Date(2000), selectedTeams }
  expect(model.concerns(board as never)).toBe(concerns)
})
