import type { VisitCountRecord } from '../../src/model/combined/WorkDataRecord'
import type { Store } from '../store'
import { isAllocated } from './visitTables'

/** Which carers know which clients, judged by the visits that they have made. */

/** How many visits each carer has made to each client since `start`, or to one client only. */
export function countsSince(store: Store, start: number, clientId: number | null = null) {
  const rows = store.all(
    `select client, doneBy, count(*) as visits from visits indexed by visits_done
     where startsAt >= ? and doneBy is not null and deletedAt is null and (? is null or client = ?)
     group by client, doneBy`,
    [start, clientId, clientId],
  )
  const counts = new Map<string, VisitCountRecord>()
  for (const { client, doneBy, visits } of rows) {
    for (const nurseId of String(doneBy).split(',').filter(Boolean).map(Number)) {
      const name = `${nurseId}/${client}`
      const { visitCount = 0 } = counts.get(name) ?? {}
      counts.set(name, { nurseId, clientId: Number(client), visitCount: visitCount + Number(visits) })
    }
  }
  return [...counts.values()]
}

/** When a client was visited and by which carers, latest first. */
export const doneFor = (store: Store, clientId: number, start: number, end: number) =>
  store
    .all(
      `select startsAt, doneBy from visits
       where client = ? and startsAt >= ? and startsAt < ? and doneBy is not null and +deletedAt is null
       order by startsAt desc`,
      [clientId, start, end],
    )
    .map(({ startsAt, doneBy }) => ({
      start: Number(startsAt),
      carers: String(doneBy).split(',').filter(Boolean).map(Number),
    }))

/** The client, carer and slot of each visit that has a carer. */
export const allocatedSlots = (store: Store, start: number, end: number) =>
  store
    .all(
      `select client, carer, slotStart from visits indexed by visits_allocated
       where startsAt >= ? and startsAt < ? and ${isAllocated}`,
      [start, end],
    )
    .map((row) => ({
      clientId: Number(row.client),
      carerId: Number(row.carer),
      slotStart: Number(row.slotStart),
    }))
