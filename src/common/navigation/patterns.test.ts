import { expect, test, vi } from 'vitest'
import { compilePattern, getUrlParams, parseQueryString } from './patterns'

test.each([
  ['visits(?*queryString)', 'visits', [undefined]],
  ['visits(?*queryString)', 'visits?date=1&team=2', ['date=1&team=2']],
  ['visits(?*queryString)', 'visits/5', null],
  [
    'people/clients/:id/:activeTab(?*queryString)',
    'people/clients/7/calendar?date=5',
    ['7', 'calendar', 'date=5'],
  ],
  ['people/clients/:id', 'people/clients/7/view', null],
  ['people/clients/:id', 'people/clients/a%2Fb', ['a/b']],
  ['rp/:key', 'rp/100%', ['100%']],
  ['*path', 'any/thing', ['any/thing']],
  ['', '', []],
])('pattern %s on "%s"', (pattern, fragment, values) => {
  expect(compilePattern(pattern)(fragment)).toEqual(values)
})

test.each([
  [undefined, {}],
  ['date=5&team=2&mode', { date: '5', team: '2', mode: undefined }],
  ['a=b=c', { a: undefined }],
  ['name=Mill%20%26%20Quay&x=1%3D2&bad=%', { name: 'Mill & Quay', x: '1=2', bad: '%' }],
])('query %s', (text, map) => {
  expect(parseQueryString(text)).toEqual(map)
})

test("the query of the page's address", () => {
  vi.stubGlobal('location', { search: '?a=1&b=x%20y&a=2&c=d=e' })
  expect(getUrlParams()).toEqual({ a: '2', b: 'x y', c: 'd' })
  vi.unstubAllGlobals()
})
