import type { OstovoimaRecord, VoucherAnswer } from '../../src/model/client/Ostovoima'
import type { Backend } from '../backend'
import { unknown } from '../refusal'
import { office } from '../roles'
import type { Store } from '../store'
import { idFrom } from '../wire'

interface Voucher {
  id: number
  /** May begin with a 0. */
  number: string
  service: string
  /** Null while only the voucher system knows it. */
  clientId: number | null
}

export const voucherTable = (store: Store) =>
  store.table<Voucher>('vouchers', {
    number: (voucher) => voucher.number,
    clientId: (voucher) => voucher.clientId,
  })

const onWire = ({ number, service }: Voucher): OstovoimaRecord => ({
  id: number,
  service,
  ostovoimaSisaltos: [],
})

/** Service vouchers. The table also stands in for the outside system that knows their numbers. */
export function vouchers({ route, store, clients }: Backend) {
  const table = voucherTable(store)
  const path = 'api/v1/psop/ostovoima'
  const find = (number: string | undefined) => table.where('number = ?', number?.trim())[0]

  route('GET', `${path}/forClient/:clientId`, office, ({ params }): Required<VoucherAnswer> => {
    const { id } = clients.known(idFrom(params.clientId))
    return { ostovoimas: table.where('clientId = ?', id).map(onWire) }
  })

  route('POST', `${path}/forClient/:clientId`, office, ({ params, query }): Required<VoucherAnswer> => {
    const { id: clientId } = clients.known(idFrom(params.clientId))
    const voucher = find(query.ostovoimatunniste)
    // A voucher that another client has can't be attached.
    if (!voucher || (voucher.clientId ?? clientId) !== clientId) return { ostovoimas: [] }
    return { ostovoimas: [onWire(table.update({ ...voucher, clientId }))] }
  })

  route('DELETE', `${path}/:id`, office, ({ params, query }) => {
    const voucher = find(params.id)
    const clientId = idFrom(query.clientId) ?? voucher?.clientId
    if (voucher?.clientId == null || voucher.clientId !== clientId)
      throw unknown(2000, 'There is no such voucher')
    table.update({ ...voucher, clientId: null })
  })
}
