import { tKey } from '../../../common/texts'
import { vl } from '../../../common/vl'
import type { Field } from './fields'

const parts = ['c1', 'c2', 'c3', 't1'] as const

/** The organisation's own fields of clients or carers, each input with the label that the settings give it. */
export function customFields<A>(definedIn: 'clientCustom1Model' | 'nurseCustom1Model') {
  const definitions = vl.settings().get(definedIn) ?? []
  // A field is defined once for each language.
  const keys = new Set(definitions.map(({ key }) => key))
  return [...keys].flatMap((key) =>
    parts
      .filter((part) => definitions.some((definition) => definition.key === key && definition[part]))
      .map((part) => {
        const path = `custom1.${key}.${part}`
        const look = part === 't1' ? { kind: 'lines', maxLength: 500 } : { kind: 'text', maxLength: 200 }
        // No type knows the keys that an organisation has made.
        return { ...look, path, label: tKey(path) } as unknown as Field<A>
      }),
  )
}
