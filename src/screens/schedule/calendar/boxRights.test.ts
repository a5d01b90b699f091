import { runInAction } from 'mobx'
import { beforeEach, expect, test } from 'vitest'
import { setTime } from '../../../common/clock'
import { vl } from '../../../common/vl'
import { Visit } from '../../../model/visit/Visit'
import type {
  AdditionalNurseActivityRecord,
  TaskTypeRecord,
  VisitRecord,
} from '../../../model/visit/VisitRecord'
import { getBoxRights, type BoxRights, type CalendarKind } from './boxRights'

const at = (day: number, hour = 0) => new Date(2026, 4, day, hour).getTime()
beforeEach(() => setTime(at(6, 12)))

function make(start: number, end: number, more: Partial<VisitRecord> = {}) {
  const visit = new Visit({ id: 1, ...more })
  return visit.set({
    'recurrenceInfo.id': 1,
    'recurrenceInfo.slotStartTime': start,
    'recurrenceInfo.slotEndTime': end,
  })
}
const task = { taskType: { type: 'CARER_TASK' } as TaskTypeRecord, nurse_id: 3 }
const begun = [{ nurseId: 4, status: 'STARTED' } as AdditionalNurseActivityRecord]
const client: CalendarKind = { mode: 'client' }
const manager = 'ROLE_MANAGER'

test.each<[string, string, CalendarKind, Visit, Partial<BoxRights>]>([
  [
    'a planned visit takes services',
    manager,
    client,
    make(at(6, 14), at(6, 15), { nurse_id: 3 }),
    { opens: true, isReadOnly: false, moves: false, takes: ['service'] },
  ],
  [
    'one that ended at midnight is read-only',
    manager,
    client,
    make(at(5, 23), at(6), { nurse_id: 3 }),
    { opens: true, isReadOnly: true, takes: [] },
  ],
  [
    'one that an additional carer has begun',
    manager,
    client,
    make(at(7), at(8), { nurse_id: 3, additionalNurseActivities: begun }),
    { isReadOnly: true, takes: [] },
  ],
  [
    'every visit in a carer’s week',
    manager,
    { mode: 'nurse' },
    make(at(7), at(8), { nurse_id: 3 }),
    { opens: true, isReadOnly: true },
  ],
  [
    'a window of earlier today',
    manager,
    client,
    make(at(6, 8), at(6, 9)),
    { isReadOnly: false, moves: true, takes: ['service', 'carer'] },
  ],
  [
    'a window of yesterday',
    manager,
    client,
    make(at(5, 8), at(5, 9)),
    { opens: true, isReadOnly: true, moves: false, takes: [] },
  ],
  [
    'on the phone',
    'ROLE_CARER',
    { mode: 'client', mobile: true },
    make(at(7), at(8)),
    { opens: true, isReadOnly: true, moves: false },
  ],
  ['a task moves', manager, { mode: 'nurse' }, make(at(7), at(8), task), { opens: true, moves: true }],
  [
    'a task that is done opens nothing',
    manager,
    { mode: 'nurse' },
    make(at(7), at(8), { ...task, status: 'OK' }),
    { opens: false },
  ],
  [
    'carers can neither open nor move tasks',
    'ROLE_CARER',
    { mode: 'nurse' },
    make(at(7), at(8), task),
    { opens: false, moves: false },
  ],
  [
    'contacts can only look',
    'ROLE_CONTACT',
    client,
    make(at(7), at(8)),
    { opens: false, moves: false, takes: [] },
  ],
])('%s', (_what, role, kind, visit, rights) => {
  runInAction(() => (vl.userRole = role))
  expect(getBoxRights(visit, kind)).toMatchObject(rights)
})

test("a window without a series can't be opened or changed", () => {
  runInAction(() => (vl.userRole = manager))
  const visit = make(at(7), at(8)).set({ 'recurrenceInfo.id': null })
  expect(getBoxRights(visit, client)).toMatchObject({ opens: false, moves: false, takes: [] })
})
