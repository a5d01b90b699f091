import { Model } from '../Model'

interface CustomDataRecord {
  id: number | null
  key: string
  c1: string | null
  c2: string | null
  c3: string | null
  t1: string | null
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
