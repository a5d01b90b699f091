import { expect, test } from 'vitest'
import { hasDosage } from './hasDosage'

const none = { morning: 0, am: 0, pm: 0, evening: 0, night: 0 }

test.each([
  ['a regular one at its time', { ...none, morning: 0.5 }, 'morning', true],
  ['a regular one at another time', { ...none, morning: 0.5 }, 'pm', false],
  ['a regular one beside its times', { ...none, morning: 0.5 }, 'other', false],
  ['one without regular times', none, 'other', true],
  ['one whose night dose is unknown', { ...none, night: null }, 'other', false],
  ['one given beside its times', { ...none, am: 1, givens: [{}, { other: { count: 1 } }] }, 'other', true],
  ['one given at another time', { ...none, givens: [{ pm: { count: 1 } }] }, 'pm', true],
  ['one not given then', { ...none, givens: [{ pm: { count: 0 } }] }, 'pm', false],
] as const)('%s', (_, medicine, slot, due) => {
  expect(
    hasDosage({ ...medicine, givens: 'givens' in medicine ? [...medicine.givens] : undefined }, slot),
  ).toBe(due)
})
