import { expect, it } from 'vitest'
import { Client } from '../../../model/client/Client'
import { Visit } from '../../../model/visit/Visit'
import type { VisitRecord } from '../../../model/visit/VisitRecord'
import { getVisitPlaces } from './visitPlaces'

const clientAt = (latitude: number | null, longitude: number | null) =>
  new Client({ id: 1, clientAddress: { latitude, longitude } } as never)
const recorded = (lat: number, lon: number, accuracy = 0) =>
  ({
    startLocationLat: lat,
    startLocationLon: lon,
    startLocationAccuracy: accuracy,
  }) as VisitRecord['visitLocation']

it.each<[string, Client, Partial<VisitRecord>, string[]]>([
  ['never started', clientAt(53.2, -9), {}, ['visit 53.2 -9 0']],
  ['south and west', clientAt(-33.4, -70.6), {}, ['visit -33.4 -70.6 0']],
  ['an address not located', clientAt(0, 0), {}, []],
  ['coordinates of null', clientAt(null, null), {}, []],
  [
    'started without a planned place, on the meridian',
    clientAt(0, 0),
    { visitLocation: recorded(51.4, 0, 35.8) },
    ['checkIn 51.4 0 35'],
  ],
])('shows the places that are known: %s', (_, client, values, places) => {
  const shown = getVisitPlaces(new Visit(values), client)
  expect(
    shown.map(({ kind, latitude, longitude, accuracy }) => `${kind} ${latitude} ${longitude} ${accuracy}`),
  ).toEqual(places)
})
