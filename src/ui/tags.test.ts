import { expect, test } from 'vitest'
import { withoutBlanks } from './tags'

test.each([
  ['what follows a comma', ['Latex', ' nuts'], ['Latex'], ['Latex', 'nuts']],
  ['a blank alone', ['Latex', '  '], ['Latex'], ['Latex']],
  ['what is stored with one', [' nuts', 'Latex '], [' nuts'], [' nuts', 'Latex']],
])('%s', (_, typed, before, tags) => {
  expect(withoutBlanks(typed, before)).toEqual(tags)
})
