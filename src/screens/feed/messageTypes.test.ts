import { expect, test } from 'vitest'
import { readMessageTypes } from './messageTypes'

test.each([
  [null, []],
  [' ', []],
  ['null', []],
  ['b,a', ['a', 'b']],
  ['b, a, null', ['Note type (optional)', '--------------', 'a', 'b']],
  ['null,Visit', ['Note type (optional)', '--------------', 'Visit']],
  ['a,a,', ['a']],
])('message types "%s"', (list, labels) => {
  expect(readMessageTypes(list).map(({ label }) => label)).toEqual(labels)
})
