import { MantineProvider } from '@mantine/core'
import { renderToStaticMarkup } from 'react-dom/server'
import { expect, it } from 'vitest'
import { DataTable } from './DataTable'

const columns = [
  { name: 'name', label: 'Name', value: ({ name }: { name: string }) => name },
  { name: 'code', label: 'Code', value: () => 'V1' },
]

it.each([
  [
    'a row that opens something',
    { onRowClick: () => {} },
    'Domestic help',
    /<button[^>]*>Domestic help<\/button>/,
  ],
  [
    'a row that leads somewhere',
    { linkOf: () => '#products/3' },
    'Domestic help',
    /<a href="#products\/3"[^>]*>Domestic help<\/a>/,
  ],
  ['one without a name', { onRowClick: () => {} }, '', /<button[^>]*>-<\/button>/],
])('%s can be opened with the keyboard too', (_title, opening, name, opener) => {
  const table = renderToStaticMarkup(
    <MantineProvider>
      <DataTable of={[{ name }]} columns={columns} keyOf={() => 3} {...opening} />
    </MantineProvider>,
  )
  const cells = table.slice(table.indexOf('<tbody')).split('<td').slice(1)
  expect(cells[0]).toMatch(opener)
  expect(cells[1]).not.toMatch(/<(a|button)/)
})
