import { sameId } from '../../../common/sameId'
import { t } from '../../../common/texts'
import type { ServiceElementUiType, ServiceValueRecord } from '../../../model/service/ServiceRecord'
import { ServiceValue } from '../../../model/service/ServiceValue'
import { carerName } from '../frame'

/** Each carer of a visit has a row. The rows of the others name the carer who marked a dose. */
function medicinesOf(record: ServiceValueRecord, carerId: number | null) {
  return new ServiceValue(record)
    .getGivenMedicines()
    .filter((medicine) => medicine.getMark() !== null)
    .map((medicine) => {
      const { name, strength, nurseId } = medicine.attributes
      const text = [name, strength].filter(Boolean).join(' ')
      const mark = t(medicine.getMark() === 'given' ? 'reports.given' : 'reports.not given', {
        medicine: text,
      })
      return nurseId == null || sameId(nurseId, carerId) ? mark : `${mark} (${carerName(nurseId)})`
    })
    .join(', ')
}

type Reader = (text: string, record: ServiceValueRecord, carerId: number | null) => string | number

const asWritten: Reader = (text) => text
/** A table can't show a picture, only that there is one. */
const isThere: Reader = () => t('general.yes')

const readers: Record<ServiceElementUiType, Reader> = {
  CHECKBOX: (text) => (Number.parseInt(text, 10) > 0 ? t('general.yes') : ''),
  NUMBER(text) {
    const number = Number.parseFloat(text)
    return Number.isNaN(number) ? '' : number
  },
  MEDICINELIST: (_text, record, carerId) => medicinesOf(record, carerId),
  IMAGE: isThere,
  SIGNATURE: isThere,
  TEXTFIELD: asWritten,
  LIST: asWritten,
  EMAIL: asWritten,
  STATUS: asWritten,
}

/** A recorded value in a carer's row of a table. Numbers stay numbers, so that they can be sorted and added up. */
export function recordedText(
  record: ServiceValueRecord,
  type: ServiceElementUiType,
  carerId: number | null,
): string | number {
  const text = String(record.value ?? '').trim()
  // The back end may know kinds that this version doesn't.
  const read = Object.hasOwn(readers, type) ? readers[type] : asWritten
  return text && read(text, record, carerId)
}
