import { expect, test } from 'vitest'
import { now } from '../../common/clock'
import { getDayAfter } from '../../common/dates'
import { getSuggestions } from './suggestions'

const client = (id: number, endsIn: number | null) => ({
  id,
  firstnames: 'K',
  lastname: `Client${id}`,
  clientServiceInformation: {
    serviceEndDate: endsIn === null ? null : getDayAfter(now(), endsIn).getTime(),
  } as never,
})
const carer = (id: number, enabled = true) => ({ id, firstnames: 'M', lastname: `Carer${id}`, enabled })

test('offers at most thirty people who are active today, clients first', () => {
  const clients = [client(1, null), client(2, 0), client(3, -1)]
  expect(
    getSuggestions({ clients, nurses: [carer(4), carer(5, false)] }).map(({ address }) => address),
  ).toEqual(['people/clients/1', 'people/clients/2', 'people/carers/4'])
  expect(getSuggestions({ clients })).toHaveLength(2)
  const many = {
    clients: Array.from({ length: 25 }, () => client(1, null)),
    nurses: Array(10).fill(carer(2)),
  }
  expect(getSuggestions(many).filter(({ address }) => address.includes('carers'))).toHaveLength(5)
})

test('clients of the same name can be told apart', () => {
  const mary = (id: number, day: string) => ({
    ...client(id, null),
    lastname: 'Murphy',
    dateOfBirth: Date.parse(day),
  })
  const clients = [mary(1, '1936-02-03'), mary(2, '1941-09-17'), { ...client(3, null), dateOfBirth: 0 }]
  expect(getSuggestions({ clients }).map(({ type }) => type)).toEqual([
    'Client · 3 Feb 1936',
    'Client · 17 Sep 1941',
    'Client',
  ])
})
