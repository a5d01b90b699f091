import type { ReactNode } from 'react'
import { getCustomFields } from '../../../common/customFields'
import { tKey } from '../../../common/texts'
import type { Path, PathValue } from '../../../model/paths'

export type Id = number | string

/** One of the options to choose from. */
export interface Option {
  id: Id
  name: string
  /** Can't be chosen any more, but stays where it was chosen before. */
  isRemoved?: boolean
}

/** The kinds of fields: the type of the value that each one edits, and its further settings. */
interface Kinds {
  text: {
    value: string
    more: {
      maxLength?: number
      autoComplete?: string
      /** Rewrites what was typed, once the user leaves the field. */
      tidy?: (text: string) => string
    }
  }
  /** Text of several lines. */
  lines: { value: string; more: object }
  /** A new password or PIN. The browser doesn't fill in a saved one, and the stored one never shows. */
  secret: { value: string; more: { isNumeric?: boolean; hint?: string } }
  number: {
    value: number
    more: {
      unit?: string
      decimals?: number
      /** How many of the stored units make one shown unit: 60 to show minutes as hours. */
      scale?: number
    }
  }
  /** A day, as text or as a timestamp within that day. */
  day: { value: string | number; more: object }
  tick: { value: boolean; more: object }
  choice: { value: Id; more: { options: readonly Option[]; isOptional?: boolean } }
  /** A choice for a record that holds `{ id: 5 }` instead of the id. */
  reference: { value: { id: number }; more: { options: readonly Option[] } }
  /** Any number of ids. */
  several: {
    value: readonly Id[]
    more: {
      options: readonly Option[]
      /** Says what it means if nothing is chosen. */
      ifNone?: string
    }
  }
  /** A field that the screen draws itself. */
  own: {
    value: unknown
    more: {
      draw: () => ReactNode
      /** How to write a colleague's value. */
      show?: (value: unknown) => string
    }
  }
}
export type Kind = keyof Kinds

/** The paths of a record whose value has this type. */
type PathTo<A, V> = { [P in Path<A>]: [PathValue<A, P>] extends [V | null | undefined] ? P : never }[Path<A>]

interface Common<A> {
  label: string
  /** Takes up a whole row. */
  isWide?: boolean
  /** Other paths that the field changes too. */
  also?: readonly Path<A>[]
}

export type FieldOf<A, K extends Kind> = Common<A> & {
  kind: K
  path: PathTo<A, Kinds[K]['value']>
} & Kinds[K]['more']

/** A field as data: `{ kind: 'text', path: 'clientAddress.addressRoad', label: t('form.addressRoad') }`. */
export type Field<A> = { [K in Kind]: FieldOf<A, K> }[Kind]

/** Fields in their order. One that only shows sometimes is `isShown && { kind: 'text', ... }`. */
export type FieldList<A> = readonly (Field<A> | false | null)[]

export interface Section<A> {
  title?: string
  fields: FieldList<A>
}

export interface Tab<A> {
  /** Used in the page's address. */
  name: string
  label: string
  sections: readonly Section<A>[]
}

/** A field for code that doesn't know the type of its record. */
export type AnyField = Pick<Common<any>, 'label' | 'also'> & { path: string }

/** Whether a change, problem or refusal at a path belongs to the field. */
export const isFieldOf = (path: string, field: AnyField) =>
  [field.path, ...(field.also ?? [])].some((own) => path === own || path.startsWith(`${own}.`))

export const shownFields = (fields: FieldList<any>) => fields.filter((field) => !!field)

export const fieldsOf = (tab: Pick<Tab<any>, 'sections'>): AnyField[] =>
  tab.sections.flatMap(({ fields }) => shownFields(fields))

/** The tab and the field in which a path is edited. */
export function findField<T extends Pick<Tab<any>, 'sections'>>(tabs: readonly T[], path: string) {
  for (const tab of tabs) {
    const field = fieldsOf(tab).find((one) => isFieldOf(path, one))
    if (field) return { tab, field }
  }
  return undefined
}

type CustomFields = 'clientCustom1Model' | 'nurseCustom1Model'

/** The maximum length of the texts in the organisation's custom fields, by path. */
export const customLimits = (definedIn: CustomFields): Record<string, number> =>
  Object.fromEntries(
    getCustomFields(definedIn).flatMap(({ key, parts }) =>
      parts.map((part) => [`custom1.${key}.${part}`, part === 't1' ? 500 : 200]),
    ),
  )

/** The organisation's custom fields for clients or carers. Each input has the label from the settings. */
export const customFields = <A>(definedIn: CustomFields) =>
  Object.keys(customLimits(definedIn)).map((path) => {
    const kind = path.endsWith('.t1') ? 'lines' : 'text'
    // The organisation defines the keys, so no type knows them.
    return { kind, path, label: tKey(path) } as unknown as Field<A>
  })
