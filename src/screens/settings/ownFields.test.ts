import { expect, it } from 'vitest'
import type { CustomFieldModel } from '../../model/settings/SettingsRecord'
import { readOwnFields, withOwnField } from './ownFields'

const empty = { c1: '', c2: '', c3: '', t1: '', required: false, uiPlacement: '' }
const definitions: CustomFieldModel[] = [
  { ...empty, key: 'pets', locale: 'en-IE', c1: 'Pets', uiPlacement: 'card,mobile' },
  { ...empty, key: 'pets', locale: 'fi-FI', c1: 'Lemmikit', uiPlacement: 'card,mobile' },
  { ...empty, key: 'car', locale: 'en-US', c1: 'Car' },
]

it('changing a field keeps its position and its other places, and the other fields', () => {
  const [pets] = readOwnFields(definitions)
  const changed = withOwnField(definitions, { ...pets!.toJSON(), onPhone: false, required: true })
  expect(changed).toEqual([
    { ...empty, key: 'pets', locale: 'en-US', c1: 'Pets', required: true, uiPlacement: 'card' },
    { ...empty, key: 'pets', locale: 'fi-FI', c1: 'Lemmikit', required: true, uiPlacement: 'card' },
    definitions[2],
  ])
})
