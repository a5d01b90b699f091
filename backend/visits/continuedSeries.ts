import { dayOf } from '../zone'
import { Series } from './Series'
import { differences, type PlanChange, type StoredSeries, withChange } from './seriesPlan'
import type { Visits } from './Visits'

/** In older data files each "all following" change ended the series and continued it in a new one. */
type Continued = StoredSeries & { continuedBy?: number }

/** Joins each such chain into one series. */
export function joinContinuedSeries(visits: Visits) {
  const continued = visits.series.where("json->>'$.continuedBy' is not null") as Continued[]
  for (const { id } of continued) {
    let series: Continued | undefined = visits.series.get(id)
    while (series?.continuedBy) series = joinNext(visits, series)
  }
}

function joinNext(visits: Visits, { continuedBy, ...series }: Continued): Continued {
  const { zone } = visits
  const next: Continued | undefined = visits.series.get(continuedBy)
  // If somebody has set another end since then, the two stay separate series.
  const isCut =
    next &&
    series.seriesEndTime !== null &&
    dayOf(series.seriesEndTime, zone) === dayOf(next.slotStartTime, zone)
  if (!isCut) return visits.series.update(series)

  const { dayOf: dayInSeries } = new Series(series, zone)
  const taken = new Set(visits.where('series = ?', series.id).map(dayInSeries))
  for (const visit of visits.table.where('series = ?', next.id)) {
    const isSecond = !visit.deletedAt && taken.has(dayInSeries(visit))
    const recurrenceId = isSecond ? visits.newSeries(visit).id : series.id
    visits.table.update({ ...visit, recurrenceInfo: { ...visit.recurrenceInfo, recurrenceId } })
  }
  visits.series.delete(next.id)
  const joined: Continued = { ...withNext(series, next, zone), continuedBy: next.continuedBy }
  return visits.series.update(joined)
}

/** What differs in the second series becomes a change from its first day on. */
function withNext(series: StoredSeries, next: StoredSeries, zone: string): StoredSeries {
  const day = dayOf(next.slotStartTime, zone)
  const { seriesEndTime, frequency, seriesStartTime } = next
  const plan: PlanChange['plan'] = differences(
    new Series(series, zone).planOn(day),
    new Series(next, zone).planOn(day),
  )
  const hasOwnDays = 'frequency' in plan || 'seriesStartTime' in plan
  const gone = [...series.gone.filter((moment) => dayOf(moment, zone) < day), ...next.gone]
  const changed = withChange(series, day, { ...plan, ...(hasOwnDays && { frequency, seriesStartTime }) })
  return { ...changed, seriesEndTime, gone }
}
