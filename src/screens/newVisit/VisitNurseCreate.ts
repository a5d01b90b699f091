import type { Client } from '../../model/client/Client'
import { EVisitStatusNotStarted } from '../../model/visit/constants'
import { Visit } from '../../model/visit/Visit'
import type { VisitRecord } from '../../model/visit/VisitRecord'

interface CreatedVisit {
  visit?: VisitRecord
  client?: Client['attributes'] | null
}

/** A visit that a carer plans, to an existing or a new client. */
export class VisitNurseCreate extends Visit {
  protected override defaults(): Partial<VisitRecord> {
    return { id: null, status: EVisitStatusNotStarted, newClientInfo: { firstnames: null, lastname: null } }
  }

  override url() {
    const clientId = this.get('client_id')
    return clientId
      ? `visits/createVisitAndSlotForClientId/${clientId}`
      : 'visits/createClientAndVisitAndSlot'
  }

  /** The back end returns more than the visit. */
  async create() {
    return (await this.sync('create', {})) as CreatedVisit
  }
}
