import { MantineProvider } from '@mantine/core'
import { renderToStaticMarkup } from 'react-dom/server'
import { expect, it } from 'vitest'
import { setTime } from '../../../common/clock'
import { openOffice } from '../../../model/office.fixture'
import { textColumn } from './columns'
import { ReportPage } from './ReportPage'
import type { AboutLine } from './reportCsv'

const readAt = Date.parse('2026-06-17T07:05Z')

function drawPage(chosen?: AboutLine[]) {
  const days = { startDate: '2026-06-01', endDate: '2026-06-30' }
  const clients = [{ id: '1', label: 'Ballyvara Kathleen' }]
  return renderToStaticMarkup(
    <MantineProvider>
      <ReportPage
        title="Visits"
        filters={{ days, values: { ...days, client: '1' }, change: () => {} }}
        fields={[{ name: 'client', label: 'Client', choices: clients }]}
        chosen={chosen}
        of={{ data: [{ id: 1 }], readAt, isLoading: false, error: undefined, reload: () => {} }}
        columns={[textColumn<{ id: number }>('id', 'Id', ({ id }) => String(id))]}
        keyOf={({ id }) => id}
      />
    </MantineProvider>,
  )
}

it.each([
  ['on paper', 1, 1],
  ['on the screen too after ten minutes', 10, 2],
])('says when its figures were read: %s', async (_, minutes, places) => {
  await openOffice()
  setTime(readAt + minutes * 60_000)
  expect(drawPage().split('17 Jun 2026 08:05')).toHaveLength(places + 1)
})

it('says on paper what the rows were narrowed by besides the filters', async () => {
  await openOffice()
  expect(drawPage([['Search rows', 'refused']])).toContain('<dd>refused</dd>')
})

it('names on every sheet the client whose notes fill them', async () => {
  await openOffice()
  expect(drawPage()).toContain('"Visits · Ballyvara Kathleen · 1 Jun 2026 – 30 Jun 2026"')
})
