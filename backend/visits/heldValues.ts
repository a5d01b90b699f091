import { createHash } from 'node:crypto'
import type { ServiceValueRecord } from '../../src/model/service/ServiceRecord'
import { idFrom, instantFrom } from '../wire'
import type { Body, Writer } from './documentation'
import type { joinedText, TextPart } from './joinedText'
import type { Visit } from './Visit'

/** What a phone holds of a visit's values: it sends them all, each time. */

export const digestOf = (sent: object) => createHash('sha1').update(JSON.stringify(sent)).digest('base64')

const markOf = ({ value = null, timestamp = null }: Body) =>
  digestOf({ value, timestamp: instantFrom(timestamp) }).slice(0, 8)

const valueOf = ({ serviceValues }: Visit, elementId: number) =>
  serviceValues.find(({ serviceElementId }) => serviceElementId === elementId)

/** Another carer whose value stands in the record, when this one's copy never had it. */
function otherWriter(visit: Visit, elementId: number, owner: number) {
  const known = valueOf(visit, elementId)
  const isOf = (by: number) => visit.held?.[by]?.[elementId] === markOf(known!)
  return known && !isOf(owner)
    ? Object.keys(visit.held ?? {})
        .map(Number)
        .find(isOf)
    : undefined
}

/**
 * The values of a copy without those that its carer has sent before: somebody else may have measured anew since. Nor is a box
 * that nobody has ticked or unticked any news. Of two that were measured apart the later one counts; `outdone` are the others.
 */
export function newValues(visit: Visit, sent: unknown, owner: number, { elementType }: Writer) {
  const before = visit.held?.[owner] ?? {}
  const own = { ...before }
  const outdone: { nurse_id: number; serviceValues: Body[] }[] = []
  const isNews = (entry: Body | null) => {
    const id = idFrom(entry?.serviceElementId)
    const type = id === null ? undefined : elementType(id)
    if (id === null || type === 'IMAGE' || type === 'MEDICINELIST') return true
    own[id] = markOf(entry!)
    const known = valueOf(visit, id)
    if (!known) return true
    const isUntouched = type === 'CHECKBOX' && (entry!.value ?? '') === ''
    if (own[id] === before[id] || isUntouched) return false
    const other = type === 'TEXTFIELD' ? undefined : otherWriter(visit, id, owner)
    if (other === undefined || own[id] === markOf(known)) return true
    const isLater = (instantFrom(entry!.timestamp) ?? 0) > (known.timestamp ?? 0)
    outdone.push(
      isLater ? { nurse_id: other, serviceValues: [known] } : { nurse_id: owner, serviceValues: [entry!] },
    )
    return isLater
  }
  const values = Array.isArray(sent) ? (sent as Body[]).filter(isNews) : sent
  return { values, outdone, held: { ...visit.held, [owner]: own } }
}

/** The visit's values where two carers have written in one field: neither text takes the place of the other. */
export function withJoinedProse(
  visit: Visit,
  { serviceValues }: Visit,
  sent: unknown,
  owner: number,
  { elementType }: Writer,
  join: (before: TextPart[], text: unknown) => ReturnType<typeof joinedText>,
): Pick<Visit, 'serviceValues' | 'valueParts'> {
  const valueParts = { ...visit.valueParts }
  const texts = new Map<number, ServiceValueRecord['value']>()
  for (const { serviceElementId, value } of Array.isArray(sent) ? (sent as Body[]) : []) {
    const id = idFrom(serviceElementId)
    const known = id === null ? undefined : valueOf(visit, id)
    if (id === null || !known?.value || elementType(id) !== 'TEXTFIELD') continue
    const other = otherWriter(visit, id, owner)
    const before = valueParts[id] ?? (other === undefined ? null : [{ by: other, text: String(known.value) }])
    if (!before) continue
    const { parts, text } = join(before, value)
    valueParts[id] = parts
    texts.set(id, text)
  }
  if (!texts.size) return { serviceValues }
  const withText = (one: ServiceValueRecord) =>
    texts.has(one.serviceElementId!) ? { ...one, value: texts.get(one.serviceElementId!)! } : one
  return { serviceValues: serviceValues.map(withText), valueParts }
}
