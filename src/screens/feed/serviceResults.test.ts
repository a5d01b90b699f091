import { expect, test } from 'vitest'
import { getSlotLabels } from '../../model/medicine/slotLabels'
import { ServiceValue } from '../../model/service/ServiceValue'
import type { ServiceElementUiType } from '../../model/service/ServiceRecord'
import { getServiceResults } from './serviceResults'

type Entry = [uiType: ServiceElementUiType, value: string, decimalAmount?: number]

const medicine = (more: object) =>
  JSON.stringify([{ medicineId: 1, name: 'Paracetamol', strength: '500 mg', type: 'MORNING', ...more }])
// 8:05 in Helsinki.
const timestamp = '2026-06-17T05:05:00.000Z'

test.each<[string, Entry[], shown: (string | number)[], isDone: boolean]>([
  ['nothing recorded', [], [], false],
  [
    'blood pressure',
    [
      ['NUMBER', '120', 0],
      ['NUMBER', '80', 0],
    ],
    ['120', '/80'],
    true,
  ],
  ['a number cut to a whole one', [['NUMBER', '36.6', 0]], ['36'], true],
  ['a number with decimals', [['NUMBER', '37.0', 1]], ['37'], true],
  ['0 counts as not recorded', [['NUMBER', '0', 0]], [], false],
  ['an empty list', [['LIST', '']], [], false],
  [
    'a text after an open tick',
    [
      ['CHECKBOX', '0'],
      ['TEXTFIELD', 'Slept'],
    ],
    ['Slept'],
    true,
  ],
  [
    'an open tick after a text',
    [
      ['TEXTFIELD', 'Slept'],
      ['CHECKBOX', ''],
    ],
    ['Slept'],
    false,
  ],
  [
    'a picture that could not be sent',
    [
      ['CHECKBOX', '1'],
      ['IMAGE', 'ERROR'],
    ],
    [],
    true,
  ],
  [
    'a picture',
    [
      ['CHECKBOX', '0'],
      ['IMAGE', '12'],
    ],
    [12],
    true,
  ],
  ['a signature', [['SIGNATURE', 'data:image/png;base64,AA']], ['data:image/png;base64,AA'], true],
  ['an address in place of a signature', [['SIGNATURE', '/logout']], [], true],
  ['no medicine marked', [['MEDICINELIST', '']], [''], true],
  [
    'a medicine given',
    [['MEDICINELIST', medicine({ administered: null, timestamp })]],
    ['Before breakfast: Paracetamol (500 mg) 08:05 ✔'],
    true,
  ],
  [
    'a medicine that another carer has given on the same visit',
    [['MEDICINELIST', medicine({ timestamp, nurseId: 8 })]],
    ['Before breakfast: Paracetamol (500 mg) 08:05 ✔ Rathmorrow Declan'],
    true,
  ],
  [
    'a medicine not given, without the reason',
    [['MEDICINELIST', medicine({ administered: false, timestamp, type: null, notes: 'Asleep' })]],
    ['Paracetamol (500 mg) 08:05 ✖'],
    true,
  ],
  [
    'a medicine without a mark',
    [['MEDICINELIST', medicine({ administered: null, timestamp: null, strength: null })]],
    ['Before breakfast: Paracetamol'],
    true,
  ],
])('%s', (_name, entries, shown, isDone) => {
  const service = getServiceResults(
    entries.map(([uiType, value, decimalAmount = 0]) => ({
      element: { uiType, decimalAmount },
      value: new ServiceValue({ value }),
    })),
    {
      labels: getSlotLabels({ morning: 'Before breakfast' }),
      nameOfOther: (id) => (id === 8 ? 'Rathmorrow Declan' : undefined),
    },
  )
  const texts = service.results.map((result) =>
    result.kind === 'medicines' ? result.lines.join() : result.kind === 'image' ? result.id : result.text,
  )
  expect([texts, service.isDone]).toEqual([shown, isDone])
})
