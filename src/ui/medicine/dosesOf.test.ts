import { afterEach, expect, test } from 'vitest'
import { setLanguage } from '../../common/texts'
import type { MedicineRecord } from '../../model/medicine/MedicineRecord'
import { dosesOf, getDoseText } from './dosesOf'
import { getMedicineName } from './MedicineText'

const medicine = (name: string, values: Partial<MedicineRecord>) => ({ name, ...values }) as MedicineRecord

afterEach(() => setLanguage('en-US'))

test('each medicine is listed at each of its times, with the dose for that time', () => {
  const doses = dosesOf(
    [
      medicine('furosemide', { morning: 0.5, pm: 0.25, night: 0 }),
      medicine('Zopiclone', { night: 1, morning: 1, optional: true }),
      medicine('Cream', { morning: 0, am: null, evening: '0' as never }),
    ],
    () => 0,
  )
  const shown = () =>
    doses.map((dose) => `${dose.slot} ${dose.medicine.name} ${getDoseText(dose)}`.replace('\u00a0', ' '))
  expect(shown()).toEqual([
    'null Cream ',
    'morning Zopiclone (1 pcs)',
    'morning furosemide 0.5 pcs',
    'pm furosemide 0.25 pcs',
    'night Zopiclone (1 pcs)',
  ])
  setLanguage('fi-FI')
  expect(shown()[2]).toBe('morning furosemide 0,5 kpl')
})

test('the number and unit of a strength stay on one line', () => {
  expect(getMedicineName({ name: 'Furosemide', strength: '40 mg' })).toBe('Furosemide 40\u00a0mg')
})

test.each<Partial<MedicineRecord>>([{ rate: 'Other' }, { rate: 'Weekly', weeklyRules: null }])(
  'if %j names no day, the dose shows every day',
  (repetition) => {
    const [dose] = dosesOf([medicine('Methotrexate', { ...repetition, evening: 1 })], () =>
      Date.UTC(2027, 2, 8),
    )
    expect(getDoseText(dose!)).toBe('1\u00a0pcs')
  },
)

test('a medicine that is not taken every day has a count only on its days', () => {
  const medicines = [
    medicine('Digoxin', { rate: 'Every other day', started: Date.UTC(2027, 2, 1), morning: 1 }),
    medicine('Methotrexate', {
      // Ignored here, because a weekly medicine has its own dose for each weekday.
      morning: 1,
      rate: 'Weekly',
      weeklyRules: { time: 'evening', weeklyTimes: { monday: 2.5 } },
    }),
  ]
  const onDay = (day: number) =>
    dosesOf(medicines, () => Date.UTC(2027, 2, day)).map(({ slot, count }) => [slot, count])
  // The 8th is a Monday.
  expect([onDay(8), onDay(9)]).toEqual([
    [
      ['morning', 0],
      ['evening', 2.5],
    ],
    [
      ['morning', 1],
      ['evening', 0],
    ],
  ])
})
