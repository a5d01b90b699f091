import { autorun, observable } from 'mobx'
import { expect, it } from 'vitest'
import { Visit } from './Visit'
import { getVisitKey, VisitsByCarer } from './VisitsByCarer'

it('moving a visit between two carers only redraws their rows', () => {
  const visits = observable.array(
    [1, 2, 3].map((id) => new Visit({ id, nurse_id: id, additionalUsers: id === 3 ? [1] : [] })),
    { deep: false },
  )
  const lanes = new VisitsByCarer(() => visits)
  const drawn: (number | null)[] = []
  for (const carer of [1, 2, 3, null])
    autorun(() => {
      lanes.of(carer)
      drawn.push(carer)
    })
  expect(lanes.of(1).map(({ id }) => id)).toEqual([1, 3])
  drawn.length = 0
  visits[1]!.set('nurse_id', 3)
  expect(drawn).toEqual([2, 3])
  drawn.length = 0
  visits[1]!.set({ notes: 'Slept well', nurse_id: 3 })
  expect(drawn).toEqual([])
})

it('an occurrence keeps its key when it gets an id, and when its series moves to another time', () => {
  const at = (time: string) => +new Date(`2026-06-01T${time}`)
  const visit = new Visit({ recurrenceInfo: { recurrenceId: 5, origSlotStart: at('10:00') } as never })
  const before = getVisitKey(visit)
  visit.set('id', 77)
  visit.set('recurrenceInfo.origSlotStart', at('14:00'))
  expect(getVisitKey(visit)).toBe(before)
  expect(getVisitKey(new Visit({ id: 8 }))).not.toBe(getVisitKey(new Visit({ id: 9 })))
})
