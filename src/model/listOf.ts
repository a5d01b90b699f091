import type { Collection, Values } from './Collection'
import type { Model } from './Model'

const built = new WeakMap<object, Collection<any>>()

/**
 * The list of records that a list-valued attribute stands for. It is built once for each value of the attribute, so
 * all who read it get the same records until the attribute changes.
 */
export function listOf<M extends Model<any>, C extends Collection<M>>(
  List: new (entries?: Values<M>[]) => C,
  entries: Values<M>[] | null | undefined,
): C {
  if (!entries) return new List()
  let list = built.get(entries) as C | undefined
  if (!list) built.set(entries, (list = new List(entries)))
  return list
}
