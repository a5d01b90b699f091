import { expect, test } from 'vitest'
import { Nurse } from '../../../model/user/Nurse'
import { inOrderOfMatch } from './carerMatches'

const carers = [
  [1, 'Alder'],
  [2, 'Birch'],
  [3, 'Cedar'],
  [4, 'Elm'],
  [5, 'Fir'],
  [6, 'Hazel'],
].map(([id, lastname]) => new Nurse({ id: id as number, lastname: lastname as string }))

const client = {
  isPreferredNurse: (id: number | null) => id === 6,
  isUnwantedNurse: (id: number | null) => id === 1,
}

const countsOf = (counts: Record<number, number>) => ({
  getCount: (id: number | null) => counts[id!] ?? 0,
  largest: Math.max(0, ...Object.values(counts)),
})

const read = (counts: Record<number, number>) =>
  inOrderOfMatch(carers, client, countsOf(counts)).map(({ carer, match }) => [carer.id, match])

test('gives stars by how often carers came, and sorts carers with the same stars by name', () => {
  // A no-go carer may have come most often.
  expect(read({ 1: 9, 2: 4, 3: 6, 4: 7, 5: 3 })).toEqual([
    [6, 'preferred'],
    [4, 3],
    [2, 2],
    [3, 2],
    [5, 1],
    [1, 'unwanted'],
  ])
})

test('sorts carers by name if none has come yet', () => {
  expect(read({})).toEqual([
    [6, 'preferred'],
    [2, 0],
    [3, 0],
    [4, 0],
    [5, 0],
    [1, 'unwanted'],
  ])
})
