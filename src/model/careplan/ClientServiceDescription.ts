import type { ServiceDescriptionRecord } from '../client/ClientRecord'
import { Model } from '../Model'

/** How one client receives one service, in all categories of the plan that contain it. */
export class ClientServiceDescription extends Model<ServiceDescriptionRecord> {
  override url() {
    return `clients/serviceDescription/${this.get('clientId')}/${this.get('serviceId')}`
  }
}
