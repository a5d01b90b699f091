import { Collection, type Values } from './Collection'
import type { ChangeOptions, Model } from './Model'

type Entry = { id?: number | null; removed?: boolean }

/** A list from which people choose. It leaves out deleted entries, but `get` still finds them for old records that use them. */
export abstract class CatalogueCollection<M extends Model<any>> extends Collection<M> {
  declare private deleted: Map<string, M> | undefined

  override get(id: number | string | null | undefined) {
    return super.get(id) ?? this.deleted?.get(String(id))
  }

  override set(entries: (Values<M> | M)[], options: ChangeOptions = {}) {
    const isDeleted = (entry: Values<M> | M) => (entry as Entry).removed === true
    this.deleted = new Map(
      entries
        .filter(isDeleted)
        .map((entry) => [String((entry as Entry).id), this.make(entry as Values<M>, options)]),
    )
    return super.set(
      entries.filter((entry) => !isDeleted(entry)),
      options,
    )
  }
}
