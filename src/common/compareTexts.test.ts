import { afterEach, expect, it } from 'vitest'
import { compareTexts } from './compareTexts'
import { setLanguage } from './texts'

afterEach(() => setLanguage('en-US'))

it.each([
  ['en-IE', ['Áine', 'brian', 'Étaín', 'Nora', 'Órla', 'Ward 9', 'Ward 10']],
  ['fi-FI', ['Aino', 'Niko', 'Ylva', 'Åsa', 'Äijälä', 'Öhman']],
])('in %s, names are sorted as its readers expect', (code, names) => {
  setLanguage(code)
  expect(names.toReversed().toSorted(compareTexts)).toEqual(names)
})
