import { MantineProvider } from '@mantine/core'
import { renderToStaticMarkup } from 'react-dom/server'
import { expect, it } from 'vitest'
import { setTenantSettings } from '../../../common/tenantSettings.fixture'
import { Client } from '../../../model/client/Client'
import { ClientViewCompact } from './ClientViewCompact'

it('shows a client of whom only the names are loaded', () => {
  setTenantSettings({})
  const client = new Client({ id: 5, firstnames: 'Una', lastname: 'Kelly' })
  const card = renderToStaticMarkup(
    <MantineProvider>
      <ClientViewCompact client={client} besideAdministration={false} />
    </MantineProvider>,
  )
  expect(card).toContain('Kelly Una')
})
