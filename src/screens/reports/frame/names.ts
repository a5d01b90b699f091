import { t } from '../../../common/texts'
import { vl } from '../../../common/vl'
import { useShared } from '../../../ui/useShared'
import type { Subject } from '../requests'
import { textColumn } from './columns'

type Id = number | null | undefined

/** Id 0 stands for a person in a team that the user can't see. */
const nameOr = (id: Id, find: (id: number) => string | null | undefined) =>
  id == null ? '' : id === 0 ? t('reports.another team') : (find(id) ?? `${id}`)

export const clientName = (id: Id) => nameOr(id, (known) => vl.clientCollection?.findDistinctName(known))
export const carerName = (id: Id) => nameOr(id, (known) => vl.nurseCollection?.findDistinctName(known))
/** Finds the name of anybody with an account: carers, the office, contacts. Loads their list if needed. */
export function useUserName() {
  useShared('userCollection')
  return (id: Id) => nameOr(id, (known) => vl.userCollection?.get(known)?.getFullName())
}
export const productName = (id: Id) =>
  nameOr(id, (known) => vl.productCollection?.get(known)?.getLocalizedName())
export const contactName = (id: Id) =>
  nameOr(id, (known) => vl.settings().getInvoiceContactWithId(known)?.getLocalizedName())

/** Names the client or the carer of each row. */
export const personColumn = <Row>(by: Subject, idOf: (row: Row) => Id) =>
  by === 'client'
    ? textColumn<Row>(by, t('clients.client'), (row) => clientName(idOf(row)))
    : textColumn<Row>(by, t('nurses.nurse'), (row) => carerName(idOf(row)))
