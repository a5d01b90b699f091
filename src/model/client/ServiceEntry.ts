import { sameId } from '../../common/sameId'
import { vl } from '../../common/vl'
import { Collection } from '../Collection'
import { Model } from '../Model'

/** A service that a client needs, with instructions. It has no id of its own and is identified by the service. */
export abstract class ServiceEntry<A extends object> extends Model<A> {
  abstract getServiceId(): number | null

  /** The service in the catalogue. */
  getService() {
    return vl.serviceCollection?.get(this.getServiceId())
  }

  getLocalizedName() {
    return this.getService()?.getLocalizedName() ?? ''
  }
}

/** Entries, sorted by the names of their services. */
export abstract class ServiceEntryCollection<M extends ServiceEntry<any>> extends Collection<M> {
  override comparator(entry: M) {
    return entry.getLocalizedName()
  }

  /** The entry for the same service. */
  getLike(entry: M): M | undefined {
    const id = entry.getServiceId()
    return id ? this.find((one) => sameId(one.getServiceId(), id)) : undefined
  }

  /** Adds an entry, or updates the one for the same service. */
  put(entry: M) {
    const known = this.getLike(entry)
    if (known) known.set(entry.toJSON())
    else this.add(entry)
  }

  take(entry: M) {
    const known = this.getLike(entry)
    if (known) this.remove(known)
  }
}
