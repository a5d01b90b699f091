import { expect, test } from 'vitest'
import { readMessageTypes } from './messageTypes'

test.each([
  [null, []],
  [' ', []],
  ['null', []],
  ['b,a,null', ['a', 'b', 'null']],
  ['visit,null', ['Note type (optional)', '--------------', 'visit']],
  ['null,Visit', ['Visit', 'null']],
  ['a,a', ['a']],
])('message types "%s"', (list, labels) => {
  expect(readMessageTypes(list).map(({ label }) => label)).toEqual(labels)
})
