import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { vent } from '../../../common/events'
import type { CustomValues } from '../../../model/user/UserRecord'
import { Client } from '../../../model/client/Client'
import { ListFlags } from '../../../model/service/ListFlags'
import { ServiceElement } from '../../../model/service/ServiceElement'
import { Visit } from '../../../model/visit/Visit'
import { setServiceValue } from '../serviceValues'
import { ListField } from './ListField'
import { getClientOptions, getCodeOptions, getOwnOptions, loadCodeSet } from './listOptions'

beforeEach(() => {
  const entries = new Map<string, string>()
  vi.stubGlobal('localStorage', {
    getItem: (key: string) => entries.get(key) ?? null,
    setItem: (key: string, value: string) => entries.set(key, value),
    removeItem: (key: string) => entries.delete(key),
  })
})
afterEach(() => vi.unstubAllGlobals())

const list = (defaultValue: string | null, minValue = 'a, b ,c,bc') =>
  new ServiceElement({ id: 3, uiType: 'LIST', minValue, defaultValue })

function open(element: ServiceElement, visit = new Visit({ visitTypeId: 2 })) {
  const field = new ListField(element, visit)
  const options = getOwnOptions(element.attributes)
  field.fill(options)
  return { field, pick: (key: string) => field.pick(key, options) }
}

test.each([
  [null, ''],
  ['defaultStartsWith=b', 'b'],
  ['defaultStartsWith=b=c', 'b'],
  ['defaultStartsWith=x', ''],
  ['defaultStartsWith=a, visitTypeMap={"1":"a";"2":"b"}', 'bc'],
  ['defaultStartsWith=a,visitTypeMap={"1":"b"}', 'a'],
])('with "%s" a list starts out with "%s"', (flags, value) => {
  const { field } = open(list(flags))
  expect([field.value, field.isFilled]).toEqual([value, value !== ''])
})

test('the last pick is filled in on the next visit, until somebody signs out', () => {
  const element = list('rememberMe,defaultStartsWith=a')
  const first = open(element)
  expect(first.field.value).toBe('a')
  first.pick('c')
  const second = open(element)
  expect(second.field.value).toBe('c')
  // When nothing is chosen, the remembered pick comes back at once, and is then forgotten.
  second.pick('')
  expect(second.field.value).toBe('c')
  expect(open(element).field.value).toBe('a')
  second.pick('b')
  vent.fire('logout')
  expect(open(element).field.value).toBe('a')
})

test("a client's events are listed below their areas, those of the chosen function first", () => {
  const events = {
    function: {
      F1: { area: { Day: { serviceEvents: [{ id: 1, name: 'Wash' }] }, Night: { serviceEvents: [] } } },
      F2: {
        area: { Day: { serviceEvents: [{ id: 2, name: 'Meal', start: new Date(2026, 2, 5).getTime() }] } },
      },
    },
  }
  const custom1 = { events: { key: 'events', t1: JSON.stringify(events) } } as unknown as CustomValues
  const flags = new ListFlags({ defaultValue: 'inClientCustomData=events,functionElemId=8' })
  const visit = new Visit({ id: 5 })
  const texts = (client: Client | null) => getClientOptions(flags, client, visit).map(({ text }) => text)
  const wash = ['--- Day (F1) ---', 'Wash (-)']
  const meal = ['--- Day (F2) ---', 'Meal (5 Mar 2026-)']
  expect(texts(new Client({ custom1 }))).toEqual([...wash, ...meal])
  setServiceValue(visit, 8, 'F2 Home nursing')
  expect(texts(new Client({ custom1 }))).toEqual([...meal, ...wash])
  expect([texts(new Client()), texts(null)]).toEqual([[], []])
})

test('codes come from a file of their own', async () => {
  const [first] = getCodeOptions(await loadCodeSet('service functions'))
  expect(first).toEqual({ key: 'HC Home care', text: 'HC Home care' })
  expect(await loadCodeSet('unknown')).toEqual([])
})
