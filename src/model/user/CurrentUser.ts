import type { UserRole } from '../../common/constants'
import { request } from '../../common/http'
import { Model, saveHeaders, type SyncOptions } from '../Model'
import { User } from './User'
import type { UserRecord } from './UserRecord'

/** The signed-in user's own record. A new account has none until its user has filled it in. */
export class CurrentUser extends User {
  protected override defaults(): Partial<UserRecord> {
    return { ...super.defaults(), id: null, email: '', firstnames: '', lastname: '' }
  }

  override url() {
    return 'users/currentUser'
  }

  /** The account already has a username. */
  override getValidators() {
    const { username, ...checks } = super.getValidators()
    return checks
  }

  /** Creates the account's record. */
  async complete(options: SyncOptions) {
    const { data } = await request<UserRecord>(this.url(), {
      method: 'PUT',
      json: this.toJSON(),
      headers: saveHeaders(options),
    })
    this.set(data as never, { fromBackend: true })
  }
}

export class CurrentUserRole extends Model<{ userRole: UserRole }> {
  override url() {
    return 'users/currentUserRole'
  }
}
