import { tenantSettings } from './properties'
import { validateNotNullOrEmpty, type CheckResult } from './validators'

type Part = 'c1' | 'c2' | 'c3' | 't1'
const parts: Part[] = ['c1', 'c2', 'c3', 't1']

type Definition = { key: string; required?: boolean } & { [part in Part]?: string | null }

/**
 * Adds the checks of the organisation's own required fields, each under "custom1.diet.c1". A field may be defined once
 * for each language: its first definition counts.
 */
export function createCustom1Validators(
  validators: Partial<Record<string, (value: never) => CheckResult>>,
  definedIn: 'nurseCustom1Model' | 'clientCustom1Model',
) {
  const definitions = (tenantSettings()?.get(definedIn) as Definition[] | null | undefined) ?? []
  for (const definition of definitions) {
    const isFirst = definitions.find(({ key }) => key === definition.key) === definition
    if (!isFirst || !definition.required) continue
    for (const part of parts)
      if (definition[part]) validators[`custom1.${definition.key}.${part}`] = validateNotNullOrEmpty
  }
  return validators
}
