import { getShortTimeString } from '../../common/dates'
import { getNumberText } from '../../common/getNumberText'
import type { MedicineSlot } from '../../model/medicine/MedicineRecord'
import type { SlotLabels } from '../../model/medicine/slotLabels'
import type { ServiceElementRecord, ServiceElementUiType } from '../../model/service/ServiceRecord'
import type { ServiceValue } from '../../model/service/ServiceValue'
import type { ServiceValueMedicine } from '../../model/service/ServiceValueMedicine'

export type ServiceResult =
  /** Numbers and chosen items share a line, as in "120/80". */
  | { kind: 'inline' | 'text' | 'signature'; text: string }
  | { kind: 'image'; id: number }
  | { kind: 'medicines'; lines: string[] }

interface Recorded {
  element: Pick<ServiceElementRecord, 'uiType' | 'decimalAmount'>
  value: ServiceValue
}

/** `isDone` says whether the value makes its service count as done; undefined leaves that open. */
interface Reading {
  result?: ServiceResult
  isDone?: boolean
}

/** The words for a client's medicines. */
interface MedicineWords {
  labels: SlotLabels
  /** Names the carer who marked a dose, if it wasn't the visit's carer. */
  nameOfOther?: (carerId: number) => string | undefined
}

type Reader = (value: ServiceValue, element: Recorded['element'], words: MedicineWords) => Reading

/** How a value of each kind is shown. */
const readers: Record<ServiceElementUiType, Reader> = {
  CHECKBOX: (value) => (value.getBoolValue() ? {} : { isDone: false }),
  NUMBER(value, { decimalAmount }) {
    const number = decimalAmount === 0 ? value.getIntValue() : value.getFloatValue()
    return number ? { result: { kind: 'inline', text: getNumberText(number) } } : { isDone: false }
  },
  LIST(value) {
    const text = value.getText()
    return text ? { result: { kind: 'inline', text } } : { isDone: false }
  },
  TEXTFIELD(value) {
    const text = value.getText()
    return text ? { result: { kind: 'text', text }, isDone: true } : {}
  },
  IMAGE(value) {
    const id = Number(value.getText())
    return id ? { result: { kind: 'image', id }, isDone: true } : {}
  },
  SIGNATURE(value) {
    const text = value.getSignature()
    return text ? { result: { kind: 'signature', text }, isDone: true } : {}
  },
  MEDICINELIST(value, _element, words) {
    const lines = value.getGivenMedicines().map((medicine) => medicineLine(medicine, words))
    return { result: { kind: 'medicines', lines }, isDone: true }
  },
  EMAIL: () => ({}),
  STATUS: () => ({}),
}

/** "6am - 9am: Paracetamol (500 mg) 08:05 ✔" */
function medicineLine(medicine: ServiceValueMedicine, { labels, nameOfOther }: MedicineWords) {
  const { type, name, strength, timestamp, nurseId } = medicine.attributes
  const mark = medicine.getMark()
  return [
    type && `${labels[type.toLowerCase() as MedicineSlot]}:`,
    name,
    strength && `(${strength})`,
    timestamp && getShortTimeString(new Date(timestamp)),
    mark && (mark === 'given' ? '\u2714' : '\u2716'),
    nurseId != null && nameOfOther?.(nurseId),
  ]
    .filter(Boolean)
    .join(' ')
}

/**
 * What a visit recorded for one service, in the order of its elements, and whether the service was done. `words` holds
 * the client's own names for the times of day.
 */
export function getServiceResults(recorded: Recorded[], words: MedicineWords) {
  const results: ServiceResult[] = []
  let isDone = recorded.length > 0
  for (const { element, value } of recorded) {
    // The back end may know kinds that this version doesn't.
    if (!Object.hasOwn(readers, element.uiType)) continue
    const { result, isDone: says } = readers[element.uiType](value, element, words)
    isDone = says ?? isDone
    if (!result) continue
    const isFollowing = results.some(({ kind }) => kind !== 'image' && kind !== 'signature')
    results.push(result.kind === 'inline' && isFollowing ? { ...result, text: `/${result.text}` } : result)
  }
  return { results, isDone }
}
