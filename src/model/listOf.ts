import type { Collection, Values } from './Collection'
import type { Model } from './Model'

const built = new WeakMap<object, Collection<any>>()

type ListClass<M extends Model<any>, C> = new (entries?: Values<M>[]) => C

/**
 * The list of records that a list-valued attribute stands for. It is built once for each value of the attribute, so
 * all who read it get the same records until the attribute changes. It is for reading: `changeListOf` changes it.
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
 * The attribute's new value after a change of its list. A copy is changed: what screens hold stays as it is, and comes back
 * when the change is refused.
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
