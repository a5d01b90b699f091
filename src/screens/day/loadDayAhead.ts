import { now } from '../../common/clock'
import { TIME_HOUR } from '../../common/constants'
import { getDayAfter } from '../../common/dates'
import { getClient } from '../../offline/ClientFactory'
import { getLastFetchTime, visitFetchTimes } from '../../offline/lastFetchTimes'
import { VisitFactory } from '../../offline/VisitFactory'
import { WorkshiftFactory } from '../../offline/WorkshiftFactory'

/**
 * Loads a day that the carer hasn't opened yet onto the phone, with its clients, since the morning may begin without network. The
 * returned function ends this.
 */
export function loadDayAhead(carerId: number, day: Date) {
  const fetchedAt = getLastFetchTime(visitFetchTimes, day.getTime())
  if (fetchedAt !== null && Math.abs(now() - fetchedAt) < TIME_HOUR) return () => undefined
  const range = [carerId, day, getDayAfter(day, 1)] as const
  const [visitFactory, workShiftFactory] = [new VisitFactory(), new WorkshiftFactory()]
  const visits = visitFactory.createNurseRangeCollection(...range)
  const workShifts = workShiftFactory.createWorkShiftNurseCollection(...range)
  visits.events.on('allFetched', () => {
    visitFactory.destroy()
    for (const visit of visits) {
      const client = visit.getClientId()
      // The day itself will say what is missing.
      if (client != null) getClient(client).catch(() => undefined)
    }
  })
  workShifts.events.on('allFetched', () => workShiftFactory.destroy())
  return () => {
    visitFactory.destroy()
    workShiftFactory.destroy()
  }
}
