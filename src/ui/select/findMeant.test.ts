import { expect, it } from 'vitest'
import { holdsWords } from '../../common/search'
import { findMeant } from './findMeant'

it.each([
  ['the only one with these letters', 'maev', 'Carrickvane Maeve'],
  ['the exact name, although a longer one contains it', 'ann kelly', 'Kelly Ann'],
  ['the exact number among longer ones', '1', '1'],
  ['nobody, if several have these letters', 'kelly', undefined],
  ['nobody, if two have the same name', 'Murphy Mary', undefined],
  ['nobody, if none has these letters', 'bronx', undefined],
])('takes %s', (_, typed, meant) => {
  const names = ['Carrickvane Maeve', 'Kelly Anna', 'Kelly Ann', 'Murphy Mary', 'Murphy Mary', '10', '1']
  const choices = names.map((label, value) => ({ value, label }))
  expect(findMeant(choices, typed, holdsWords(typed))?.label).toBe(meant)
})
