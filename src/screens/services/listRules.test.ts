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

it('never names an option as the default by half of its text', () => {
  const rules = {
    ...readListRules({ minValue: 'pH=6,pH=7', defaultValue: null }),
    startsWith: 'pH=7',
    byVisitType: { 3: 'pH=7' },
  }
  expect(readListRules(writeListRules(rules))).toMatchObject({
    startsWith: 'pH 7',
    byVisitType: { 3: 'pH 7' },
  })
})
