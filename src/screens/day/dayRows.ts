import type { Visit } from '../../model/visit/Visit'
import { WorkShift } from '../../offline/WorkShift'

/** A visit stands where it begins, a work shift after the last visit that begins before its end. */
const placeOf = (entry: Visit | WorkShift) =>
  entry instanceof WorkShift ? (entry.get('plannedEndTime') ?? 0) + 1 : (entry.getPlannedStartTime() ?? 0)

/** The rows of a day in their order. */
export const orderRows = (visits: readonly Visit[], workShifts: readonly WorkShift[]) =>
  [...visits, ...workShifts].toSorted((one, other) => placeOf(one) - placeOf(other))
