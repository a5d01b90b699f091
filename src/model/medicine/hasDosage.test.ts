import { expect, test } from 'vitest'
import { hasDosage } from './hasDosage'

const none = { morning: 0, am: 0, pm: 0, evening: 0, night: 0 }

test.each([
  ['at its regular time', { ...none, morning: 0.5 }, 'morning', true],
  ['at another time', { ...none, morning: 0.5 }, 'pm', false],
  ['outside its regular times', { ...none, morning: 0.5 }, 'other', false],
  ['without regular times', none, 'other', true],
  ['with an unknown night dose', { ...none, night: null }, 'other', false],
  ['given outside its times', { ...none, am: 1, givens: [{}, { other: { count: 1 } }] }, 'other', true],
  ['given at another time', { ...none, givens: [{ pm: { count: 1 } }] }, 'pm', true],
  ['not given at that time', { ...none, givens: [{ pm: { count: 0 } }] }, 'pm', false],
] as const)('looks for the dose of a medicine %s', (_, medicine, slot, due) => {
  expect(
    hasDosage({ ...medicine, givens: 'givens' in medicine ? [...medicine.givens] : undefined }, slot),
  ).toBe(due)
})
