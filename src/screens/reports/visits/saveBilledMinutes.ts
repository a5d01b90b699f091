import { ApiUrls } from '../../../common/ApiUrls'
import { request } from '../../../common/http'
import { isPropertyEnabled } from '../../../common/properties'
import { EPropertyKnowsContract } from '../../../common/propertyNames'
import { sameId } from '../../../common/sameId'
import type { ShareRecord } from '../../../model/report/VisitReport'
import type { VisitRecord } from '../../../model/visit/VisitRecord'

/** The activity of an additional carer; null for the main carer, whose report is the visit's own. */
function activityOf(visit: VisitRecord, nurseId: number | null) {
  if (sameId(visit.nurse_id, nurseId)) return null
  const activity = visit.additionalNurseActivities.find((one) => sameId(one.nurseId, nurseId))
  // A colleague has taken the carer off the visit meanwhile.
  if (!activity) throw new Error('The carer is no longer on the visit')
  return activity
}

/**
 * Sets the billed minutes of a carer's share of a visit; null has them calculated again. Sends only the minutes, so
 * that changes by colleagues and phones stay, unless the back end might empty missing fields. If a colleague has set
 * other minutes than the `known` ones, returns those and saves nothing.
 */
export async function saveBilledMinutes(
  { visitId, nurseId }: Pick<ShareRecord, 'visitId' | 'nurseId'>,
  minutes: number | null,
  known?: (number | null)[],
) {
  const address = `${ApiUrls.API_V2_VISITS}/${visitId}`
  const { data: visit } = await request<VisitRecord>(address)
  const activity = activityOf(visit, nurseId)
  const theirs = (activity ? activity.billedTime : visit.billableTime) ?? null
  if (known && !known.includes(theirs) && theirs !== minutes) return { theirs }
  const isPartEnough = isPropertyEnabled(EPropertyKnowsContract)
  const activities = isPartEnough
    ? [{ id: activity?.id, billedTime: minutes }]
    : visit.additionalNurseActivities.map((one) => (one === activity ? { ...one, billedTime: minutes } : one))
  const change = activity ? { additionalNurseActivities: activities } : { billableTime: minutes }
  const saved = await request<VisitRecord>(`${address}?updateRecurrence=ONLY_THIS`, {
    method: 'PUT',
    json: isPartEnough ? change : { ...visit, ...change },
  })
  // Another back end may answer without the visit.
  if (isPartEnough) activityOf(saved.data, nurseId)
  return null
}
