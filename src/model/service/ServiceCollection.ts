import { CatalogueCollection } from '../CatalogueCollection'
import type { ChangeOptions } from '../Model'
import { Service } from './Service'
import { getElementName } from './ServiceElement'
import type { ServiceRecord } from './ServiceRecord'

declare module '../../common/vl' {
  interface Vl {
    serviceCollection: ServiceCollection | null
  }
}

/** The catalogue of services. */
export class ServiceCollection extends CatalogueCollection<Service> {
  protected make(values: Partial<ServiceRecord>, options: ChangeOptions) {
    return new Service(values, options)
  }

  override url() {
    return 'services'
  }

  override comparator(service: Service) {
    return service.getLocalizedName() ?? ''
  }

  /** The service that has the element with exactly this id. */
  getByElementId(id: number): Service | null {
    return this.find((service) => elementOf(service, id) !== undefined) ?? null
  }

  getElementById(id: number) {
    const service = this.getByElementId(id)
    return service ? elementOf(service, id) : undefined
  }

  /** "Blood pressure - Systolic" @public */
  getLocalizedServiceNameWithElement(id: number): string | null {
    const service = this.getByElementId(id)
    if (!service) return null
    const label = getElementName(elementOf(service, id)!)
    return `${service.getLocalizedName() ?? ''}${label ? ` - ${label}` : ''}`
  }
}

const elementOf = (service: Service, id: number) =>
  service.get('serviceElements')?.find((element) => element.id === id)
