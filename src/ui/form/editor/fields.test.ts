import { expect, it } from 'vitest'
import type { ClientRecord } from '../../../model/client/ClientRecord'
import { findField, type Field, type Tab } from './fields'

const own = { kind: 'own', draw: () => null } as const
const tabs: Tab<ClientRecord>[] = [
  {
    name: 'general',
    label: 'General',
    sections: [{ fields: [{ kind: 'text', path: 'phone', label: 'Phone' }] }],
  },
  {
    name: 'address',
    label: 'Address',
    sections: [
      { fields: [{ kind: 'text', path: 'clientAddress.addressRoad', label: 'Road' }] },
      {
        fields: [
          { ...own, path: 'clientAddress.latitude', also: ['clientAddress.longitude'], label: 'Place' },
          { ...own, path: 'conditions', label: 'Conditions' },
        ],
      },
    ],
  },
]

it.each([
  ['phone', 'general', 'Phone'],
  ['clientAddress.longitude', 'address', 'Place'],
  // An entry of a list, as the conflicts name it.
  ['conditions.#12.name', 'address', 'Conditions'],
  ['phone2', undefined, undefined],
])('leads from %s to the field that edits it', (path, tab, label) => {
  const found = findField(tabs, path)
  expect([found?.tab.name, found?.field.label]).toEqual([tab, label])
})

it('accepts only paths of the record whose values suit the field', () => {
  const wrong: Field<ClientRecord>[] = [
    // @ts-expect-error a misspelled path
    { kind: 'text', path: 'clientAddress.adressRoad', label: '' },
    // @ts-expect-error a tick can't edit a text
    { kind: 'tick', path: 'phone', label: '' },
    // @ts-expect-error a choice needs its options
    { kind: 'choice', path: 'gender', label: '' },
  ]
  expect(wrong).toHaveLength(3)
})
