import { expect, test } from 'vitest'
import { Visit } from '../../model/visit/Visit'
import type { VisitRecord } from '../../model/visit/VisitRecord'
import { type Drop, planDrop } from './dropRules'

const at = (hour: number, minute = 0) => new Date(2027, 2, 10, hour, minute).getTime()
const [anna, ben, cleo, dan] = [1, 2, 3, 4]
const recurrenceInfo = {
  slotStartTime: at(9),
  slotEndTime: at(12),
  duration: 45,
} as VisitRecord['recurrenceInfo']
const planned = { plannedStartTime: at(10), plannedEndTime: at(10, 30), recurrenceInfo }
const moved = { plannedStartTime: at(11), plannedEndTime: at(11, 30) }
const free = { recurrenceInfo }
const ofTwo = { ...planned, nurse_id: anna, additionalUsers: [dan], requiredUsers: 2 }

test.each<[string, Partial<VisitRecord>, Drop, object]>([
  [
    'unfilled, elsewhere',
    free,
    { to: ben, start: at(11) },
    { nurse_id: ben, plannedStartTime: at(11), plannedEndTime: at(11, 45) },
  ],
  [
    'unfilled, where it was',
    free,
    { to: ben },
    { nurse_id: ben, plannedStartTime: at(9), plannedEndTime: at(9, 45) },
  ],
  [
    'half filled: the times stay',
    { ...planned, nurse_id: anna, requiredUsers: 2 },
    { to: ben, start: at(11) },
    { additionalUsers: [ben] },
  ],
  ['to another carer', { ...planned, nurse_id: anna }, { to: ben, from: anna }, { nurse_id: ben }],
  [
    'to another carer and time',
    { ...planned, nurse_id: anna },
    { to: ben, from: anna, start: at(11) },
    { nurse_id: ben, ...moved },
  ],
  ['to another time', { ...planned, nurse_id: anna }, { to: anna, from: anna, start: at(11) }, moved],
  ['where it was', { ...planned, nurse_id: anna }, { to: anna, from: anna }, {}],
  ['the main carer of two', ofTwo, { to: ben, from: anna }, { nurse_id: ben }],
  [
    'the additional carer of two',
    ofTwo,
    { to: ben, from: dan, start: at(11) },
    { additionalUsers: [ben], ...moved },
  ],
])('a dropped visit: %s', (_, values, drop, change) => {
  expect(planDrop(new Visit(values), drop)).toEqual({ change })
})

test.each<[string, Partial<VisitRecord>, Drop, string]>([
  ['on the additional carer', ofTwo, { to: dan, from: anna }, 'carerIsThere'],
  [
    'on the main carer, from the unfilled ones',
    { ...planned, nurse_id: anna, requiredUsers: 2 },
    { to: anna },
    'carerIsThere',
  ],
  ['with one carer too many', ofTwo, { to: cleo }, 'tooManyCarers'],
])('a drop is refused %s', (_, values, drop, refusal) => {
  expect(planDrop(new Visit(values), drop)).toEqual({ refusal })
})
