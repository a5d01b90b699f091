import { compareStructural } from 'mobx'
import { isPropertyEnabled } from '../common/properties'
import { EPropertyKnowsContract } from '../common/propertyNames'

type Fields = Record<string, unknown>

const isRecord = (value: unknown): value is Fields =>
  value !== null && typeof value === 'object' && !Array.isArray(value)

/**
 * What is another in a record than it was, as it goes out: of records within it the changed fields alone, lists whole. A
 * back end that doesn't say that it keeps all that is missing might empty it: it gets everything.
 */
export function changesSince<T extends object>(before: object, now: T): Partial<T> {
  if (!isPropertyEnabled(EPropertyKnowsContract)) return { ...now }
  const [old, present] = [before, now] as Fields[] as [Fields, Fields]
  const names = [...new Set([...Object.keys(old), ...Object.keys(present)])]
  const changed = names.filter((name) => !compareStructural(old[name], present[name]))
  return Object.fromEntries(changed.map((name) => [name, change(old[name], present[name])])) as Partial<T>
}

/** Another record in the same place, such as another address, is no change of the one before: it goes whole. */
const change = (was: unknown, is: unknown) =>
  isRecord(was) && isRecord(is) && was.id === is.id ? changesSince(was, is) : (is ?? null)
