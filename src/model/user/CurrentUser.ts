import type { UserRole } from '../../common/constants'
import { Model, type SyncOptions } from '../Model'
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
    this.set((await this.sync('update', options)) as never, { fromBackend: true })
  }
}

export class CurrentUserRole extends Model<{ userRole: UserRole }> {
  override url() {
    return 'users/currentUserRole'
  }
}
