import type { Visit } from '../../../model/visit/Visit'
import { readVisit, sendVisit } from './saveVisit'

/**
 * Takes a carer off a visit, or all carers for null. Does nothing if a colleague has given the visit to somebody else meanwhile.
 */
export async function takeCarerOff(visit: Pick<Visit, 'id'>, carerId: number | null) {
  const stored = await readVisit(visit)
  if (carerId === null ? !stored.isAllocated() : !stored.allocatedToUser(carerId)) return
  if (carerId === null || stored.actualNumberOfCarers() === 1) {
    await stored.releaseNurse({ wait: true })
    return
  }
  const since = stored.toJSON()
  stored.removeCarer(carerId)
  await sendVisit(stored, { onlyThis: true, since })
}
