import { getShortTimeString } from '../../common/dates'
import { checkForNullCoords } from '../../common/places'
import { sameId } from '../../common/sameId'
import { vl } from '../../common/vl'
import type { Nurse } from '../../model/user/Nurse'
import { EVisitStatusNotStarted, EVisitStatusOk, isStartedStatus } from '../../model/visit/constants'
import type { Visit } from '../../model/visit/Visit'
import type { VisitStatus } from '../../model/visit/VisitRecord'
import { translateVisitStatus } from '../../model/visit/visitTexts'
import type { Place } from '../../ui/map'

interface ScheduleRow {
  status: VisitStatus
  /** The status in words. */
  label: string
  times: string
  /** Undefined if the client isn't in the list. */
  client: string | undefined
}

export interface CarerMarker {
  carer: Nurse
  place: Place
  state: 'complete' | 'busy' | 'idle'
  rows: ScheduleRow[]
}

const activityOf = (visit: Visit, carer: Nurse) =>
  visit.getAdditionalNurseActivities().find((activity) => sameId(activity.get('nurseId'), carer.id))

/** The carer's visits, each with this carer's own status, in the given order. */
function getParts(carer: Nurse, visits: readonly Visit[]) {
  return visits.flatMap((visit) => {
    const isMain = sameId(visit.getCarerId(), carer.id)
    const activity = activityOf(visit, carer)
    return [
      ...(isMain ? [{ visit, isMain, status: visit.get('status') }] : []),
      ...(activity ? [{ visit, isMain: false, status: activity.get('status') }] : []),
    ]
  })
}

/**
 * Puts a carer's marker at the latest visit that has started, or at the office before the first one. Null if the carer
 * has no visit to a known client, or the visit has no place. `visits` are in order of time.
 */
export function getCarerMarker(carer: Nurse, visits: readonly Visit[]): CarerMarker | null {
  const parts = getParts(carer, visits)
  const clientOf = (visit: Visit) => vl.clientCollection?.get(visit.getClientId())
  const known = parts.filter(({ visit }) => clientOf(visit))
  if (!known.length) return null

  const latest = known.findLast(({ status }) => status !== EVisitStatusNotStarted)?.visit
  const { lat, lng } = latest?.getLocation() ?? {}
  if (latest && !(lat && lng)) return null
  const { latitude, longitude } = latest ? { latitude: lat!, longitude: lng! } : checkForNullCoords()

  const own = parts.filter(({ isMain }) => isMain)
  const isComplete = (own.length ? own : parts).every(({ status }) => status === EVisitStatusOk)
  const isBusy = parts.some(({ status }) => isStartedStatus(status))
  return {
    carer,
    place: { latitude, longitude },
    state: isComplete ? 'complete' : isBusy ? 'busy' : 'idle',
    rows: parts.map(({ visit, status }) => ({
      status,
      label: translateVisitStatus(status, visit.getPlannedStartTime(), carer.id),
      times: [visit.getPlannedStartTime(), visit.getPlannedEndTime()]
        .map((time) => getShortTimeString(time, ''))
        .join('-'),
      client: clientOf(visit)?.getFullName(),
    })),
  }
}
