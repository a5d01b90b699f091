import { sameId } from '../../common/sameId'
import { Collection } from '../Collection'
import type { ChangeOptions } from '../Model'
import type { ServiceValueRecord } from './ServiceRecord'
import { ServiceValue } from './ServiceValue'

/** The recorded values of one visit, in the visit's own order. */
export class ServiceValueCollection extends Collection<ServiceValue> {
  protected make(values: Partial<ServiceValueRecord>, options: ChangeOptions) {
    return new ServiceValue(values, options)
  }

  /** The first value of an element on a visit, or with `all` every one. Null if there is none. */
  findByElementAndVisitId(elementId: number, visitId: number, all: true): ServiceValue[] | null
  findByElementAndVisitId(elementId: number, visitId: number, all?: false): ServiceValue | null
  findByElementAndVisitId(elementId: number, visitId: number, all = false) {
    const found = this.filter(
      (value) => sameId(value.get('serviceElementId'), elementId) && sameId(value.get('visitId'), visitId),
    )
    if (all) return found.length ? found : null
    return found[0] ?? null
  }
}
