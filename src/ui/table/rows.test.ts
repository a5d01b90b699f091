import { expect, it } from 'vitest'
import { findRows, getUniqueKeys, sortRows, type Column } from './rows'

interface Person {
  name: string
  age: number | null
}
const columns: Column<Person>[] = [
  { name: 'name', label: 'Name', value: ({ name }) => name },
  { name: 'age', label: 'Age', value: ({ age }) => age },
]
const people: Person[] = [
  { name: 'Ó Briain Seán', age: 90 },
  { name: 'alder Nora', age: null },
  { name: 'Ward 10', age: 9 },
  { name: 'Ward 9', age: 81 },
]
const names = (rows: readonly Person[]) => rows.map(({ name }) => name)

it.each([
  ['name', false, ['alder Nora', 'Ó Briain Seán', 'Ward 9', 'Ward 10']],
  ['age', false, ['Ward 10', 'Ward 9', 'Ó Briain Seán', 'alder Nora']],
  ['age', true, ['Ó Briain Seán', 'Ward 9', 'Ward 10', 'alder Nora']],
])('sorts by %s, descending %s', (column, isDescending, expected) => {
  expect(names(sortRows(people, columns, { column, isDescending }))).toEqual(expected)
})

it.each([
  ['sean', ['Ó Briain Seán']],
  ['ward 81', ['Ward 9']],
  ['  ', names(people)],
  ['nobody', []],
])('finds "%s"', (search, expected) => {
  expect(names(findRows(people, columns, search))).toEqual(expected)
})

it('tells rows with the same key apart', () => {
  expect(getUniqueKeys(['7/0', '7/0', '7/0', 8], (row) => row)).toEqual(['7/0', '7/0, 1', '7/0, 2', 8])
})
