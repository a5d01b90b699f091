import { getShortTimeString } from '../../common/dates'
import type { MedicineSlot } from '../../model/medicine/MedicineRecord'
import type { SlotLabels } from '../../model/medicine/slotLabels'
import type { ServiceElementRecord } from '../../model/service/ServiceRecord'
import type { ServiceValue } from '../../model/service/ServiceValue'
import type { ServiceValueMedicine } from '../../model/service/ServiceValueMedicine'

export type ServiceResult =
  /** Numbers and chosen items stand in one line: "120/80". */
  | { kind: 'inline' | 'text' | 'signature'; text: string }
  | { kind: 'image'; id: number }
  | { kind: 'medicines'; lines: string[] }

interface Recorded {
  element: Pick<ServiceElementRecord, 'uiType' | 'decimalAmount'>
  value: ServiceValue
}

/** What one value shows, and whether it makes its service done; undefined: it says nothing about that. */
function readValue(
  { element, value }: Recorded,
  labels: SlotLabels,
): { result?: ServiceResult; isDone?: boolean } {
  const text = String(value.getValue() ?? '')
  switch (element.uiType) {
    case 'CHECKBOX':
      return value.getBoolValue() ? {} : { isDone: false }
    case 'NUMBER': {
      const number = element.decimalAmount === 0 ? value.getIntValue() : value.getFloatValue()
      return number ? { result: { kind: 'inline', text: String(number) } } : { isDone: false }
    }
    case 'LIST':
      return text ? { result: { kind: 'inline', text } } : { isDone: false }
    case 'TEXTFIELD':
      return text ? { result: { kind: 'text', text }, isDone: true } : {}
    case 'IMAGE':
      return Number(text) ? { result: { kind: 'image', id: Number(text) }, isDone: true } : {}
    case 'SIGNATURE':
      return text ? { result: { kind: 'signature', text }, isDone: true } : {}
    case 'MEDICINELIST':
      return {
        result: {
          kind: 'medicines',
          lines: value.getGivenMedicines().map((medicine) => medicineLine(medicine, labels)),
        },
        isDone: true,
      }
    default:
      return {}
  }
}

/** "6am - 9am: Paracetamol (500 mg) 08:05 ✔" */
function medicineLine(medicine: ServiceValueMedicine, labels: SlotLabels) {
  const { type, name, strength, timestamp } = medicine.attributes
  const mark = medicine.getMark()
  return [
    type && `${labels[type.toLowerCase() as MedicineSlot]}:`,
    name,
    strength && `(${strength})`,
    timestamp && getShortTimeString(new Date(timestamp)),
    mark && (mark === 'given' ? '\u2714' : '\u2716'),
  ]
    .filter(Boolean)
    .join(' ')
}

/**
 * What was recorded for one service on a visit, in the order of its elements, and whether the service was done. The client can
 * have own names for the times of day.
 */
export function getServiceResults(recorded: Recorded[], labels: SlotLabels) {
  const results: ServiceResult[] = []
  let isDone = recorded.length > 0
  for (const { result, isDone: says } of recorded.map((one) => readValue(one, labels))) {
    isDone = says ?? isDone
    if (!result) continue
    const isFollowing = results.some(({ kind }) => kind !== 'image' && kind !== 'signature')
    results.push(result.kind === 'inline' && isFollowing ? { ...result, text: `/${result.text}` } : result)
  }
  return { results, isDone }
}
