import type { ReactNode } from 'react'
import { tKey } from '../../../common/texts'
import { vl } from '../../../common/vl'
import type { Path, PathValue } from '../../../model/paths'

export type Id = number | string

/** One of the things that can be chosen. */
export interface Option {
  id: Id
  name: string
  /** Can't be chosen any more; where it was chosen before, it stays. */
  isRemoved?: boolean
}

/** The kinds of fields: what may stand at their path, and what they are told besides. */
interface Kinds {
  text: {
    value: string
    more: {
      maxLength?: number
      autoComplete?: string
      /** Another way to write what was typed, once the field is left. */
      tidy?: (text: string) => string
    }
  }
  /** Text of several lines. */
  lines: { value: string; more: { maxLength?: number } }
  /** A new password or PIN: the browser fills in none of its own, and what is stored never shows. */
  secret: { value: string; more: { isNumeric?: boolean; hint?: string } }
  number: {
    value: number
    more: {
      unit?: string
      decimals?: number
      /** How many of the stored unit make one of the shown: 60 for hours of minutes. */
      scale?: number
    }
  }
  /** A calendar day, as a text or as an instant of that day. */
  day: { value: string | number; more: object }
  tick: { value: boolean; more: object }
  choice: { value: Id; more: { options: readonly Option[]; isOptional?: boolean } }
  /** The same for a record that holds the id: `{ id: 5 }`. */
  reference: { value: { id: number }; more: { options: readonly Option[] } }
  /** Any number of ids. */
  several: {
    value: readonly Id[]
    more: {
      options: readonly Option[]
      /** What it means that nothing is chosen. */
      ifNone?: string
    }
  }
  /** What the screen draws itself. */
  own: {
    value: unknown
    more: {
      draw: () => ReactNode
      /** How a colleague's value reads. */
      show?: (value: unknown) => string
    }
  }
}
export type Kind = keyof Kinds

/** The paths of a record at which such a value stands. */
type PathTo<A, V> = { [P in Path<A>]: [PathValue<A, P>] extends [V | null | undefined] ? P : never }[Path<A>]

interface Common<A> {
  label: string
  /** Takes a whole row. */
  isWide?: boolean
  /** What else of the record it changes. */
  also?: readonly Path<A>[]
}

export type FieldOf<A, K extends Kind> = Common<A> & {
  kind: K
  path: PathTo<A, Kinds[K]['value']>
} & Kinds[K]['more']

/** A field as data: `{ kind: 'text', path: 'clientAddress.addressRoad', label: t('form.addressRoad') }`. */
export type Field<A> = { [K in Kind]: FieldOf<A, K> }[Kind]

export interface Section<A> {
  title?: string
  fields: readonly Field<A>[]
}

export interface Tab<A> {
  /** Stands in the address. */
  name: string
  label: string
  sections: readonly Section<A>[]
}

/** A field as those see it who don't know its record. */
export type AnyField = Pick<Common<any>, 'label' | 'also'> & { path: string }

/** Whether a change, check or refusal at a path is this field's. */
export const isFieldOf = (path: string, field: AnyField) =>
  [field.path, ...(field.also ?? [])].some((own) => path === own || path.startsWith(`${own}.`))

export const fieldsOf = (tab: Pick<Tab<any>, 'sections'>) =>
  tab.sections.flatMap(({ fields }) => fields as readonly AnyField[])

/** Where a path is edited: its tab and its field. */
export function findField<T extends Pick<Tab<any>, 'sections'>>(tabs: readonly T[], path: string) {
  for (const tab of tabs) {
    const field = fieldsOf(tab).find((one) => isFieldOf(path, one))
    if (field) return { tab, field }
  }
  return undefined
}

const customParts = ['c1', 'c2', 'c3', 't1'] as const

/** The organisation's own fields of clients or carers, each input with the label that the settings give it. */
export function customFields<A>(definedIn: 'clientCustom1Model' | 'nurseCustom1Model') {
  const definitions = vl.settings().get(definedIn) ?? []
  // A field is defined once for each language.
  const keys = new Set(definitions.map(({ key }) => key))
  return [...keys].flatMap((key) =>
    customParts
      .filter((part) => definitions.some((definition) => definition.key === key && definition[part]))
      .map((part) => {
        const path = `custom1.${key}.${part}`
        const look = part === 't1' ? { kind: 'lines', maxLength: 500 } : { kind: 'text', maxLength: 200 }
        // No type knows the keys that an organisation has made.
        return { ...look, path, label: tKey(path) } as unknown as Field<A>
      }),
  )
}
