import { marksIn } from '../../src/model/service/medicineMark'
import type { ServiceValueMedicineRecord, ServiceValueRecord } from '../../src/model/service/ServiceRecord'

type Mark = ServiceValueMedicineRecord

const doseOf = ({ medicineId, type }: Mark) => `${medicineId}/${type ?? ''}`

interface Copy {
  /** Whose it is. */
  owner: number
  /** An earlier state than the one that this carer has sent already. */
  isOld: boolean
}

/**
 * The marks of a visit with those of a carer's copy. Doses that two carers have given are two, whichever copy comes last:
 * each mark stays with the one who made it, and only that one's copy takes it back. Marks from before their givers were
 * written down are those of `earlier`.
 */
export function joinMarks(
  stored: ServiceValueRecord['value'],
  sent: ServiceValueRecord['value'],
  { owner, isOld }: Copy,
  earlier = owner,
) {
  const known = (marksIn(stored) ?? []).map((mark) => ({ ...mark, nurseId: mark.nurseId ?? earlier }))
  const giverOf = (mark: Mark) =>
    known.find(
      (one) =>
        doseOf(one) === doseOf(mark) &&
        (mark.nurseId == null ? one.timestamp === mark.timestamp : one.nurseId === mark.nurseId),
    )?.nurseId ?? owner
  const marks = new Map<string, Mark>()
  for (const mark of known)
    if (isOld || mark.nurseId !== owner) marks.set(`${doseOf(mark)}/${mark.nurseId}`, mark)
  for (const mark of marksIn(sent) ?? []) {
    const nurseId = giverOf(mark)
    // Those of others may have been changed or taken back since this copy was made.
    if (nurseId !== owner || (mark.nurseId ?? owner) !== owner) continue
    const name = `${doseOf(mark)}/${nurseId}`
    if (!isOld || (mark.timestamp ?? '') > (marks.get(name)?.timestamp ?? ''))
      marks.set(name, { ...mark, nurseId })
  }
  const time = ({ timestamp }: Mark) => Date.parse(timestamp ?? '') || 0
  const inOrder = [...marks].toSorted(
    ([name, mark], [otherName, other]) => time(mark) - time(other) || name.localeCompare(otherName),
  )
  return JSON.stringify(inOrder.map(([, mark]) => mark))
}
