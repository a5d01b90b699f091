import { afterEach, expect, test } from 'vitest'
import { setClock, setTime } from '../../../common/clock'
import { Visit } from '../../../model/visit/Visit'
import type { TaskTypeRecord, VisitRecord } from '../../../model/visit/VisitRecord'
import { WorkSlot } from '../../../model/work/WorkSlot'
import type { Lane } from '../Lane'
import { getAbsenceStart } from './getAbsenceStart'

afterEach(() => setClock())

const at = (hours: number) => new Date(2027, 2, 10, 0, hours * 60).getTime()
type Span = [from: number, until: number, values?: Partial<VisitRecord>]
const done = { status: 'OK' } as const

test.each<[string, number, { shift?: Span; visits?: Span[] }, number]>([
  ['before the first visit', 6.75, { shift: [7, 15], visits: [[7, 8]] }, 7],
  ['before a late shift', 6, { shift: [14, 22], visits: [[15, 16]] }, 8],
  ['with a visit before the shift', 6, { shift: [9, 15], visits: [[7.5, 8]] }, 7.5],
  [
    'after the first visits',
    11,
    {
      shift: [7, 15],
      visits: [
        [7, 10.5, done],
        [12, 13],
      ],
    },
    10.5,
  ],
  ['when a visit is overdue', 8, { shift: [7, 15], visits: [[7, 7.5]] }, 7],
  [
    'during a day at the office',
    9,
    {
      shift: [8, 16],
      visits: [
        [8, 16, { taskType: { type: 'CARER_TASK' } as TaskTypeRecord }],
        [10, 11],
      ],
    },
    10,
  ],
  [
    'for the next day',
    -12,
    {
      shift: [7, 15],
      visits: [
        [-2, 6],
        [7, 8],
      ],
    },
    7,
  ],
  ['in a night that has begun', 0.5, { visits: [[-2, 6]] }, -2],
  ['on a free day', 6, {}, 8],
])('an absence entered %s', (_, time, { shift, visits = [] }, start) => {
  setTime(at(time))
  const lane = {
    carerId: 1,
    board: { startDate: new Date(at(0)) },
    workSlots: shift ? [new WorkSlot({ slotStartTime: at(shift[0]), slotEndTime: at(shift[1]) })] : [],
    visits: visits.map(
      ([from, until, values]) =>
        new Visit({ nurse_id: 1, plannedStartTime: at(from), plannedEndTime: at(until), ...values }),
    ),
  }
  expect(getAbsenceStart(lane as unknown as Lane)).toBe(at(start))
})
