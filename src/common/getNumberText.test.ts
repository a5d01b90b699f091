import { afterEach, expect, it } from 'vitest'
import { getNumberText } from './getNumberText'
import { setLanguage } from './texts'

afterEach(() => setLanguage('en-US'))

it('writes prices with their cents, other numbers without trailing zeros, and typed text as it was typed', () => {
  const write = () => [
    getNumberText(24.5, 2, true),
    getNumberText(24.5, 2),
    getNumberText(44 / 6, 2),
    getNumberText('77.30'),
    getNumberText(null),
  ]
  expect(write()).toEqual(['24.50', '24.5', '7.33', '77.30', ''])
  setLanguage('fi-FI')
  expect(write()).toEqual(['24,50', '24,5', '7,33', '77,30', ''])
})
