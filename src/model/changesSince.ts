import { compareStructural } from 'mobx'
import { isPropertyEnabled } from '../common/properties'
import { EPropertyKnowsContract } from '../common/propertyNames'

type Fields = Record<string, unknown>

const isRecord = (value: unknown): value is Fields =>
  value !== null && typeof value === 'object' && !Array.isArray(value)

/**
 * The fields that have changed in a record, as they are sent: only the changed fields of nested records, but whole lists. A back
 * end that doesn't declare that it keeps missing fields might clear them, so it gets the whole record.
 */
export function changesSince<T extends object>(before: object, now: T): Partial<T> {
  if (!isPropertyEnabled(EPropertyKnowsContract)) return { ...now }
  const [old, present] = [before, now] as Fields[] as [Fields, Fields]
  const names = [...new Set([...Object.keys(old), ...Object.keys(present)])]
  const changed = names.filter((name) => !compareStructural(old[name], present[name]))
  return Object.fromEntries(changed.map((name) => [name, change(old[name], present[name])])) as Partial<T>
}

/** A nested record with another id, such as a new address, replaces the former one, so it is sent whole. */
const change = (was: unknown, is: unknown) =>
  isRecord(was) && isRecord(is) && was.id === is.id ? changesSince(was, is) : (is ?? null)
