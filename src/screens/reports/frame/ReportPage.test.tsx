import { MantineProvider } from '@mantine/core'
import { renderToStaticMarkup } from 'react-dom/server'
import { expect, it } from 'vitest'
import { openOffice } from '../../../model/office.fixture'
import { textColumn } from './columns'
import { ReportPage } from './ReportPage'

it('says on paper of which moment its figures are, also when it was left open since', async () => {
  await openOffice()
  const days = { startDate: '2026-06-01', endDate: '2026-06-30' }
  const readAt = Date.parse('2026-06-17T07:05Z')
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
  expect(page).toContain('17 Jun 2026 08:05')
})
