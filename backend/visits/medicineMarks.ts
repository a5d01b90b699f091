import { isDeepStrictEqual } from 'node:util'
import { doseOf, marksIn, marksText } from '../../src/model/service/medicineMark'
import type { ServiceValueMedicineRecord, ServiceValueRecord } from '../../src/model/service/ServiceRecord'

type Mark = ServiceValueMedicineRecord
type Value = ServiceValueRecord['value'] | undefined

/**
 * The marks of a visit with what a carer's copy changes of them, dose by dose. Doses that two carers have given are two: each
 * mark stays with the one who made it, and only that one changes it or takes it back. Without the marks from `before` none is
 * taken back, and the later one counts. Marks from before their givers were written down are those of `earlier`.
 */
export function joinMarks(stored: Value, sent: Value, before: Value, owner: number, earlier = owner) {
  const ownOf = (value: Value) =>
    new Map(
      (marksIn(value) ?? [])
        .filter(({ nurseId }) => nurseId == null || nurseId === owner)
        .map((mark) => [doseOf(mark), { ...mark, nurseId: owner }]),
    )
  const known = (marksIn(stored) ?? []).map((mark) => ({ ...mark, nurseId: mark.nurseId ?? earlier }))
  const [here, was, now] = [ownOf(JSON.stringify(known)), ownOf(before), ownOf(sent)]
  const isChanged = (dose: string) =>
    before === undefined
      ? now.has(dose) && !(time(here.get(dose)) >= time(now.get(dose)))
      : !isDeepStrictEqual(was.get(dose), now.get(dose))
  const marks = [
    ...known.filter((mark) => mark.nurseId !== owner || !isChanged(doseOf(mark))),
    ...[...now.values()].filter((mark) => isChanged(doseOf(mark))),
  ]
  return marksText(marks.toSorted((one, other) => time(one) - time(other)))
}

/** A mark that isn't there is older than any. */
const time = (mark: Mark | undefined) => (mark ? Date.parse(mark.timestamp ?? '') || 0 : -Infinity)
