import { Collection } from '../Collection'
import type { ChangeOptions } from '../Model'
import { ServiceElement } from './ServiceElement'
import type { ServiceElementRecord } from './ServiceRecord'

/** The elements of one service in the order in which the visit screen shows them. */
export class ServiceElementCollection extends Collection<ServiceElement> {
  protected make(values: Partial<ServiceElementRecord>, options: ChangeOptions) {
    return new ServiceElement(values, options)
  }

  override comparator(element: ServiceElement) {
    return [element.get('elementPriority'), element.getLocalizedName() ?? '']
  }
}
