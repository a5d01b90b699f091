import type { ServiceDescriptionRecord } from '../client/ClientRecord'
import { Model } from '../Model'

/** How one service is given to one client, whichever categories of the plan it stands in. */
export class ClientServiceDescription extends Model<ServiceDescriptionRecord> {
  override url() {
    return `clients/serviceDescription/${this.get('clientId')}/${this.get('serviceId')}`
  }
}
