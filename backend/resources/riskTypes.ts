import type { RiskTypeRecord } from '../../src/model/client/RiskAssessment'
import type { Backend } from '../backend'
import { illegal, unknown } from '../refusal'
import { admin, staff } from '../roles'
import type { Store } from '../store'
import { idFrom, recordFrom, text } from '../wire'

interface StoredRiskType {
  id: number
  name: string
  /** Assessments still show a deleted risk. */
  deletedAt?: number
}

export const riskTypeTable = (store: Store) => store.table<StoredRiskType>('riskTypes')

export const riskTypeOnWire = ({ id, name, deletedAt }: StoredRiskType): RiskTypeRecord => ({
  _id: String(id),
  name,
  ...(deletedAt && { deletedAt: new Date(deletedAt).toISOString() }),
})

/** The risks that clients are assessed for; part of the manager API. */
export function riskTypes({ route, store, now }: Backend) {
  const table = riskTypeTable(store)
  const path = 'manager-api/risk-types'

  const known = (id: string | undefined) => {
    const type = table.get(idFrom(id))
    if (!type || type.deletedAt) throw unknown(2000, 'There is no such risk')
    return type
  }
  const nameFrom = (body: unknown) => {
    const name = text(recordFrom<StoredRiskType>(body).name, 100).trim()
    if (!name) throw illegal('A risk needs its name')
    return name
  }

  route('GET', path, staff, () =>
    table
      .all()
      .filter(({ deletedAt }) => !deletedAt)
      .map(riskTypeOnWire),
  )
  route('POST', path, admin, ({ body }) => riskTypeOnWire(table.insert({ name: nameFrom(body) })))
  route('PATCH', `${path}/:id`, admin, ({ params, body }) =>
    riskTypeOnWire(table.update({ ...known(params.id), name: nameFrom(body) })),
  )
  route('DELETE', `${path}/:id`, admin, ({ params }) => {
    table.update({ ...known(params.id), deletedAt: now() })
  })
}
