import { expect, it } from 'vitest'
import { replaceCarer } from './carers'

const [absent, other] = [1, 2]

it.each([
  ['the main carer', 1, [], 2, []],
  ['the main carer, beside the other one', 1, [3, 2], 2, [3]],
  ['an additional carer of the other one', 2, [1, 3], 2, [3]],
  ['an additional carer', 3, [4, 1, 5], 3, [4, 2, 5]],
  ['an additional carer, beside the other one', 3, [1, 2], 3, [2]],
  ['nobody on the visit', 3, [4], 3, [4]],
  ['an additional carer of a visit without a main one', null, [1], null, [2]],
])('another carer takes the place of %s', (_, nurse_id, additionalUsers, main, additional) => {
  expect(replaceCarer({ nurse_id, additionalUsers }, absent, other)).toEqual({
    nurse_id: main,
    additionalUsers: additional,
  })
})
