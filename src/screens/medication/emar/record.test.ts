import { beforeEach, expect, test } from 'vitest'
import { vl } from '../../../common/vl'
import type {
  AdministeredMedicine,
  AdministrationError,
  AdministrationSlot,
  Prescription,
  SlotEntry,
} from '../../../model/medicine/AdministrationRecord'
import type { ReasonCodeRecord } from '../../../model/settings/SettingsRecord'
import { UserCollection } from '../../../model/user/User'
import { administrationSlots, getBoxContent, getBoxState, getPopoverText, getShownSlots } from './boxes'
import { getAdministrationErrorDetails, getErrorCode, getErrorNotes, getShownCodes } from './notes'
import { getFormerTexts, getPrescriptionText } from './prescriptionText'

const code = (id: number, name: string, deletedAt: string | null = null) =>
  ({ id, code: name, description: name, deletedAt }) as ReasonCodeRecord
const codes = [code(1, 'REF'), code(2, 'ASL')]

beforeEach(() => {
  const carers = [
    { id: 1, firstnames: 'Maeve', lastname: 'Carrick' },
    { id: 2, firstnames: 'Ciarán', lastname: 'Killa' },
  ]
  vl.userCollection = new UserCollection(carers)
})

const at = (hour: number) => new Date(2026, 2, 5, hour, 10).toISOString()
const given = (nurseId: number, hour: number) => ({
  nurseId,
  timestamp: at(hour),
  medicineAdministrationErrorCodeId: null,
  notes: '',
})
const refused = (nurseId: number, hour: number, reason = 1, notes = 'Asleep') => ({
  ...given(nurseId, hour),
  medicineAdministrationErrorCodeId: reason,
  notes,
})
type Detail = SlotEntry['details'][number]
const entry = (details: Detail[] = [], errors: AdministrationError[] = [], active = true): SlotEntry => ({
  count: details.filter((detail) => detail.medicineAdministrationErrorCodeId === null).length,
  active,
  errors,
  details,
})
const [no, missed, many] = [
  'MEDICINE_NOT_ADMINISTERED',
  'MEDICINE_SHOULD_HAVE_GIVEN',
  'MEDICINE_GIVEN_TOO_MANY_TIMES',
] as const

const [maeve, ciaran] = ['Carrick Maeve at 08:10', 'Killa Ciarán at 09:10']
const byMaeve = `Medication set as administered by ${maeve}`
const notByMaeve = `Medication set as not administered by ${maeve}. Notes: Asleep`
const space = '\u00a0'

test.each<[string, AdministrationSlot, SlotEntry, string, string, string | null]>([
  ['nothing yet', 'am', entry(), 'Times', space, null],
  ['not in use', 'am', entry([], [], false), 'NotActive', 'x', 'Medication not active'],
  ['given', 'am', entry([given(1, 8)]), 'Given', 'MC', `${byMaeve}.`],
  ['given after its end', 'am', entry([given(1, 8)], [], false), 'GivenWhenNotActive', 'MC', `${byMaeve}.`],
  [
    'given by somebody unknown',
    'am',
    entry([given(9, 8)]),
    'Given',
    '?',
    byMaeve.replace(/C.* M\w+/, '?') + '.',
  ],
  ['missed', 'am', entry([], [missed]), 'NotGiven', space, 'Medication not given'],
  [
    'given twice',
    'am',
    entry([given(1, 8), given(2, 9)], [many]),
    'GivenTwice',
    'MUL',
    `Medication administered multiple times. ${maeve} and ${ciaran}.`,
  ],
  ['refused', 'am', entry([refused(1, 8)], [no]), 'NotAdministered', 'REF', notByMaeve],
  [
    'refused for a reason unknown here',
    'am',
    entry([refused(1, 8, 7)], [no]),
    'NotAdministered',
    '?',
    notByMaeve,
  ],
  [
    'refused twice, for other reasons',
    'am',
    entry([refused(1, 8), refused(2, 9, 2, '')], [no]),
    'NotAdministered',
    'ASL',
    `${notByMaeve} Medication set as not administered by ${ciaran}. Notes: -`,
  ],
  [
    'refused, then given by another carer',
    'am',
    entry([refused(1, 8), given(2, 9)], [no]),
    'Given',
    'CK',
    `${notByMaeve} Medication set as administered by ${ciaran}.`,
  ],
  [
    'refused, then given twice',
    'am',
    entry([refused(1, 8), given(2, 9), given(2, 9)], [no, many]),
    'GivenTwice',
    'MUL',
    `${notByMaeve} Medication set as administered by ${ciaran} Medication set as administered by ${ciaran}.`,
  ],
  [
    'given twice without a plan',
    'other',
    entry([given(1, 8), given(1, 8)]),
    'Given',
    'MC',
    `${byMaeve} ${byMaeve}.`,
  ],
  [
    'refused without a plan, then given',
    'other',
    entry([refused(1, 8), given(2, 9)], [no]),
    'NotAdministered',
    'REF',
    `${notByMaeve} Medication set as administered by ${ciaran}.`,
  ],
])('%s', (_case, slot, box, state, content, popover) => {
  const shown = getBoxState(slot, box)
  expect([shown, getBoxContent(shown, box, codes), getPopoverText(shown, box)]).toEqual([
    `medicine${state}`,
    content,
    popover,
  ])
})

const medicine = (
  days: Partial<Record<AdministrationSlot, SlotEntry>>[],
  values = {},
): AdministeredMedicine => ({
  medication: { name: 'Furosemide', strength: '40 mg' },
  doseType: '',
  dosageInstructions: '',
  additionalInfo: '',
  optional: false,
  morning: 0,
  am: 0,
  pm: 0,
  evening: 0,
  night: 0,
  givens: days.map((day, place) => ({
    ...(Object.fromEntries(administrationSlots.map((slot) => [slot, entry()])) as Record<
      AdministrationSlot,
      SlotEntry
    >),
    date: new Date(2026, 2, place + 1).toISOString(),
    ...day,
  })),
  ...values,
})

test('a time that was removed from the plan still shows its missed doses', () => {
  expect(getShownSlots(medicine([{ am: entry([], [missed]) }], { night: 1 }))).toEqual(['am', 'night'])
})

test('the notes list every anomaly by day', () => {
  const rows = getAdministrationErrorDetails([
    medicine([
      {},
      { evening: entry([], [missed]), night: entry([refused(1, 8)], [no]) },
      { am: entry([refused(1, 8), given(2, 9), given(2, 9)], [no, many]) },
    ]),
    medicine([{ pm: entry([given(1, 8), given(2, 9)], [many]) }], {
      medication: { name: 'Iron', strength: '' },
    }),
  ])
  expect(rows.map((row) => [row.time, getErrorCode(row, codes), row.medication, getErrorNotes(row)])).toEqual(
    [
      [
        'Afternoon',
        'MUL',
        'Iron',
        `Afternoon medication administration recorded multiple times. ${maeve} and ${ciaran}.`,
      ],
      ['Bed', 'REF', 'Furosemide 40 mg', `${notByMaeve}.`],
      ['Evening', '', 'Furosemide 40 mg', 'Evening medication administration not recorded.'],
      [
        '9am - 12pm',
        'MUL',
        'Furosemide 40 mg',
        'Medicine given too many times, medicine set as not administered',
      ],
    ],
  )
})

test('explains a deleted reason in months that still show it', () => {
  const all = [code(1, 'b'), code(2, 'A'), code(3, 'OLD', '2026-03-10'), code(4, 'UNUSED', '2026-03-10')]
  const medicines = [medicine([{ am: entry([refused(1, 8, 3)], [no]) }])]
  const shown = (month: number) =>
    getShownCodes(all, medicines, new Date(2026, month, 15)).map(({ code: name }) => name)
  expect([shown(2), shown(3)]).toEqual([
    ['A', 'b', 'OLD'],
    ['A', 'b'],
  ])
})

test('shows earlier doses of the month, but no change that readers would not notice', () => {
  const dose = (values: Partial<Prescription>) => ({
    ...medicine([]),
    additionalInfo: 'By the INR',
    ...values,
  })
  const until = (day: number) => new Date(2026, 2, day).toISOString()
  const warfarin = {
    ...dose({ evening: 0.5, dosageInstructions: '' }),
    former: [
      { ...dose({ evening: 1.25, dosageInstructions: '1.25' }), until: until(12) },
      { ...dose({ evening: 1, dosageInstructions: 'with water' }), until: until(19) },
      { ...dose({ morning: 0.5 }), until: until(20) },
      { ...dose({ evening: 0.5, optional: true }), until: until(21) },
      { ...dose({ evening: 0.5 }), until: until(22) },
    ],
  }
  expect([getPrescriptionText(warfarin), ...getFormerTexts(warfarin)]).toEqual([
    '0.5',
    'until 12 Mar: 1.25',
    'until 19 Mar: 1 Evening, with water',
    'until 20 Mar: 0.5 6am - 9am',
    'until 21 Mar: 0.5, PRN / As needed',
  ])
  expect(getPrescriptionText(dose({ morning: 1, rate: 'Every other day' }))).toBe('1 Every other 6am - 9am')
})
