import { compareStructural } from 'mobx'
import { sameId } from '../../common/sameId'
import type { ServiceValueRecord } from '../service/ServiceRecord'
import { presenceFields, type FormerFields, type VisitDocumentation, type VisitRecord } from './VisitRecord'

/** The other documented fields. A field that is missing here would never leave the phone. */
const otherFields = Object.keys({
  notes: true,
  actualHourNotes: true,
  features: true,
  cancellation: true,
} satisfies Record<
  Exclude<keyof VisitDocumentation, (typeof presenceFields)[number]>,
  true
>) as (keyof VisitDocumentation)[]
export const documentedFields = [...presenceFields, ...otherFields]

/** What a save changes. The back end recognises a repeated save by its mark. */
export interface SavedChange {
  mark: string
  /** When the carer made the change. It may arrive hours later. */
  at?: number
  before: FormerFields
}

/** The former values of the fields that have changed. */
export function formerFields(before: Partial<VisitRecord>, now: Partial<VisitRecord>): FormerFields {
  const names = documentedFields.filter((name) => !compareStructural(before[name] ?? null, now[name] ?? null))
  const serviceValues = formerValues(before.serviceValues ?? [], now.serviceValues ?? [])
  return {
    ...(Object.fromEntries(names.map((name) => [name, before[name] ?? null])) as FormerFields),
    ...(serviceValues.length && { serviceValues }),
  }
}

/** The values before two successive changes. If both changed a field, the earlier one has its original value. */
export function joinFormer(earlier: FormerFields, later: FormerFields = {}): FormerFields {
  const known = earlier.serviceValues ?? []
  const values = (later.serviceValues ?? []).filter(
    ({ serviceElementId }) => !known.some((one) => sameId(one.serviceElementId, serviceElementId)),
  )
  return { ...later, ...earlier, ...(values.length && { serviceValues: [...known, ...values] }) }
}

function formerValues(before: ServiceValueRecord[], now: ServiceValueRecord[]) {
  // Unchanged, as with every letter typed in the notes.
  if (before === now) return []
  const elements = new Set([...before, ...now].map(({ serviceElementId }) => Number(serviceElementId)))
  const valuesOf = (values: ServiceValueRecord[], element: number) =>
    values.filter(({ serviceElementId, value }) => Number(serviceElementId) === element && value != null)
  return [...elements].flatMap((element) => {
    const [old, present] = [valuesOf(before, element), valuesOf(now, element)]
    const recorded = (values: ServiceValueRecord[]) =>
      values.map(({ value, timestamp }) => [value, timestamp])
    if (compareStructural(recorded(old), recorded(present))) return []
    return [old[0] ?? { id: null, visitId: null, serviceElementId: element, value: null, timestamp: null }]
  })
}
