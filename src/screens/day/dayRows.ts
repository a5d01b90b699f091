import type { Visit } from '../../model/visit/Visit'
import { WorkShift } from '../../offline/WorkShift'

/** Visits are in the order of their start. A work shift comes after the last visit that begins before the shift's end. */
const placeOf = (entry: Visit | WorkShift) =>
  entry instanceof WorkShift ? (entry.get('plannedEndTime') ?? 0) + 1 : (entry.getPlannedStartTime() ?? 0)

export const orderRows = (visits: readonly Visit[], workShifts: readonly WorkShift[]) =>
  [...visits, ...workShifts].toSorted((one, other) => placeOf(one) - placeOf(other))
