import { ApiUrls } from '../../common/ApiUrls'
import { request } from '../../common/http'
import { Collection } from '../Collection'
import { Model, type ChangeOptions, type Operation, type SyncOptions } from '../Model'

export interface OstovoimaRecord {
  /** The voucher's number, as text because it may begin with a 0. */
  id: string | null
  /** The service that the voucher is for. */
  service: string | null
  ostovoimaSisaltos: unknown[]
}

/** A client's service voucher, with the field names of the external voucher system. */
export class Ostovoima extends Model<OstovoimaRecord> {
  protected override defaults(): OstovoimaRecord {
    return { id: null, service: null, ostovoimaSisaltos: [] }
  }

  override url() {
    return `${ApiUrls.API_V1_OSTOVOIMA}${encodeURIComponent(this.get('id')!)}`
  }

  /** The voucher may belong to another client by now. */
  protected override address(operation: Operation, options: SyncOptions) {
    const { clientId } = (this.collection as OstovoimaSisaltoCollection).options
    return `${super.address(operation, options)}?clientId=${clientId}`
  }
}

export interface VoucherAnswer {
  ostovoimas?: Partial<OstovoimaRecord>[]
}

/** The vouchers of one client, sorted by number. */
export class OstovoimaSisaltoCollection extends Collection<Ostovoima> {
  declare options: ChangeOptions & { clientId: number }

  constructor({ clientId }: { clientId: number }) {
    super([], { clientId })
  }

  protected make(values: Partial<OstovoimaRecord>) {
    return new Ostovoima(values)
  }

  override url() {
    return `${ApiUrls.API_V1_OSTOVOIMASISALTO}${this.options.clientId}`
  }

  override comparator(voucher: Ostovoima) {
    return voucher.get('id')
  }

  override parse(answer: Partial<OstovoimaRecord>[] | { ostovoimas: Partial<OstovoimaRecord>[] }) {
    return 'ostovoimas' in answer ? answer.ostovoimas : answer
  }

  /** Attaches the vouchers with that number to the client. Returns false if the voucher system has none. */
  async attach(number: string) {
    const address = `${this.url()}?ostovoimatunniste=${encodeURIComponent(number)}`
    const { data } = await request<VoucherAnswer>(address, { method: 'POST' })
    if (!data.ostovoimas?.length) return false
    this.add(data.ostovoimas)
    return true
  }
}
