import { type AuditCategory, auditCategories, auditUsages } from '../../src/model/audit/AuditRecord'
import type { ReadRecord } from '../../src/model/report/PeopleReport'
import type { Backend } from '../backend'
import { asOneOf } from '../fields'
import { admin, staff } from '../roles'
import type { Store } from '../store'
import { dayFrom, idFrom, instantFrom, recordFrom } from '../wire'
import { startOfDay } from '../zone'

interface Read {
  id: number
  operation: 'READ'
  usage: (typeof auditUsages)[number]
  category: AuditCategory
  /** By the reader's clock. */
  timestamp: number
  receivedAt: number
  /** With the client's teams at that moment. */
  client: { clientId: number; teamName: string }
  user: { userId: number; username: string }
}

export const accessLog = (store: Store) =>
  store.table<Read>('access_log', {
    clientId: (read) => read.client.clientId,
    receivedAt: (read) => read.receivedAt,
  })

/** The log of everybody who has looked at a client's data. Entries are only ever added. */
export function audit({ route, store, people, clients, teamMembers, organisation, now }: Backend) {
  const log = accessLog(store)

  /** Writes names as the app does. */
  function nameOf(person: { firstnames: string; lastname: string } | null | undefined) {
    const names = [person?.lastname, person?.firstnames]
    if (organisation.isOn('renderFirstnamesBeforeLastname')) names.reverse()
    return names.join(' ').trim()
  }

  route('POST', 'api/v1/audit/client', staff, ({ body, person }) => {
    const sent = recordFrom<Read>(body)
    const { id: clientId } = clients.known(idFrom(sent.client?.clientId))
    log.insert({
      operation: asOneOf<Read['operation']>('READ')(sent.operation),
      usage: asOneOf(...auditUsages)(sent.usage),
      category: asOneOf(...auditCategories)(sent.category),
      timestamp: instantFrom(sent.timestamp) ?? now(),
      receivedAt: now(),
      client: { clientId, teamName: teamMembers.teamNamesOf('client', clientId) },
      user: { userId: person.id, username: people.accounts.get(person.id)!.username },
    })
  })

  route('GET', 'api/v1/audit/client', admin, ({ query }): ReadRecord[] => {
    const clientId = idFrom(query.clientId)
    const { zone } = organisation
    const [first, after] = [dayFrom(query.start, zone), dayFrom(query.end, zone)]
    return log
      .where(
        'receivedAt >= ? and receivedAt < ? and (? is null or clientId = ?)',
        first === null ? 0 : startOfDay(first, zone),
        after === null ? Number.MAX_SAFE_INTEGER : startOfDay(after, zone),
        clientId,
        clientId,
      )
      .toReversed()
      .map((read) => ({
        ...read,
        client: { ...read.client, name: nameOf(clients.table.get(read.client.clientId)) },
        user: { ...read.user, name: nameOf(people.accounts.get(read.user.userId)?.person) },
      }))
  })
}
