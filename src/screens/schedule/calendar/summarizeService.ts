import type { ServiceElementUiType } from '../../../model/service/ServiceRecord'
import type { Service } from '../../../model/service/Service'
import type { ServiceValue } from '../../../model/service/ServiceValue'
import type { ServiceValueMedicine } from '../../../model/service/ServiceValueMedicine'
import type { Visit } from '../../../model/visit/Visit'

type Entry =
  | { kind: 'text'; text: string }
  | { kind: 'signature'; picture: string }
  | { kind: 'medicines'; given: string[]; notGiven: string[] }

/** What the summary of a visit says about one service. */
export interface ServiceSummary {
  entries: Entry[]
  numbers: number[]
  choices: string[]
  hasPicture: boolean
  isComplete: boolean
}

const longestText = 200

const nameOf = (medicine: ServiceValueMedicine) =>
  `${medicine.get('name')} (${medicine.get('strength') ?? ''})`

function readMedicines(value: ServiceValue): Entry {
  const medicines = value.getGivenMedicines().models
  return {
    kind: 'medicines',
    given: medicines.filter((one) => one.getMark() === 'given').map(nameOf),
    notGiven: medicines.filter((one) => one.getMark() === 'notGiven').map(nameOf),
  }
}

/**
 * Adds a value to the summary, and returns whether it counts as filled in. With null instead, a value counts as filled in and
 * isn't shown.
 */
type Reader = (value: ServiceValue, summary: ServiceSummary, decimals: number) => boolean

const readers: Record<ServiceElementUiType, Reader | null> = {
  CHECKBOX: (value) => value.getBoolValue(),
  NUMBER(value, { numbers }, decimals) {
    const number = decimals === 0 ? value.getIntValue() : value.getFloatValue()
    if (number) numbers.push(number)
    return !!number
  },
  IMAGE(value, summary) {
    // Both words mean a picture that never arrived.
    const isThere = !['', 'ERROR', 'FAILED'].includes(value.getText().trim())
    summary.hasPicture ||= isThere
    return isThere
  },
  LIST(value, { choices }) {
    const text = value.getText()
    if (text) choices.push(text)
    return !!text
  },
  SIGNATURE(value, { entries }) {
    const picture = value.getSignature()
    if (picture) entries.push({ kind: 'signature', picture })
    return !!value.getText()
  },
  TEXTFIELD(value, { entries }) {
    const text = value.getText()
    const shown = text.length > longestText ? `${text.slice(0, longestText - 1)}...` : text
    if (text) entries.push({ kind: 'text', text: shown })
    return !!text
  },
  MEDICINELIST(value, { entries }) {
    entries.push(readMedicines(value))
    return false
  },
  EMAIL: null,
  STATUS: null,
}

export function summarizeService(service: Service | undefined, visit: Visit): ServiceSummary {
  const summary: ServiceSummary = {
    entries: [],
    numbers: [],
    choices: [],
    hasPicture: false,
    isComplete: false,
  }
  const read: boolean[] = []
  for (const element of service?.elements ?? []) {
    const reader = readers[element.get('uiType')]
    for (const value of visit.getServiceValuesForElementId(element.id!))
      read.push(reader?.(value, summary, element.get('decimalAmount')) ?? true)
  }
  summary.isComplete = read.length > 0 && read.every(Boolean)
  return summary
}
