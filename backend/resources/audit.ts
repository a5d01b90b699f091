import { type AuditCategory, auditCategories, auditUsages } from '../../src/model/audit/AuditRecord'
import type { Backend } from '../backend'
import { asOneOf } from '../fields'
import { admin, staff } from '../roles'
import type { Store } from '../store'
import { idFrom, instantFrom, recordFrom, text } from '../wire'

interface Read {
  id: number
  operation: 'READ'
  usage: (typeof auditUsages)[number]
  category: AuditCategory
  /** By the reader's clock. */
  timestamp: number
  receivedAt: number
  client: { clientId: number | null; name: string; teamName: string }
  user: { userId: number; name: string; username: string }
}

export const accessLog = (store: Store) =>
  store.table<Read>('access_log', {
    clientId: (read) => read.client.clientId,
    receivedAt: (read) => read.receivedAt,
  })

/** Who has looked at which client's data. Entries are only ever added. */
export function audit({ route, store, people, now }: Backend) {
  const log = accessLog(store)

  route('POST', 'api/v1/audit/client', staff, ({ body, person }) => {
    const sent = recordFrom<Read>(body)
    const reader = people.user(person.id)!
    log.insert({
      operation: asOneOf<Read['operation']>('READ')(sent.operation),
      usage: asOneOf(...auditUsages)(sent.usage),
      category: asOneOf(...auditCategories)(sent.category),
      timestamp: instantFrom(sent.timestamp) ?? now(),
      receivedAt: now(),
      client: {
        clientId: idFrom(sent.client?.clientId),
        name: text(sent.client?.name),
        teamName: text(sent.client?.teamName),
      },
      user: { userId: person.id, name: `${reader.firstnames} ${reader.lastname}`, username: reader.username },
    })
  })

  route('GET', 'api/v1/audit/client', admin, ({ query }) => {
    const clientId = idFrom(query.clientId)
    const [start, end] = [instantFrom(query.start) ?? 0, instantFrom(query.end) ?? Number.MAX_SAFE_INTEGER]
    return log
      .where(
        'receivedAt >= ? and receivedAt < ? and (? is null or clientId = ?)',
        start,
        end,
        clientId,
        clientId,
      )
      .toReversed()
  })
}
