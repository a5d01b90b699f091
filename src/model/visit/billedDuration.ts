import { getBilledMinutes } from '../../common/billing'
import { isPropertyEnabled } from '../../common/properties'
import { EPropertyVisitsUseActualTimeAsBilled } from '../../common/propertyNames'
import { vl } from '../../common/vl'
import type { VisitPlan } from './VisitPlan'

/** Billed minutes of one carer: as stored, else worked out from the reported or planned time. */
export function getBilledDurationForCarer(visit: VisitPlan, carerId?: number | string | null): number {
  const activity = visit.getActivityOf(carerId)
  return getBilledMinutes(
    {
      status: visit.getStatus(carerId),
      plannedStartTime: visit.getPlannedStartTime(),
      plannedEndTime: visit.getPlannedEndTime(),
      actualStartTime: visit.getActualStartTime(carerId),
      actualEndTime: visit.getActualEndTime(carerId),
      billedByHand: (activity ? activity.get('billedTime') : visit.get('billableTime')) ?? null,
    },
    {
      roundingMethod: vl.productCollection?.get(visit.getVisitTypeId())?.getVisitTypeRoundingMethod(),
      usesReportedTime: isPropertyEnabled(EPropertyVisitsUseActualTimeAsBilled) ?? false,
    },
  )
}
