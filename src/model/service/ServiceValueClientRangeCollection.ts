import { sameId } from '../../common/sameId'
import { vl } from '../../common/vl'
import { Collection } from '../Collection'
import type { ChangeOptions } from '../Model'
import './ServiceCollection'
import type { ServiceValueRecord } from './ServiceRecord'
import { ServiceValue } from './ServiceValue'

/** What was recorded for one client on several visits, in the order in which it was added. */
export class ServiceValueClientRangeCollection extends Collection<ServiceValue> {
  protected make(values: Partial<ServiceValueRecord>, options: ChangeOptions) {
    return new ServiceValue(values, options)
  }

  /** The values whose elements belong to a service of the catalogue. */
  getValuesForService(serviceId: number | string) {
    return this.filter((value) => {
      const service = vl.serviceCollection?.getByElementId(value.get('serviceElementId')!)
      return !!service && sameId(service.id, serviceId)
    })
  }
}
