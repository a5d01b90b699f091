import type { Service } from '../service/Service'
import type { ClientServiceRecord } from './ClientRecord'
import { ServiceEntry, ServiceEntryCollection } from './ServiceEntry'

/** A service agreed for a client. */
export class ClientService extends ServiceEntry<ClientServiceRecord> {
  protected override defaults(): ClientServiceRecord {
    return { description: null, clientService: { service: null } }
  }

  getServiceId() {
    return this.get('clientService.service')
  }

  setService(service: Service) {
    this.set('clientService', { service: service.id })
  }
}

export class ClientServiceCollection extends ServiceEntryCollection<ClientService> {
  protected make(values: Partial<ClientServiceRecord>) {
    return new ClientService(values)
  }
}
