import { ApiUrls } from '../../common/ApiUrls'
import { request } from '../../common/http'
import { Collection } from '../Collection'
import { Model, type Operation, type SyncOptions } from '../Model'

export interface OstovoimaRecord {
  /** The voucher's number: a text, since it may begin with a 0. */
  id: string | null
  /** What it is good for. */
  service: string | null
  ostovoimaSisaltos: unknown[]
}

/** A service voucher of a client, in the words of the outside voucher system. */
export class Ostovoima extends Model<OstovoimaRecord> {
  protected override defaults(): OstovoimaRecord {
    return { id: null, service: null, ostovoimaSisaltos: [] }
  }

  override url() {
    return `${ApiUrls.API_V1_OSTOVOIMA}${encodeURIComponent(this.get('id')!)}`
  }

  /** It may be another client's by now. */
  protected override address(operation: Operation, options: SyncOptions) {
    const { clientId } = this.collection as OstovoimaSisaltoCollection
    return `${super.address(operation, options)}?clientId=${clientId}`
  }
}

export interface VoucherAnswer {
  ostovoimas?: Partial<OstovoimaRecord>[]
}

/** The vouchers of one client, by their numbers. */
export class OstovoimaSisaltoCollection extends Collection<Ostovoima> {
  declare clientId: number

  constructor({ clientId }: { clientId: number }) {
    super([], { clientId })
  }

  protected override setUp({ clientId }: { clientId?: number }) {
    this.clientId = clientId!
  }

  protected make(values: Partial<OstovoimaRecord>) {
    return new Ostovoima(values)
  }

  override url() {
    return `${ApiUrls.API_V1_OSTOVOIMASISALTO}${this.clientId}`
  }

  override comparator(voucher: Ostovoima) {
    return voucher.get('id')
  }

  override parse(answer: unknown) {
    return ((answer as VoucherAnswer | null)?.ostovoimas ?? answer) as Partial<OstovoimaRecord>[]
  }

  /** Attaches the vouchers of a number; false when the voucher system knows none. */
  async attach(number: string) {
    const address = `${this.url()}?ostovoimatunniste=${encodeURIComponent(number)}`
    const { data } = await request<VoucherAnswer>(address, { method: 'POST' })
    if (!data.ostovoimas?.length) return false
    this.add(data.ostovoimas)
    return true
  }
}
