import { expect, it } from 'vitest'
import { holdsWholeWords, holdsWords } from './search'

it.each([
  ['brid', 'Bríd Ní Cheallaigh', true],
  ["o'brien", 'Nora O’Brien', true],
  ['OBrien', "Nora O'Brien", true],
  ['Kelly, Mary', 'Mary Ann Kelly', true],
  ['mary  kelly', 'Mary Ann Kelly', true],
  ['lukasz', 'Łukasz Nowak', true],
  ['makela', 'Mäkelä', true],
  ['Mäkelä', 'Makela', true],
  [' ', 'anybody', true],
  ['mary kelly', 'Mary Walsh', false],
])('"%s" finds "%s": %s', (search, name, isFound) => expect(holdsWords(search)(name)).toBe(isFound))

it('tells a whole name from the beginning of a longer one', () => {
  expect(['Bríd Kelly', 'Bridget Kelly'].map(holdsWholeWords('kelly, brid'))).toEqual([true, false])
})
