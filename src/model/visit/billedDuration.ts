import { TIME_MINUTE } from '../../common/constants'
import { isPropertyEnabled } from '../../common/properties'
import { EPropertyVisitsUseActualTimeAsBilled } from '../../common/propertyNames'
import { vl } from '../../common/vl'
import type { VisitPlan } from './VisitPlan'

/** Billed minutes of one carer: as stored, else worked out from the reported or planned time. */
export function getBilledDurationForCarer(visit: VisitPlan, carerId?: number | string | null): number {
  const activity = visit.getActivityOf(carerId)
  const stored = activity ? activity.get('billedTime') : visit.get('billableTime')
  if (stored != null) return stored
  if (visit.isCancelled() || activity?.isCancelled()) return 0

  const step = vl.productCollection?.get(visit.getVisitTypeId())?.getVisitTypeRoundingMethod() ?? 1
  const actual = roundedMinutes(visit.getActualStartTime(carerId), visit.getActualEndTime(carerId), step)
  if (actual !== null && isPropertyEnabled(EPropertyVisitsUseActualTimeAsBilled)) return actual
  return roundedMinutes(visit.getPlannedStartTime(), visit.getPlannedEndTime(), step) ?? 0
}

/** Up to whole minutes first, then up to a multiple of the step. */
function roundedMinutes(start: number | null, end: number | null, step: number) {
  if (!start || !end) return null
  return Math.ceil(Math.ceil((end - start) / TIME_MINUTE) / step) * step
}
