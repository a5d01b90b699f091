import { ApiUrls } from '../../common/ApiUrls'
import { Collection } from '../Collection'
import { User } from './User'
import type { UserRecord } from './UserRecord'

/** The class of the accounts with one office role. Each role has its own address. */
const accountAt = (address: string) =>
  class extends User {
    protected override defaults(): Partial<UserRecord> {
      return { hasImage: false, ...super.defaults() }
    }

    protected override urlRoot() {
      return address
    }
  }

const listClassOf = (Account: typeof User<UserRecord>) =>
  class extends Collection<User> {
    protected make(values: Partial<UserRecord>) {
      return new Account(values)
    }

    override url() {
      return new Account().url()
    }
  }

export class SuperAdmin extends accountAt('superAdmins') {}
export class EnquiryAdmin extends accountAt(ApiUrls.API_V1_ENQUIRYADMINS) {}
export class Manager extends accountAt('managers') {}
export class Admin extends accountAt('admins') {}
export class ClientCoordinator extends accountAt('clientcoordinators') {}

export class SuperAdminCollection extends listClassOf(SuperAdmin) {}
export class EnquiryAdminCollection extends listClassOf(EnquiryAdmin) {}
export class ManagerCollection extends listClassOf(Manager) {}
export class AdminCollection extends listClassOf(Admin) {}
export class ClientCoordinatorCollection extends listClassOf(ClientCoordinator) {}
