import { expect, test } from 'vitest'
import { testBackend } from '../backend.fixture'
import { emptyClient } from '../clients'
import { voucherTable } from './vouchers'

test('a voucher belongs to one client at a time', async () => {
  const { backend, as } = testBackend()
  for (const id of [1, 2]) backend.clients.table.insert({ ...emptyClient(), id })
  voucherTable(backend.store).insert({ number: '0512', service: 'Cleaning', clientId: null })
  const ask = await as('manager')
  const path = 'api/v1/psop/ostovoima'
  const attach = async (client: number, number: string) =>
    (await ask('POST', `${path}/forClient/${client}?ostovoimatunniste=${number}`)).body.ostovoimas

  const voucher = { id: '0512', service: 'Cleaning', ostovoimaSisaltos: [] }
  expect(await attach(1, '512')).toEqual([])
  expect(await attach(1, '0512')).toEqual([voucher])
  expect(await attach(1, '0512')).toEqual([voucher])
  expect(await attach(2, '0512')).toEqual([])
  expect((await ask('DELETE', `${path}/0512`)).status).toBe(200)
  expect((await ask('DELETE', `${path}/0512`)).status).toBe(404)
  expect(await attach(2, '0512')).toEqual([voucher])
  // Sent from the first client's page, which a colleague still has open.
  expect((await ask('DELETE', `${path}/0512?clientId=1`)).status).toBe(404)
  expect((await ask('DELETE', `${path}/0512?clientId=2`)).status).toBe(200)
})
