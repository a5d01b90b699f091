import type { VisitPingRecord, VisitPollAnswer } from '../../src/model/visit/VisitRecord'
import type { Backend } from '../backend'
import { planning, staff } from '../roles'
import { rangeOf } from '../wire'
import type { StoredVisit } from '../visits/Visit'

/** Phones don't store failed photos: if these counted, a phone would reload the visit after every poll. */
function entryOf({ id, revisionTimestamp: timestamp, serviceValues }: StoredVisit): VisitPingRecord {
  const times = serviceValues.flatMap((value) => (value.value === 'FAILED' ? [] : (value.timestamp ?? [])))
  return { id, timestamp, ...(times.length && { newestServiceValueTimestamp: Math.max(...times) }) }
}

/** What has changed in a range. The phone deletes visits that are missing here, so ranges must list the same ones. */
export function visitPolls({ route, visits, people }: Backend) {
  route('GET', 'api/v2/ping/nurse/:carerId/:start/:end', staff, ({ params }): VisitPollAnswer => ({
    pingData: visits.dayOf(people.known(params.carerId), ...rangeOf(params)).map(entryOf),
  }))
  route('GET', 'api/v2/ping/manager/:start/:end', planning, ({ params }): Required<VisitPollAnswer> => ({
    pingData: visits.storedBetween(...rangeOf(params)).map(entryOf),
    seriesChanged: visits.seriesChangedBefore(rangeOf(params)[1]),
  }))
}
