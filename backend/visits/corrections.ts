import type { Body, Writer } from './documentation'
import type { Visit } from './Visit'

/**
 * What the office puts right of a carer's documentation. The phone keeps what was recorded on it, and sends it again with
 * its next word: what stood there before must not come back with that.
 */

interface Correction {
  was: unknown
  is: unknown
  /** The one before: nobody knows which of them a copy has seen. */
  earlier?: Correction
}
export type Corrections = Record<string, Correction>

const fields = ['actualStartTime', 'actualEndTime', 'notes', 'actualHourNotes'] as const
const partFields = ['startTime', 'endTime'] as const
const nameOfPart = (field: string, { id }: { id: number | null }) => `${field} ${id}`
const nameOfValue = (elementId: unknown) => `value ${String(elementId)}`

const isSame = (one: unknown, other: unknown) => String(one ?? '') === String(other ?? '')

/** The visit's corrections with those that a save of the office makes. */
export function corrections(before: Visit, next: Visit, elementType: Writer['elementType']) {
  const made: Corrections = {}
  const compare = (name: string, was: unknown, is: unknown) => {
    if (!isSame(was, is)) made[name] = { was, is, earlier: before.corrected?.[name] }
  }
  for (const name of fields) compare(name, before[name], next[name])
  for (const part of before.additionalNurseActivities) {
    const changed = next.additionalNurseActivities.find(({ id }) => id === part.id)
    if (changed) for (const name of partFields) compare(nameOfPart(name, part), part[name], changed[name])
  }
  for (const { serviceElementId, value } of before.serviceValues) {
    const changed = next.serviceValues.find((one) => one.serviceElementId === serviceElementId)
    const type = elementType(serviceElementId!)
    const isPlain = type !== 'IMAGE' && type !== 'STATUS' && type !== 'MEDICINELIST'
    if (changed && isPlain) compare(nameOfValue(serviceElementId), value, changed.value)
  }
  return Object.keys(made).length ? { ...before.corrected, ...made } : before.corrected
}

/** A carer's copy of the visit with the corrections in place of what they have put right. */
export function withCorrections(
  { corrected = {} }: Visit,
  sent: Body,
  elementType: Writer['elementType'],
): Body {
  const next = withCorrected(corrected, sent, fields)
  for (const name of ['notes', 'actualHourNotes']) next[name] = withCorrectedText(next[name], corrected[name])
  if (Array.isArray(sent.serviceValues))
    next.serviceValues = sent.serviceValues.map((entry: Body | null) => {
      if (!entry) return entry
      const name = nameOfValue(entry.serviceElementId)
      const { value } = withCorrected(corrected, entry, ['value'], () => name)
      const isProse = elementType(Number(entry.serviceElementId)) === 'TEXTFIELD'
      return { ...entry, value: isProse ? withCorrectedText(value, corrected[name]) : value }
    })
  return next
}

/** The carer has written on without knowing of it: what the office has added, changed or taken out stays so. */
function withCorrectedText(sent: unknown, correction: Correction | undefined): unknown {
  const text = correction ? withCorrectedText(sent, correction.earlier) : sent
  if (typeof text !== 'string' || !correction) return text
  const [was, is] = [String(correction.was ?? ''), String(correction.is ?? '')]
  if (was && text.includes(was) && !is.includes(was)) return text.replace(was, () => is).trim()
  if (text.includes(is)) return text
  const added = was && is.startsWith(was) ? is.slice(was.length) : ''
  // Not the end of a word.
  if (/^[^\p{L}\p{N}]/u.test(added)) return text.includes(added.trim()) ? text : text + added
  return was && text.includes(was) ? text.replace(was, () => is) : `${text}\n${is}`
}

/** The same for a helping carer's report. */
export const withCorrectedPart = ({ corrected = {} }: Visit, sent: Body): Body =>
  withCorrected(corrected, sent, partFields, (name) => nameOfPart(name, sent as { id: number }))

const isCorrected = (sent: unknown, correction: Correction | undefined): boolean =>
  !!correction && (isSame(sent, correction.was) || isCorrected(sent, correction.earlier))

function withCorrected(
  corrected: Corrections,
  sent: Body,
  names: readonly string[],
  nameOf = (name: string) => name,
): Body {
  const changes = names.flatMap((name) => {
    const correction = corrected[nameOf(name)]
    return name in sent && isCorrected(sent[name], correction) ? [[name, correction!.is]] : []
  })
  return { ...sent, ...Object.fromEntries(changes) }
}
