import { expect, it } from 'vitest'
import { readOpenPage } from './openPage'

it.each([
  ['visits?date=2027-03-12&mode=day', null, '12'],
  ['people/clients/26/calendar?date=2027-03-15&weeks=1', 26, '15'],
  ['people/clients/26', 26, undefined],
  ['people/carers/7/calendar?date=2027-03-15', null, '15'],
  ['people/clients/add', null, undefined],
  ['visits?date=soon', null, undefined],
  ['reports/visits?date=2027-03-12', null, undefined],
  ['', null, undefined],
])('"+ New visit" on %j', (address, clientId, day) => {
  const page = readOpenPage(address)
  expect([page.clientId, page.day?.getDate().toString()]).toEqual([clientId, day])
})
