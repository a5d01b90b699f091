import { ApiUrls } from '../../common/ApiUrls'
import { Collection } from '../Collection'
import { User } from './User'
import type { UserRecord } from './UserRecord'

/** Accounts of the office. Each role has an address of its own. */
abstract class OfficeUser extends User {
  protected override defaults(): Partial<UserRecord> {
    return { hasImage: false, ...super.defaults() }
  }
}

export class SuperAdmin extends OfficeUser {
  protected override urlRoot() {
    return 'superAdmins'
  }
}

export class EnquiryAdmin extends OfficeUser {
  protected override urlRoot() {
    return ApiUrls.API_V1_ENQUIRYADMINS
  }
}

export class Manager extends OfficeUser {
  protected override urlRoot() {
    return 'managers'
  }
}

export class Admin extends OfficeUser {
  protected override urlRoot() {
    return 'admins'
  }
}

export class ClientCoordinator extends OfficeUser {
  protected override urlRoot() {
    return 'clientcoordinators'
  }
}

export class SuperAdminCollection extends Collection<SuperAdmin> {
  protected make(values: Partial<UserRecord>) {
    return new SuperAdmin(values)
  }

  override url() {
    return 'superAdmins'
  }
}

export class EnquiryAdminCollection extends Collection<EnquiryAdmin> {
  protected make(values: Partial<UserRecord>) {
    return new EnquiryAdmin(values)
  }

  override url() {
    return ApiUrls.API_V1_ENQUIRYADMINS
  }
}

export class ManagerCollection extends Collection<Manager> {
  protected make(values: Partial<UserRecord>) {
    return new Manager(values)
  }

  override url() {
    return 'managers'
  }
}

export class AdminCollection extends Collection<Admin> {
  protected make(values: Partial<UserRecord>) {
    return new Admin(values)
  }

  override url() {
    return 'admins'
  }
}

export class ClientCoordinatorCollection extends Collection<ClientCoordinator> {
  protected make(values: Partial<UserRecord>) {
    return new ClientCoordinator(values)
  }

  override url() {
    return 'clientcoordinators'
  }
}
