import { expect, test } from 'vitest'
import { withoutBlanks } from './tags'

test.each([
  ['trims a tag after a comma', ['Latex', ' nuts'], ['Latex'], ['Latex', 'nuts']],
  ['drops a tag of spaces only', ['Latex', '  '], ['Latex'], ['Latex']],
  ['keeps stored tags as they are', [' nuts', 'Latex '], [' nuts'], [' nuts', 'Latex']],
])('%s', (_, typed, before, tags) => {
  expect(withoutBlanks(typed, before)).toEqual(tags)
})
