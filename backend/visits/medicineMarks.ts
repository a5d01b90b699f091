import { isDeepStrictEqual } from 'node:util'
import { doseOf, marksIn, marksText } from '../../src/model/service/medicineMark'
import type { ServiceValueMedicineRecord, ServiceValueRecord } from '../../src/model/service/ServiceRecord'

type Mark = ServiceValueMedicineRecord
type Value = ServiceValueRecord['value'] | undefined

/**
 * Applies a carer's changes to the medicine marks of a visit, dose by dose. If two carers mark the same dose, both marks
 * stay, and only the carer who made a mark can change or remove it. Without `former`, no mark is removed and the later
 * one counts. Older marks that don't name their carer belong to `earlier`.
 */
export function joinMarks(stored: Value, sent: Value, former: Value, carerId: number, earlier = carerId) {
  const ownOf = (value: Value) =>
    new Map(
      (marksIn(value) ?? [])
        .filter(({ nurseId }) => nurseId == null || nurseId === carerId)
        .map((mark) => [doseOf(mark), { ...mark, nurseId: carerId }]),
    )
  const known = (marksIn(stored) ?? []).map((mark) => ({ ...mark, nurseId: mark.nurseId ?? earlier }))
  const [here, was, now] = [ownOf(JSON.stringify(known)), ownOf(former), ownOf(sent)]
  const isChanged = (dose: string) =>
    former === undefined
      ? now.has(dose) && !(time(here.get(dose)) >= time(now.get(dose)))
      : !isDeepStrictEqual(was.get(dose), now.get(dose))
  const marks = [
    ...known.filter((mark) => mark.nurseId !== carerId || !isChanged(doseOf(mark))),
    ...[...now.values()].filter((mark) => isChanged(doseOf(mark))),
  ]
  return marksText(marks.toSorted((one, other) => time(one) - time(other)))
}

/** A missing mark counts as older than any other. */
const time = (mark: Mark | undefined) => (mark ? Date.parse(mark.timestamp ?? '') || 0 : -Infinity)
