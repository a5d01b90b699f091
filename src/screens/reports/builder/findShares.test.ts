import { expect, test } from 'vitest'
import type { ShareRecord } from '../../../model/report/VisitReport'
import type { Column } from '../../../ui/table'
import { findShares } from './findShares'

const share = { visitId: 5, notes: 'Fell', serviceValues: [] as unknown } as ShareRecord
const columns: Column<ShareRecord>[] = [
  { name: 'carer', label: 'Carer', value: ({ nurseId }) => (nurseId === 7 ? 'Maeve' : 'Declan') },
  { name: 'notes', label: 'Notes', value: ({ notes }) => notes },
]

test.each([
  ['', ['Maeve: Fell', 'Declan: ']],
  ['declan', ['Declan: Fell']],
  ['fell', ['Maeve: Fell']],
  ['declan fell', ['Declan: Fell']],
])('a search for "%s" shows once what was recorded on a visit of two carers', (search, expected) => {
  const found = findShares(
    [7, 8].map((nurseId) => ({ ...share, nurseId })),
    columns,
    search,
  )
  expect(found.map((row) => columns.map(({ value }) => value(row) ?? '').join(': '))).toEqual(expected)
})
