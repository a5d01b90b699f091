import { expect, it } from 'vitest'
import { readListRules, writeListRules } from './listRules'

it.each([
  ['Good,Low', 'rememberMe'],
  ['1 Home,2 Away', 'defaultStartsWith=1,visitTypeMap={"3":"2";"4":"1"}'],
  ['functions', 'inResources'],
  [null, 'inClientCustomData=serviceEvents,functionElemId=21,areaElemId=22'],
  [null, null],
])('reads and writes the same list: %s, %s', (minValue, defaultValue) => {
  expect(writeListRules(readListRules({ minValue, defaultValue }))).toEqual({ minValue, defaultValue })
})

it('never splits an option in two', () => {
  const rules = {
    ...readListRules({ minValue: null, defaultValue: null }),
    options: ['Soup, bread', ' ', 'Fish'],
  }
  expect(readListRules(writeListRules(rules)).options).toEqual(['Soup  bread', 'Fish'])
})
