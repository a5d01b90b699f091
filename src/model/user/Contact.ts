import { request } from '../../common/http'
import { tKey } from '../../common/texts'
import { validateNotNullOrEmpty } from '../../common/validators'
import type { ContactRecord } from '../client/ClientRecord'
import type { Operation, SyncOptions } from '../Model'
import { User, type Checks } from './User'

/** A contact of a client, such as a relative or the GP. With a username they may sign in and read the client's page. */
export class Contact extends User<ContactRecord> {
  protected override defaults(): Partial<ContactRecord> {
    return { ...super.defaults(), hasImage: false, enabled: false, type: 'RELATIVE' }
  }

  protected override urlRoot() {
    return 'contacts'
  }

  /** Deleting a contact only removes them from this client. Other clients keep them. */
  protected override address(operation: Operation, options: SyncOptions) {
    const address = super.address(operation, options)
    return operation === 'delete' ? `${address}?clientId=${this.get('clientId')}` : address
  }

  /** Makes this person a contact of another client too, and changes nothing else. */
  async linkTo(clientId: number) {
    const { data } = await request<ContactRecord>(this.url(), {
      method: 'PUT',
      json: { id: this.id, clientId },
    })
    return data
  }

  /** The contact's relation to the client, such as "Next of Kin". */
  getLocalizedType() {
    return tKey(`contacts.${this.get('type')}`)
  }

  /** Only contacts who can sign in need a username. */
  override getValidators(): Checks {
    const { username, ...checks } = super.getValidators()
    return this.isEnabled() ? { ...checks, username: validateNotNullOrEmpty } : checks
  }
}
