import { compareStructural } from 'mobx'
import { sameId } from '../../common/sameId'
import type { ServiceValueRecord } from '../service/ServiceRecord'
import { presenceFields, type FormerFields, type VisitDocumentation, type VisitRecord } from './VisitRecord'

/** Besides when and where the carer was there. What is missing here would never leave the phone. */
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

/** What a save changes. The back end knows the save again by its mark. */
export interface SavedChange {
  mark: string
  /** When the carer made it: it may arrive hours later. */
  at?: number
  before: FormerFields
}

/** What has stood in the fields that are others now. */
export function formerFields(before: Partial<VisitRecord>, now: Partial<VisitRecord>): FormerFields {
  const names = documentedFields.filter((name) => !compareStructural(before[name] ?? null, now[name] ?? null))
  const serviceValues = formerValues(before.serviceValues ?? [], now.serviceValues ?? [])
  return {
    ...(Object.fromEntries(names.map((name) => [name, before[name] ?? null])) as FormerFields),
    ...(serviceValues.length && { serviceValues }),
  }
}

/** What stood there before two changes: of a field that both have changed the earlier one knows it. */
export function joinFormer(earlier: FormerFields, later: FormerFields = {}): FormerFields {
  const known = earlier.serviceValues ?? []
  const values = (later.serviceValues ?? []).filter(
    ({ serviceElementId }) => !known.some((one) => sameId(one.serviceElementId, serviceElementId)),
  )
  return { ...later, ...earlier, ...(values.length && { serviceValues: [...known, ...values] }) }
}

function formerValues(before: ServiceValueRecord[], now: ServiceValueRecord[]) {
  // As with each letter of the notes.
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
