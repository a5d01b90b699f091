import { tenantSettings } from './properties'
import { validateNotNullOrEmpty, type CheckResult } from './validators'

type Part = 'c1' | 'c2' | 'c3' | 't1'
const parts: Part[] = ['c1', 'c2', 'c3', 't1']

type Definition = { key: string; required?: boolean; uiPlacement?: string | null } & {
  [part in Part]?: string | null
}

/** The places where the organisation shows a field of its own: "mobile" is the phone. */
const isPlacedAt = ({ uiPlacement }: Definition, place: string) =>
  Boolean(uiPlacement?.split(',').includes(place))

/** The parts that a field has, in order. */
export const partsOf = (definition: Definition) => parts.filter((part) => definition[part])

/** The organisation's custom fields, in order. A field may be defined once per language; its first definition counts. */
export function getCustomFields(definedIn: 'nurseCustom1Model' | 'clientCustom1Model', place?: string) {
  const definitions = (tenantSettings()?.get(definedIn) as Definition[] | null | undefined) ?? []
  const isFirst = (definition: Definition) =>
    definitions.find(({ key }) => key === definition.key) === definition
  return definitions.filter((definition) => isFirst(definition) && (!place || isPlacedAt(definition, place)))
}

/** Adds checks for the organisation's own required fields, with paths like "custom1.diet.c1". */
export function createCustom1Validators(
  validators: Partial<Record<string, (value: never) => CheckResult>>,
  definedIn: 'nurseCustom1Model' | 'clientCustom1Model',
  place?: string,
) {
  for (const field of getCustomFields(definedIn, place)) {
    if (!field.required) continue
    for (const part of partsOf(field)) validators[`custom1.${field.key}.${part}`] = validateNotNullOrEmpty
  }
  return validators
}
