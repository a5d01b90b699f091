import { userRoleContact } from '../../common/signedIn'
import { vl } from '../../common/vl'
import { FetchingCollection } from '../FetchingCollection'
import type { ChangeOptions } from '../Model'
import { Client } from './Client'
import type { ClientRecord } from './ClientRecord'

/** Clients in the order of their names. A contact person gets only the clients whose contact they are. */
export class ClientCollection extends FetchingCollection<Client> {
  protected make(values: Partial<ClientRecord>, options: ChangeOptions) {
    return new Client(values, options)
  }

  protected allClients() {
    return 'clients'
  }

  override url() {
    return userRoleContact() ? `clients/clientForContact/${vl.user.id}` : this.allClients()
  }

  override comparator(client: Client) {
    return client.getFullName()
  }

  /** Those whose service has not ended. */
  getActiveClients() {
    return this.filter((client) => !client.hasServiceEnded())
  }

  /** The active clients of one team or of "all". */
  getActiveClientsForTeam(team: number | string) {
    const id = Number.parseInt(String(team), 10)
    return this.getActiveClients().filter(
      (client) => team === 'all' || client.getTeamsForClient().includes(id),
    )
  }
}

/** The shared list of the phone. */
export class ClientWithAddressCollection extends ClientCollection {
  protected override allClients() {
    return 'clients/getAllWithAddress'
  }
}

/** The shared list of the office. */
export class ClientWithAddressAndImportantCustomDataCollection extends ClientCollection {
  protected override allClients() {
    return 'clients/getAllWithAddressAndImportantCustomData'
  }
}
