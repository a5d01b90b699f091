import { beforeEach, expect, test } from 'vitest'
import { vl } from '../../common/vl'
import { ServiceCollection } from '../service/ServiceCollection'
import { storeSettings } from '../settings/vlAppSettings'
import type { SettingsRecord } from '../settings/SettingsRecord'
import { Visit } from './Visit'
import { visitDefaults } from './visitDefaults'
import type { RecurrenceInfoRecord, RecurrenceRecord, VisitRecord } from './VisitRecord'

const at = (hour: number, minute = 0) => new Date(2024, 2, 5, hour, minute).getTime()

interface Differences {
  visit?: Partial<VisitRecord>
  slot?: Partial<RecurrenceInfoRecord>
  series?: Partial<RecurrenceRecord>
}

/** A visit that matches its series except for the given values. */
function visitWith({ visit, slot, series }: Differences) {
  const record = visitDefaults()
  const times = { slotStartTime: at(9), slotEndTime: at(10) }
  const recurrence = { ...record.recurrenceInfo.recurrence, id: 8, ...times, ...series }
  return new Visit({
    ...record,
    ...visit,
    recurrenceInfo: { ...record.recurrenceInfo, ...times, ...slot, recurrence },
  })
}

beforeEach(() => {
  storeSettings({
    companyAddress: { id: 50 },
    formsOfService: [{ id: 1, nameEN: 'City' }],
    visitTypes: [{ id: 2, nameEN: 'Home care' }],
  } as unknown as SettingsRecord)
  Object.assign(vl, { serviceCollection: new ServiceCollection([{ id: 3, nameEN: 'Washing' }]) })
})

const office = {
  type: 'CLIENT_VISIT',
  taskName: null,
  visitPlannedLocation: { id: 50 },
} as VisitRecord['taskType']

test.each<[what: string, differences: Differences, rows: [key: string, local: string, original: string][]]>([
  ['none', {}, []],
  ['none without a series', { series: { id: null, duration: 60 } }, []],
  [
    'a longer visit',
    { slot: { duration: 40 } },
    [
      ['Duration', '40 min', '30 min'],
      ['Flexible start', '20 min', '30 min'],
    ],
  ],
  [
    'a later slot',
    { slot: { slotStartTime: at(13, 5), slotEndTime: at(14, 5) } },
    [['Planned time', '13:05', '09:00']],
  ],
  ['none for an empty description', { visit: { description: '' } }, []],
  ['none for reordered services', { visit: { services: [3, 5] }, series: { services: [5, 3] } }, []],
  [
    'an additional service',
    { visit: { services: [3, 5] }, series: { services: [] } },
    [['Services', 'Washing, -', '-']],
  ],
  [
    'names from the settings',
    { visit: { serviceFormId: 1, visitTypeId: 2 } },
    [
      ['Invoice contact', 'City', '-'],
      ['Product', 'Home care', '-'],
    ],
  ],
  [
    'more carers, and at the office',
    { visit: { requiredUsers: 2, taskType: office } },
    [
      ['Number of carers', '2', '1'],
      ['Visit location', 'Company office', 'Client address'],
    ],
  ],
])('differences between a visit and its series: %s', (_, differences, rows) => {
  const found = visitWith(differences).getLocalModifications()
  expect(found.map(({ key, local, original }) => [key, local, original])).toEqual(rows)
})
