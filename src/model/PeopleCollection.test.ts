import { expect, test } from 'vitest'
import { ClientCollection } from './client/ClientCollection'
import { NurseCollection } from './user/NurseCollection'

test('people of the same name can be told apart wherever they are chosen, billed or paid', () => {
  const mary = { firstnames: 'Mary', lastname: 'Murphy' }
  const clients = new ClientCollection([
    { ...mary, id: 1, dateOfBirth: Date.parse('1936-02-03T12:00Z') },
    { ...mary, id: 2, clientAddress: { addressRoad: '88 Dock Street' } as never },
    { id: 3, firstnames: 'Tom', lastname: 'Murphy', dateOfBirth: 0 },
  ])
  expect(clients.map((client) => clients.getDistinctName(client))).toEqual([
    'Murphy Mary (3 Feb 1936)',
    'Murphy Mary (88 Dock Street)',
    'Murphy Tom',
  ])
  const carers = new NurseCollection([
    { ...mary, id: 4, employeeId: '0007' },
    { ...mary, id: 5, username: 'mary2' },
  ])
  expect(carers.map((carer) => carers.getDistinctName(carer))).toEqual([
    'Murphy Mary (0007)',
    'Murphy Mary (mary2)',
  ])
})
