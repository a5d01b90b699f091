import { tenantSettings } from './properties'
import { validateNotNullOrEmpty, type CheckResult } from './validators'

const parts = ['c1', 'c2', 'c3', 't1'] as const

type Definition = { key: string; required?: boolean; uiPlacement?: string | null } & {
  [part in (typeof parts)[number]]?: string | null
}

/** The places where the organisation shows a field of its own: "mobile" is the phone. */
const isPlacedAt = ({ uiPlacement }: Definition, place: string) =>
  Boolean(uiPlacement?.split(',').includes(place))

/**
 * The organisation's custom fields, in order. A field may be defined once per language. Its first definition counts, but a
 * part is there if it has a label in any of them.
 */
export function getCustomFields(definedIn: 'nurseCustom1Model' | 'clientCustom1Model', place?: string) {
  const definitions = (tenantSettings()?.get(definedIn) as Definition[] | null | undefined) ?? []
  const isFirst = (definition: Definition) =>
    definitions.find(({ key }) => key === definition.key) === definition
  return definitions
    .filter((definition) => isFirst(definition) && (!place || isPlacedAt(definition, place)))
    .map(({ key, required }) => ({
      key,
      required,
      parts: parts.filter((part) => definitions.some((one) => one.key === key && one[part])),
    }))
}

/** Adds checks for the organisation's own required fields, with paths like "custom1.diet.c1". */
export function createCustom1Validators(
  validators: Partial<Record<string, (value: never) => CheckResult>>,
  definedIn: 'nurseCustom1Model' | 'clientCustom1Model',
  place?: string,
) {
  for (const { key, required, parts } of getCustomFields(definedIn, place)) {
    if (!required) continue
    for (const part of parts) validators[`custom1.${key}.${part}`] = validateNotNullOrEmpty
  }
  return validators
}
