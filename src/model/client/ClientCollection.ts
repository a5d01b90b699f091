import { getDateString } from '../../common/dates'
import { userRoleContact } from '../../common/signedIn'
import { vl } from '../../common/vl'
import type { ChangeOptions } from '../Model'
import { PeopleCollection } from '../PeopleCollection'
import { Client } from './Client'
import type { ClientRecord } from './ClientRecord'

/** Clients, sorted by name. Contacts only get their own clients. */
export class ClientCollection extends PeopleCollection<Client> {
  protected make(values: Partial<ClientRecord>, options: ChangeOptions) {
    return new Client(values, options)
  }

  protected allClients() {
    return 'clients'
  }

  override url() {
    return userRoleContact() ? `clients/clientForContact/${vl.user.id}` : this.allClients()
  }

  protected getDistinction(client: Client) {
    const dateOfBirth = client.get('dateOfBirth')
    return dateOfBirth ? getDateString(dateOfBirth) : client.get('clientAddress').addressRoad
  }

  /** The clients whose service has not ended. */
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
