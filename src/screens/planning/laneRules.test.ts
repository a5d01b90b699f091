import { beforeEach, expect, test } from 'vitest'
import { setTenantSettings } from '../../common/tenantSettings.fixture'
import { vl } from '../../common/vl'
import { ClientCollection } from '../../model/client/ClientCollection'
import { Nurse } from '../../model/user/Nurse'
import { NurseCollection } from '../../model/user/NurseCollection'
import { Visit } from '../../model/visit/Visit'
import type { VisitRecord } from '../../model/visit/VisitRecord'
import { inBoardOrder } from './carerOrder'
import { getFaceTime, getScaledValue, getWorkAmount } from './faceTime'
import { getMatches } from './matches'
import { findOverlapping, packVisits } from './overlaps'
import { getTravelBars } from './travelBars'
import { getBoxState, getWarnings } from './visitState'

const day = new Date(2027, 2, 10)
const at = (hour: number, minute = 0) => new Date(2027, 2, 10, hour, minute).getTime()
const [anna, ben, cleo] = [1, 2, 3]

let lastId = 0
const visit = (start: number, end: number, values: Partial<VisitRecord> = {}) =>
  new Visit({
    id: ++lastId,
    client_id: 7,
    nurse_id: anna,
    plannedStartTime: at(0, start * 60),
    plannedEndTime: at(0, end * 60),
    recurrenceInfo: {
      slotStartTime: at(8),
      slotEndTime: at(20),
      duration: 60,
    } as VisitRecord['recurrenceInfo'],
    ...values,
  })

beforeEach(() => {
  setTenantSettings({})
  const address = { latitude: 60, longitude: 25 }
  const clients = new ClientCollection([
    { id: 7, nurses: [ben], unwantedNurses: [cleo], clientAddress: address as never },
  ])
  const carers = new NurseCollection([{ id: anna }, { id: ben }, { id: cleo }])
  Object.assign(vl, { clientCollection: clients, nurseCollection: carers })
})

test.each<[string, [number, number][], number[]]>([
  [
    'the later one',
    [
      [8, 9],
      [8.5, 9.5],
    ],
    [1],
  ],
  [
    'the shorter of two that begin together',
    [
      [8, 9],
      [8, 8.5],
    ],
    [1],
  ],
  [
    'the one that was stored later of two equal ones',
    [
      [8, 9],
      [8, 9],
    ],
    [1],
  ],
  [
    'none when one begins at the end of the other',
    [
      [8, 9],
      [9, 10],
    ],
    [],
  ],
])('which of two overlapping visits is marked: %s', (_, spans, marked) => {
  const visits = spans.map(([start, end]) => visit(start, end))
  expect([...findOverlapping(visits)].map((one) => visits.indexOf(one))).toEqual(marked)
})

test('unfilled visits share rows, and keep theirs when others come and go', () => {
  const [a, b, c, d] = [
    [9, 11],
    [10, 12],
    [11, 12],
    [8, 9],
  ].map(([start, end]) => visit(start!, end!, { requiredUsers: 2 }))
  const rows = packVisits([a!, b!, c!], day)
  expect(rows).toEqual([[a, c], [b]])
  expect(packVisits([b!, c!, d!], day, rows)).toEqual([[c, d], [b]])
})

test("rows are sorted by the carers' team ids as text, then by name", () => {
  const carer = (lastname: string, teamsForNurse: number[]) =>
    new Nurse({ id: ++lastId, lastname, teamsForNurse })
  const [added, none, three, threeToo, thirtyOne, both] = [
    carer('Aalto', [3]),
    carer('Aho', []),
    carer('Ó Briain', [3]),
    carer('Virtanen', [3]),
    carer('Ylitalo', [31]),
    carer('Zetterberg', [3, 5]),
  ]
  const order = inBoardOrder([added, none, threeToo, three, thirtyOne, both], (one) => one === added)
  expect(order).toEqual([both, thirtyOne, three, threeToo, none, added])
})

const span = (start: number, end: number) => ({ start: at(start), end: at(end) })

test.each([
  ['no working time', [], 8],
  ['a night shift of the day before', [span(-2, 6)], 6],
  ['working time on other days only', [span(-5, -1)], 8],
])('the working time of a day with %s', (_, spans, hours) => {
  expect(getWorkAmount(spans, day)).toBe(hours * 3_600_000)
})

test('the face time counts client visits only, and done ones by their reported times when those are shown', () => {
  const task = { type: 'CARER_TASK', taskName: null, visitPlannedLocation: null } as const
  const done = { status: 'OK', actualStartTime: at(8), actualEndTime: at(12) } as const
  const visits = [visit(8, 10, done), visit(10, 12), visit(12, 16, { taskType: task })]
  const face = (showReportedTimes: boolean) =>
    getFaceTime({ visits, workingSpans: [], carerId: anna, dayStart: day, showReportedTimes })
  expect([face(false), face(true)]).toEqual([50, 75])
})

test('a night visit and its shift are split between the two days', () => {
  const [visits, workingSpans] = [[visit(22, 30)], [span(22, 30)]]
  const faceOn = (dayStart: Date) =>
    getFaceTime({ visits, workingSpans, carerId: anna, dayStart, showReportedTimes: false })
  expect([day, new Date(2027, 2, 11)].map(faceOn)).toEqual([100, 100])
})

test.each([
  [0, 'rgba(0, 0, 0, 0.2)'],
  [39, 'rgba(255, 0, 0, 1)'],
  [50, 'rgba(170, 66, 0, 1)'],
  [60, 'rgba(85, 133, 0, 1)'],
  [113, 'rgba(0, 200, 0, 1)'],
])('the colour of %i %%', (percentage, colour) => {
  expect(getScaledValue(percentage)).toBe(colour)
})

test.each([
  ['often there', 10, 10, 3],
  ['more than two thirds as often', 7, 10, 3],
  ['half as often', 5, 10, 2],
  ['once', 1, 10, 1],
  ['never', 0, 10, 0],
  ['nobody has been there', 0, 0, 3],
])('stars for earlier visits to the client: %s', (_, own, most, stars) => {
  const counts = [
    { nurseId: anna, clientId: 7, visitCount: own },
    { nurseId: ben, clientId: 7, visitCount: most },
    { nurseId: 99, clientId: 7, visitCount: 50 },
  ]
  const matches = getMatches(visit(8, 9), [anna, ben, cleo], counts)
  expect([anna, ben, cleo].map((id) => matches.get(id))).toEqual([stars, 'preferred', 'unwanted'])
})

test.each<[string, Partial<VisitRecord>, number, string]>([
  ['at the limit', {}, at(10, 15), 'planned'],
  ['past it', {}, at(10, 16), 'late'],
  ['cancelled', { status: 'CANCELLED' }, at(12), 'cancelled'],
  ['opened again', { status: 'RESTARTED' }, at(12), 'started'],
])('a visit planned for 10:00: %s', (_, values, time, state) => {
  expect(getBoxState(visit(10, 11, values), anna, time)).toBe(state)
})

test('the warnings name everything that is wrong, and a no-go carer only once', () => {
  const wrong = visit(21, 22, {
    nurse_id: cleo,
    additionalUsers: [cleo],
    requiredCompliances: [5],
    verificationError: {},
  })
  const warnings = getWarnings(wrong, { carerId: cleo, isWorkingBetween: () => false, time: at(23) })
  expect(warnings).toEqual([
    'Outside work hours!',
    'Visit off schedule!',
    'Check-in/out location detected is outside acceptable area',
    'No-go carer for client!',
    'Carer has no required compliance!',
    'Should have started already!',
  ])
  expect(
    getWarnings(visit(10, 11), { carerId: null, isWorkingBetween: (id) => id === anna, time: at(9) }),
  ).toEqual([])
})

test('travel is drawn to the visits before and after, and no longer than an hour', () => {
  const somewhere = (latitude: number) =>
    ({
      taskType: { type: 'CLIENT_VISIT', taskName: null, visitPlannedLocation: { latitude, longitude: 25 } },
    }) as never
  const box = (start: number, latitude: number) => ({
    visit: visit(start, start + 1, somewhere(latitude)),
    start,
    length: 1,
  })
  const [first, before, after] = [box(7, 60), box(8, 60.09), box(12, 62)]
  const bars = getTravelBars(box(10, 60), [first, before, after])
  expect(
    bars.map(({ visit: neighbour, side, hours, gap }) => [neighbour, side, Math.round(hours * 100), gap]),
  ).toEqual([
    [before.visit, 'after', 25, 1],
    [after.visit, 'before', 100, 1],
  ])
})
