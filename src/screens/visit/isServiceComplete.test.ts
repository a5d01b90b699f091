import { expect, test } from 'vitest'
import type { ServiceElementRecord, ServiceValueRecord } from '../../model/service/ServiceRecord'
import { Service } from '../../model/service/Service'
import { Visit } from '../../model/visit/Visit'
import { isServiceComplete } from './isServiceComplete'
import { setServiceValue } from './serviceValues'

type Entry = [uiType: string, value?: ServiceValueRecord['value']]

test.each<[string, Entry[], isComplete: boolean]>([
  ['no elements', [], true],
  ['ticked', [['CHECKBOX', '1']], true],
  ['not ticked', [['CHECKBOX', 0]], false],
  ['nothing recorded', [['NUMBER']], false],
  [
    'ticked and measured',
    [
      ['CHECKBOX', 1],
      ['NUMBER', 36.6],
    ],
    true,
  ],
  [
    'a measurement of 0',
    [
      ['CHECKBOX', 1],
      ['NUMBER', 0],
    ],
    false,
  ],
  ['a text alone', [['TEXTFIELD', 'Slept well']], false],
  ['nothing picked', [['LIST', '']], false],
  [
    'sent, after a text',
    [
      ['TEXTFIELD', 'Slept well'],
      ['STATUS', 'OK'],
    ],
    true,
  ],
  [
    'sent, before a text',
    [
      ['STATUS', 'OK'],
      ['TEXTFIELD', 'Slept well'],
    ],
    false,
  ],
  [
    'sent, but not ticked',
    [
      ['CHECKBOX', '0'],
      ['STATUS', 'OK'],
    ],
    false,
  ],
  [
    'a kind of later versions',
    [
      ['CHECKBOX', '1'],
      ['HOLOGRAM', ''],
    ],
    true,
  ],
])('a service with %s', (_case, entries, isComplete) => {
  const serviceElements = entries.map(([uiType], place) => ({
    id: place + 1,
    elementPriority: place,
    uiType,
  }))
  const service = new Service({ id: 1, serviceElements: serviceElements as ServiceElementRecord[] })
  const visit = new Visit({ id: 5 })
  entries.forEach(([, value], place) => {
    if (value !== undefined) setServiceValue(visit, place + 1, value)
  })
  expect(isServiceComplete(service, visit)).toBe(isComplete)
})
