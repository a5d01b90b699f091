import { t } from '../../../common/texts'
import type { ServiceElementUiType, ServiceValueRecord } from '../../../model/service/ServiceRecord'
import { ServiceValue } from '../../../model/service/ServiceValue'

function medicinesOf(record: ServiceValueRecord) {
  return new ServiceValue(record)
    .getGivenMedicines()
    .filter((medicine) => medicine.getMark() !== null)
    .map((medicine) => {
      const { name, strength } = medicine.attributes
      const text = [name, strength].filter(Boolean).join(' ')
      return t(medicine.getMark() === 'given' ? 'reports.given' : 'reports.not given', { medicine: text })
    })
    .join(', ')
}

type Reader = (text: string, record: ServiceValueRecord) => string | number

const asWritten: Reader = (text) => text
/** Pictures don't go into a table. */
const isThere: Reader = () => t('general.yes')

const readers: Record<ServiceElementUiType, Reader> = {
  CHECKBOX: (text) => (Number.parseInt(text, 10) > 0 ? t('general.yes') : ''),
  NUMBER(text) {
    const number = Number.parseFloat(text)
    return Number.isNaN(number) ? '' : number
  },
  MEDICINELIST: (_text, record) => medicinesOf(record),
  IMAGE: isThere,
  SIGNATURE: isThere,
  TEXTFIELD: asWritten,
  LIST: asWritten,
  EMAIL: asWritten,
  STATUS: asWritten,
}

/** What was recorded, as a table can hold it; a number stays one, so that it can be sorted and added up. */
export function recordedText(record: ServiceValueRecord, type: ServiceElementUiType): string | number {
  const text = String(record.value ?? '').trim()
  // The back end may know kinds that this version doesn't.
  const read = Object.hasOwn(readers, type) ? readers[type] : asWritten
  return text && read(text, record)
}
