import { expect, test } from 'vitest'
import { Client } from '../../model/client/Client'
import { Nurse } from '../../model/user/Nurse'
import { findPeople } from './findPeople'

const ended = { serviceEndDate: 1000 } as Client['attributes']['clientServiceInformation']
const clients = [
  new Client({ id: 1, firstnames: 'Una', lastname: 'Kelly', clientServiceInformation: ended }),
  new Client({ id: 2, firstnames: 'Colm', lastname: 'Kelly' }),
]
const carers = [
  new Nurse({ id: 7, firstnames: 'Maeve', lastname: 'Byrne' }),
  new Nurse({ id: 8, firstnames: 'Onni', lastname: 'Byrne', enabled: false }),
  new Nurse({ id: 9, firstnames: 'Declan', lastname: 'Byrne' }),
]
const ids = (people: { id: number | null }[]) => people.map(({ id }) => id)

test.each([
  ['', 1000, [1, 2]],
  ['', 1001, [2]],
  ['kel UN', null, [1]],
  ['kelly  ', null, [1, 2]],
  ['byrne', null, []],
])('clients for "%s" at %s', (typed, visitStartTime, found) => {
  expect(ids(findPeople(clients, { typed, visitStartTime }))).toEqual(found)
})

test('neither archived carers nor the signed-in one are offered', () => {
  expect(ids(findPeople(carers, { typed: 'byr', hiddenUserIds: [7] }))).toEqual([9])
})
