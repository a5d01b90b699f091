import { expect, test } from 'vitest'
import { mergeFeed } from './mergeFeed'

const opened = 1000
const kinds = { v: 'visit', m: 'message', n: 'note' } as const

/** "v20" is a visit at time 20. */
const read = (text: string) =>
  text.split(' ').map((name) => ({
    name,
    kind: kinds[name[0] as keyof typeof kinds],
    time: Number(name.slice(1)),
  }))

test.each([
  ['newest first', -Infinity, 'v10 v40 m30 n20', 'v40 m30 n20 v10'],
  ['note, message and visit of the same moment', -Infinity, 'v10 m10 n10', 'n10 m10 v10'],
  ['holds back what is older than the loaded pages', 20, 'v40 v20 m15 n30 n5', 'v40 n30 v20'],
  ['before the first page only what has just been written', Infinity, 'n5 m1001', 'm1001'],
  ['entries without a time last, once everything is loaded', -Infinity, 'm0 v10 n5', 'v10 n5 m0'],
  ['no entries without a time until everything is loaded', 3, 'm0 v10 n5', 'v10 n5'],
  [
    'new messages and notes above later visits',
    -Infinity,
    'v5000 v900 m1001 n1002',
    'n1002 m1001 v5000 v900',
  ],
])('%s', (_name, reach, loaded, shown) => {
  expect(mergeFeed(read(loaded), reach, opened).map(({ name }) => name)).toEqual(shown.split(' '))
})
