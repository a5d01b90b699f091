import { request } from '../../common/http'
import { tKey } from '../../common/texts'
import { validateNotNullOrEmpty } from '../../common/validators'
import type { ContactRecord } from '../client/ClientRecord'
import type { Operation, SyncOptions } from '../Model'
import { User, type Checks } from './User'

/** A person around a client: a relative, the GP. With a user name one who may sign in and read the client's page. */
export class Contact extends User<ContactRecord> {
  protected override defaults(): Partial<ContactRecord> {
    return { ...super.defaults(), hasImage: false, enabled: false, type: 'RELATIVE' }
  }

  protected override urlRoot() {
    return 'contacts'
  }

  /** Taken off one client, a contact stays that of others. */
  protected override address(operation: Operation, options: SyncOptions) {
    const address = super.address(operation, options)
    return operation === 'delete' ? `${address}?clientId=${this.get('clientId')}` : address
  }

  /** Makes a person who is known already the contact of another client too, and changes nothing else. */
  async linkTo(clientId: number) {
    const { data } = await request<ContactRecord>(this.url(), {
      method: 'PUT',
      json: { id: this.id, clientId },
    })
    return data
  }

  /** How the contact stands to the client: "Next of Kin". */
  getLocalizedType() {
    return tKey(`contacts.${this.get('type')}`)
  }

  /** Only who signs in needs a user name. */
  override getValidators(): Checks {
    const { username, ...checks } = super.getValidators()
    return this.isEnabled() ? { ...checks, username: validateNotNullOrEmpty } : checks
  }
}
