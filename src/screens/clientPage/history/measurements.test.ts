import { beforeEach, expect, test } from 'vitest'
import { setTime } from '../../../common/clock'
import { getDayAfter } from '../../../common/dates'
import { setTenantSettings } from '../../../common/tenantSettings.fixture'
import { Service } from '../../../model/service/Service'
import type { ServiceElementRecord } from '../../../model/service/ServiceRecord'
import { ServiceValue } from '../../../model/service/ServiceValue'
import { getHistoryDays, getHistoryRange } from './historyRange'
import { getCellText, getMeasurements, getTicks, getValueAxis } from './measurements'

const element = (values: Partial<ServiceElementRecord>) =>
  ({
    id: 1,
    uiType: 'NUMBER',
    uiLabelEN: 'Upper',
    uiLabelFI: '',
    unit: 'mmHg',
    ...values,
  }) as ServiceElementRecord
const measured = (value: number | string, serviceElementId = 1, timestamp = 1) =>
  new ServiceValue({ value, serviceElementId, timestamp })

beforeEach(() => setTenantSettings({ country: 'IE' }))

test.each<[what: string, Partial<ServiceElementRecord>, value: string, text: string]>([
  ['whole numbers are cut', { decimalAmount: 0 }, '12.7', '12'],
  ["less than one isn't lost", { decimalAmount: 0 }, '0.7', '1'],
  ['a measured 0', { decimalAmount: 0 }, '0', '-'],
  ['others are rounded', { decimalAmount: 1 }, '12.75', '12.8'],
  ['no number', { decimalAmount: 1 }, 'abc', '-'],
  ['a tick', { uiType: 'CHECKBOX' }, '1', 'OK'],
  ['a tick taken back', { uiType: 'CHECKBOX' }, '0', '-'],
  [
    'two medicines',
    { uiType: 'MEDICINELIST' },
    JSON.stringify([
      { type: 'MORNING', name: 'Burana', strength: '400 mg', timestamp: new Date(2024, 2, 5, 8, 5) },
      { type: null, name: 'Emla', strength: '', timestamp: new Date(2024, 2, 5, 9, 0), administered: false },
    ]),
    'Emla () 09:00, Not given, 6am - 9am: Burana (400 mg) 08:05',
  ],
  ['none marked', { uiType: 'MEDICINELIST' }, '[]', '-'],
  ['an entry without a mark', { uiType: 'MEDICINELIST' }, '[{"name":"Burana","timestamp":null}]', '-'],
  ['typed words', { uiType: 'TEXTFIELD' }, ' well', 'well'],
  ['a photograph', { uiType: 'IMAGE' }, '22', 'OK'],
  ['one that never arrived', { uiType: 'IMAGE' }, 'FAILED', '-'],
  ['one that arrived in the second try', { uiType: 'IMAGE' }, 'FAILED|22', 'OK'],
])('%s: %j %s reads %s', (_what, field, value, text) => {
  const values = value.split('|').map((one) => measured(one))
  expect(getCellText(element(field), values)).toBe(text)
})

test('upper and lower blood pressure share a graph, and a value without a unit has its own', () => {
  const service = new Service({
    id: 2,
    serviceElements: [
      element({ id: 1 }),
      element({ id: 2, uiLabelEN: '', uiLabelFI: 'Alapaine' }),
      element({ id: 3, uiLabelEN: 'Steps', unit: null }),
      element({ id: 4, uiLabelEN: 'Never measured', unit: 'kg' }),
    ],
  })
  const values = [measured('142', 1, 5), measured('81', 2, 5), measured('', 2, 6), measured(900, 3, 7)]
  const read = getMeasurements(service, values).map(({ key, series }) => [
    key,
    series.map(({ label, points }) => [label, points.map(({ value }) => value)]),
  ])
  expect(read).toEqual([
    [
      'mmHg',
      [
        ['Upper', [142]],
        ['Alapaine', [81]],
      ],
    ],
    ['Steps', [['Steps', [900]]]],
  ])
})

test.each<[what: string, values: number[], limits: [number, number], axis: [unknown, unknown]]>([
  ['a margin beyond the values', [60, 100], [0, 300], [42, 130]],
  ['one value: beyond the limits', [70, 70], [40, 200], [28, 260]],
  ['negative values stay in sight', [-20, -10], [-50, 50], [-26, -7]],
  ['no limit at all', [70], [NaN, NaN], ['auto', 'auto']],
])('%s', (_what, values, [minValue, maxValue], axis) => {
  const points = values.map((value, time) => ({ time, value }))
  const group = { key: '', series: [{ element: element({ minValue, maxValue }), label: '', points }] }
  expect(getValueAxis(group)).toEqual(axis)
})

test('a range includes its last day, and by default starts half a year ago on a day that exists', () => {
  setTime(new Date(2027, 7, 31, 9).getTime())
  const days = getHistoryDays({})
  expect(days).toEqual({ first: '2027-03-03', last: '2027-08-31' })
  expect(getHistoryRange(days)).toEqual({ start: new Date(2027, 2, 3), end: new Date(2027, 8, 1) })
  const asked = {
    startDate: String(new Date(2027, 0, 5, 13).getTime()),
    endDate: String(new Date(2027, 3, 5, 13).getTime()),
  }
  expect(getHistoryDays(asked)).toEqual({ first: '2027-01-05', last: '2027-04-04' })
})

test('59 days have a tick each, 60 days one for each month, even if the clocks change', () => {
  const start = new Date(2027, 2, 1)
  expect(getTicks(start, getDayAfter(start, 59))).toHaveLength(60)
  expect(getTicks(start, getDayAfter(start, 60)).map((time) => new Date(time))).toEqual([
    new Date(2027, 2, 1),
    new Date(2027, 3, 1),
  ])
})
