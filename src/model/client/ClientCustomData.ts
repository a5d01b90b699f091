import { Model } from '../Model'
import type { CustomValue } from '../user/UserRecord'

interface CustomDataRecord extends CustomValue {
  id: number | null
}

/** The value of one of the organisation's custom fields, for the client in the option `clientId`. */
export class ClientCustomData extends Model<CustomDataRecord> {
  protected override defaults(): CustomDataRecord {
    return { id: null, key: '', c1: null, c2: null, c3: null, t1: null }
  }

  override url() {
    return `clients/clientCustomData/${Number(this.options.clientId)}/${encodeURIComponent(this.get('key'))}`
  }
}
