import { afterEach, expect, test } from 'vitest'
import { setLanguage } from '../../common/texts'
import { Medicine } from '../../model/medicine/Medicine'
import type { MedicineRecord } from '../../model/medicine/MedicineRecord'
import { openOffice } from '../../model/office.fixture'
import { getDoseAndRepetition } from './doseAndRepetition'

const labels = { morning: 'Morning', am: 'Noon', pm: 'Afternoon', evening: 'Evening', night: 'Night' }
const dosesOf = (medicine: object) => getDoseAndRepetition(medicine as MedicineRecord, labels)

afterEach(() => setLanguage('en-US'))

test.each([
  [{ rate: 'Daily', morning: 1, am: 0, evening: 1, night: 0.5 }, '1 Daily Morning Evening, 0.5 Daily Night'],
  [{ rate: 'Daily', morning: 0.5, evening: 2 }, '2 Daily Evening, 0.5 Daily Morning'],
  [{ rate: 'Daily', morning: 10, evening: 2 }, '2 Daily Evening, 10 Daily Morning'],
  [{ rate: 'Daily' }, 'Daily'],
  [{ rate: 'Every other day', morning: 1 }, '1 Every other Morning'],
  [{ rate: 'Every other day' }, 'Every other day'],
  [{ rate: 'Daily deprecated', night: 1 }, '1 Night'],
  [{ rate: 'Daily deprecated' }, ''],
  [{ rate: 'Other', morning: 1 }, 'Other'],
  [{ morning: 1 }, ''],
  [
    { rate: 'Weekly', weeklyRules: { time: 'evening', weeklyTimes: { thursday: 1, monday: 1, sunday: 2 } } },
    '1 Mon Thu Evening, 2 Sun Evening',
  ],
  [
    {
      rate: 'Weekly',
      weeklyRules: [
        { time: 'morning', weeklyTimes: { monday: 1 } },
        { time: 'night', weeklyTimes: { friday: 0.5 } },
      ],
    },
    '1 Mon Morning, 0.5 Fri Night',
  ],
  [{ rate: 'Weekly', weeklyRules: { time: 'evening', weeklyTimes: { monday: null } } }, 'Weekly'],
  [{ rate: 'Weekly', weeklyRules: null }, 'Weekly'],
  [{ rate: 'Every x', morning: 1, interval: 3, intervalType: 'DAY' }, '1 Morning every 3 days'],
  [{ rate: 'Every x', interval: 3, intervalType: 'MONTH' }, 'Every 3 months'],
  [{ rate: 'Every x', interval: 1 }, 'Daily'],
  [{ rate: 'Every x', interval: 1, intervalType: 'WEEK', night: 1 }, '1 Night weekly'],
])('%j reads "%s"', (medicine, text) => expect(dosesOf(medicine)).toBe(text))

test('the doses of a medicine that the office adds can be read on the phone', async () => {
  await openOffice('manager')
  const medicine = new Medicine({ client_id: 1, name: 'Furosemide', medicationId: 1, night: 1 })
  await medicine.save({}, { wait: true })
  expect(dosesOf(medicine.attributes)).toBe('1 Night')
})

test('in Finnish', () => {
  setLanguage('fi-FI')
  expect(dosesOf({ rate: 'Every x', morning: 0.5, interval: 2 })).toBe('0,5 Morning joka 2. päivä')
  const weeklyRules = { time: 'night', weeklyTimes: { wednesday: 1 } }
  expect(dosesOf({ rate: 'Weekly', weeklyRules })).toBe('1 Ke Night')
})
