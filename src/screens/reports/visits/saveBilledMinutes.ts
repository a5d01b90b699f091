import { ApiUrls } from '../../../common/ApiUrls'
import { request } from '../../../common/http'
import { sameId } from '../../../common/sameId'
import type { ShareRecord } from '../../../model/report/VisitReport'
import type { VisitRecord } from '../../../model/visit/VisitRecord'

/** Nothing for the main carer, whose report is the visit's own. */
function activityOf(visit: VisitRecord, nurseId: number | null) {
  if (sameId(visit.nurse_id, nurseId)) return null
  const activity = visit.additionalNurseActivities.find((one) => sameId(one.nurseId, nurseId))
  // Somebody else has taken the carer off meanwhile.
  if (!activity) throw new Error('The carer is no longer on the visit')
  return activity
}

/**
 * Sets what a carer's share of a visit is billed with; null has it worked out again. Only the minutes go out: what colleagues
 * and phones change of the visit meanwhile stays.
 */
export async function saveBilledMinutes(
  { visitId, nurseId }: Pick<ShareRecord, 'visitId' | 'nurseId'>,
  minutes: number | null,
) {
  const address = `${ApiUrls.API_V2_VISITS}/${visitId}`
  const activity = activityOf((await request<VisitRecord>(address)).data, nurseId)
  const json = activity
    ? { additionalNurseActivities: [{ id: activity.id, billedTime: minutes }] }
    : { billableTime: minutes }
  const saved = await request<VisitRecord>(`${address}?updateRecurrence=ONLY_THIS`, { method: 'PUT', json })
  activityOf(saved.data, nurseId)
}
