import { Model } from '../Model'
import type { CustomValue } from '../user/UserRecord'

interface CustomDataRecord extends CustomValue {
  id: number | null
}

/** What an organisation notes of a client under a key of its own: of the client that the option `clientId` names. */
export class ClientCustomData extends Model<CustomDataRecord> {
  protected override defaults(): CustomDataRecord {
    return { id: null, key: '', c1: null, c2: null, c3: null, t1: null }
  }

  override url() {
    return `clients/clientCustomData/${Number(this.options.clientId)}/${encodeURIComponent(this.get('key'))}`
  }
}
