import { MantineProvider } from '@mantine/core'
import { renderToStaticMarkup } from 'react-dom/server'
import { expect, it } from 'vitest'
import { setTime } from '../../../common/clock'
import { openOffice } from '../../../model/office.fixture'
import { textColumn } from './columns'
import { ReportPage } from './ReportPage'

it.each([
  ['on paper', 1, 1],
  ['on the screen too when it was left open since', 10, 2],
])('says of which moment its figures are: %s', async (_, minutes, places) => {
  await openOffice()
  const days = { startDate: '2026-06-01', endDate: '2026-06-30' }
  const readAt = Date.parse('2026-06-17T07:05Z')
  setTime(readAt + minutes * 60_000)
  const page = renderToStaticMarkup(
    <MantineProvider>
      <ReportPage
        title="Visits"
        filters={{ days, values: days, change: () => {} }}
        fields={[]}
        of={{ data: [{ id: 1 }], readAt, isLoading: false, error: undefined, reload: () => {} }}
        columns={[textColumn<{ id: number }>('id', 'Id', ({ id }) => String(id))]}
        keyOf={({ id }) => id}
      />
    </MantineProvider>,
  )
  expect(page.split('17 Jun 2026 08:05')).toHaveLength(places + 1)
})
