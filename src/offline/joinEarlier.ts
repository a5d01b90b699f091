import { joinTexts } from '../common/joinTexts'
import { sameId } from '../common/sameId'
import { doseOf, marksIn, marksText } from '../model/service/medicineMark'
import type { ServiceValueMedicineRecord, ServiceValueRecord } from '../model/service/ServiceRecord'
import { joinFormer } from '../model/visit/changedFields'
import type { VisitRecord } from '../model/visit/VisitRecord'

/** Joins a visit's copy on the device with what was recorded while that copy could not be read. */
export function joinEarlier(
  earlier: Partial<VisitRecord>,
  later: Partial<VisitRecord>,
): Partial<VisitRecord> {
  const known = Object.entries(later).filter(([, value]) => value != null)
  // The later state came from the back end, which may not know yet that the visit has begun.
  const isBehind = later.status === 'NOT_STARTED'
  return {
    ...earlier,
    ...Object.fromEntries(isBehind ? known.filter(([name]) => name !== 'status') : known),
    // Takes the counted time together with its `resumedAt`, which may be missing.
    ...(later.duration && { resumedAt: later.resumedAt }),
    notes: joinTexts(earlier.notes, later.notes),
    before: earlier.before && joinFormer(earlier.before, later.before),
    serviceValues: joinValues(earlier.serviceValues ?? [], later.serviceValues ?? [], earlier.nurse_id),
  }
}

interface Timed {
  timestamp?: number | string | null
}

const isNewer = ({ timestamp: one }: Timed, { timestamp: other }: Timed) =>
  new Date(one ?? 0).getTime() >= new Date(other ?? 0).getTime()

/** Only photos can have several values for one element. The back end has given each of them an id. */
const isSameValue = (one: ServiceValueRecord, other: ServiceValueRecord) =>
  sameId(one.serviceElementId, other.serviceElementId) &&
  (one.id == null || other.id == null || sameId(one.id, other.id))

/** The newer value of each element. Two lists of medicines are merged, because a dose that was given stays given. */
function joinValues(earlier: ServiceValueRecord[], later: ServiceValueRecord[], carerId?: number | null) {
  const values = [...earlier]
  for (const value of later) {
    const place = values.findIndex((known) => isSameValue(known, value))
    if (place < 0) {
      values.push(value)
      continue
    }
    const known = values[place]!
    const newer = isNewer(value, known) ? value : known
    const [first, second] = [marksIn(known.value), marksIn(value.value)]
    values[place] =
      first && second ? { ...newer, value: joinMedicines([...first, ...second], carerId) } : newer
  }
  return values
}

/** A mark without a carer hasn't reached the back end yet, so it is this carer's own. */
function joinMedicines(list: ServiceValueMedicineRecord[], carerId?: number | null) {
  const marks = new Map<string, ServiceValueMedicineRecord>()
  for (const mark of list) {
    const name = `${doseOf(mark)}/${mark.nurseId ?? carerId}`
    const known = marks.get(name)
    if (!known || isNewer(mark, known)) marks.set(name, mark)
  }
  return marksText([...marks.values()])
}
