import { expect, test } from 'vitest'
import { Service } from '../../../model/service/Service'
import type { ServiceElementRecord, ServiceRecord } from '../../../model/service/ServiceRecord'
import { Visit } from '../../../model/visit/Visit'
import { summarizeService } from './summarizeService'

type Given = [ServiceElementRecord['uiType'], string | object[]]

function summarize(given: Given[], decimalAmount = 0) {
  const serviceElements = given.map(([uiType], id) => ({ id, uiType, decimalAmount, elementPriority: id }))
  const serviceValues = given.map(([, value], id) => ({
    id,
    visitId: 1,
    serviceElementId: id,
    value: typeof value === 'string' ? value : JSON.stringify(value),
    timestamp: 1,
  }))
  return summarizeService(
    new Service({ serviceElements } as ServiceRecord),
    new Visit({ id: 1, serviceValues }),
  )
}

test.each<[string, Given[], object]>([
  [
    'a ticked box and two numbers',
    [
      ['CHECKBOX', '1'],
      ['NUMBER', '120'],
      ['NUMBER', '80'],
    ],
    { numbers: [120, 80], isComplete: true },
  ],
  [
    'an open box',
    [
      ['CHECKBOX', '0'],
      ['NUMBER', '80'],
    ],
    { numbers: [80], isComplete: false },
  ],
  [
    '0 is no measurement',
    [
      ['NUMBER', '0'],
      ['NUMBER', '80'],
    ],
    { numbers: [80], isComplete: false },
  ],
  ['a picture', [['IMAGE', '17']], { hasPicture: true, isComplete: true }],
  ['a picture that never arrived', [['IMAGE', 'ERROR']], { hasPicture: false, isComplete: false }],
  [
    '200 characters are shown in full',
    [['TEXTFIELD', 'a'.repeat(200)]],
    { entries: [{ kind: 'text', text: 'a'.repeat(200) }] },
  ],
  [
    'more are cut',
    [['TEXTFIELD', 'a'.repeat(250)]],
    { entries: [{ kind: 'text', text: `${'a'.repeat(199)}...` }] },
  ],
  [
    'a signature',
    [['SIGNATURE', 'data:image/png;base64,AA']],
    { entries: [{ kind: 'signature', picture: 'data:image/png;base64,AA' }] },
  ],
  ['a signature that is an address', [['SIGNATURE', 'https://elsewhere/x.png']], { entries: [] }],
  ['nothing recorded', [], { isComplete: false }],
])('%s', (_what, given, result) => {
  expect(summarize(given)).toMatchObject(result)
})

test('medicines: given, not given, and not yet decided', () => {
  const medicines = [
    { name: 'A', strength: '5 mg', administered: true },
    { name: 'B', strength: null, administered: null, timestamp: 5 },
    { name: 'C', strength: '1 g', administered: false },
    { name: 'D', strength: '1 g', administered: null, timestamp: null },
  ]
  expect(summarize([['MEDICINELIST', medicines]])).toMatchObject({
    isComplete: false,
    entries: [{ kind: 'medicines', given: ['A (5 mg)', 'B ()'], notGiven: ['C (1 g)'] }],
  })
})
