import { expect, it } from 'vitest'
import { changedPaths, mergeChanges, withValueAt } from './mergeChanges'

const base = {
  phone: '1',
  religion: null as string | null,
  address: { road: 'Mill Lane 1', code: 'H91' },
  teams: [1, 2],
  contacts: [
    { id: 1, name: 'Nora', phone: '11' },
    { id: 2, name: 'Tom', phone: '22' },
    { id: 3, name: 'Una', phone: '33' },
  ] as { id: number | null; name: string; phone: string }[],
}
type Client = typeof base
const [nora, tom, una] = base.contacts as [
  Client['contacts'][0],
  Client['contacts'][0],
  Client['contacts'][0],
]

it.each<[string, Partial<Client>, Partial<Client>, Partial<Client>, string[]]>([
  [
    'a colleague fills in another field',
    { phone: '2' },
    { religion: 'none' },
    { phone: '2', religion: 'none' },
    [],
  ],
  ['both write the same', { phone: '2' }, { phone: '2' }, { phone: '2' }, []],
  ['both empty it', { phone: null as never }, { phone: '' }, { phone: '' }, []],
  ['both change one field', { phone: '2' }, { phone: '3' }, { phone: '2' }, ['phone']],
  [
    'the fields of an address are merged separately',
    { address: { road: 'Mill Lane 2', code: 'H91' } },
    { address: { road: 'Mill Lane 1', code: 'H92' } },
    { address: { road: 'Mill Lane 2', code: 'H92' } },
    [],
  ],
  ['a list without ids is one value', { teams: [1, 2, 3] }, { teams: [2] }, { teams: [1, 2, 3] }, ['teams']],
  [
    'entries with ids are merged separately, and new ones come last',
    { contacts: [{ ...nora, phone: '12' }, tom, una, { id: null, name: 'New', phone: '' }] },
    { contacts: [nora, { ...tom, phone: '23' }, una, { id: 4, name: 'Theirs', phone: '' }] },
    {
      contacts: [
        { ...nora, phone: '12' },
        { ...tom, phone: '23' },
        una,
        { id: 4, name: 'Theirs', phone: '' },
        { id: null, name: 'New', phone: '' },
      ],
    },
    [],
  ],
  [
    'an entry that both have added is there only once',
    { contacts: [nora, tom, una, { id: null, name: 'New', phone: '' }] },
    { contacts: [nora, tom, una, { id: 4, name: 'New', phone: null as never }] },
    { contacts: [nora, tom, una, { id: 4, name: 'New', phone: null as never }] },
    [],
  ],
  [
    'an entry removed by one stays removed, unless the other has changed it',
    { contacts: [tom, { ...una, phone: '34' }] },
    { contacts: [nora, { ...tom, phone: '23' }] },
    {
      contacts: [
        { ...tom, phone: '23' },
        { ...una, phone: '34' },
      ],
    },
    ['contacts.#3'],
  ],
  [
    "the user's new order is kept",
    { contacts: [una, nora, tom] },
    { contacts: [{ ...nora, phone: '12' }, tom, una] },
    { contacts: [una, { ...nora, phone: '12' }, tom] },
    [],
  ],
])('%s', (_case, mine, theirs, merged, conflicts) => {
  const result = mergeChanges(base, { ...base, ...mine }, { ...base, ...theirs })
  expect(result.merged).toEqual({ ...base, ...merged })
  expect(result.conflicts.map(({ path }) => path)).toEqual(conflicts)
})

it("takes the colleague's value at the path of a conflict", () => {
  const mine = { ...base, contacts: [{ ...nora, phone: '12' }, tom, una] }
  const { merged, conflicts } = mergeChanges(base, mine, {
    ...base,
    contacts: [{ ...nora, phone: '13' }, tom, una],
  })
  const [{ path, theirs }] = conflicts as [(typeof conflicts)[0]]
  expect(withValueAt(merged, path.split('.'), theirs)).toMatchObject({
    contacts: [{ phone: '13' }, tom, una],
  })
  expect(withValueAt(merged, ['contacts', '#2'], undefined)).toMatchObject({
    contacts: [{ id: 1 }, { id: 3 }],
  })
})

it('names each changed field once', () => {
  const now = { ...base, phone: '2', address: { ...base.address, code: 'H92' }, contacts: [nora] }
  expect(changedPaths(base, now)).toEqual(['phone', 'address.code', 'contacts'])
})
