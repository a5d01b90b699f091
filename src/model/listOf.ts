import type { Collection, Values } from './Collection'
import type { Model } from './Model'

const built = new WeakMap<object, Collection<any>>()

type ListClass<M extends Model<any>, C> = new (entries?: Values<M>[]) => C

/**
 * The records of an attribute that holds a list. They are built once for each value of the attribute, so all readers share them
 * until it changes. This list is read-only: use `changeListOf` to change it.
 */
export function listOf<M extends Model<any>, C extends Collection<M>>(
  List: ListClass<M, C>,
  entries: Values<M>[] | null | undefined,
): C {
  if (!entries) return new List()
  let list = built.get(entries) as C | undefined
  if (!list) built.set(entries, (list = new List(entries)))
  return list
}

/**
 * The attribute's new value after a change to its list. It changes a copy, so that the records on the screens stay as they are if
 * the change is refused.
 */
export function changeListOf<M extends Model<any>, C extends Collection<M>>(
  List: ListClass<M, C>,
  entries: Values<M>[] | null | undefined,
  change: (list: C) => void,
): M['attributes'][] {
  const list = new List(entries ?? [])
  change(list)
  return list.toJSON()
}
