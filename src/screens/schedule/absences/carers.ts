import { sameId } from '../../../common/sameId'
import type { VisitRecord } from '../../../model/visit/VisitRecord'

type Carers = Pick<VisitRecord, 'nurse_id' | 'additionalUsers'>

/** Gives one carer's place on a visit to another. A carer who is already on the visit isn't added twice. */
export function replaceCarer(visit: Carers, absent: number, other: number): Carers {
  const main = visit.nurse_id
  const additional = visit.additionalUsers ?? []
  const without = (id: number) => additional.filter((one) => !sameId(one, id))
  if (sameId(main, absent)) return { nurse_id: other, additionalUsers: without(other) }
  const isThere = sameId(main, other) || additional.some((id) => sameId(id, other))
  return {
    nurse_id: main,
    additionalUsers: isThere ? without(absent) : additional.map((id) => (sameId(id, absent) ? other : id)),
  }
}
