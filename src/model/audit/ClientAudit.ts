import { ApiUrls } from '../../common/ApiUrls'
import { Model } from '../Model'
import type { ClientAuditRecord } from './AuditRecord'

/** A read of a client's record, for the organisation's access log. */
export class ClientAudit extends Model<ClientAuditRecord> {
  protected override defaults(): Partial<ClientAuditRecord> {
    return { client: null, usage: null, category: null }
  }

  /** Entries are only ever added, so all go to one address. */
  override url() {
    return ApiUrls.API_V1_REPORT_AUDIT_CLIENT
  }

  getClient() {
    return this.get('client')
  }

  getUser() {
    return this.get('user')
  }
}
