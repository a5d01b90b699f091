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

/** What was recorded, as a table can hold it; a number stays one, so that it can be sorted and added up. */
export function recordedText(record: ServiceValueRecord, type: ServiceElementUiType): string | number {
  const text = String(record.value ?? '').trim()
  if (!text) return ''
  switch (type) {
    case 'CHECKBOX':
      return Number.parseInt(text, 10) > 0 ? t('general.yes') : ''
    case 'NUMBER': {
      const number = Number.parseFloat(text)
      return Number.isNaN(number) ? '' : number
    }
    case 'MEDICINELIST':
      return medicinesOf(record)
    // Pictures don't go into a table.
    case 'IMAGE':
    case 'SIGNATURE':
      return t('general.yes')
    default:
      return text
  }
}
