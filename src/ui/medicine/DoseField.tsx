import { observer } from 'mobx-react-lite'
import { t } from '../../common/texts'
import { TypedField, type TypedFieldProps } from '../TypedField'
import { getCountText } from './dosesOf'
import { readDose } from './readDose'

interface DoseFieldProps extends Omit<TypedFieldProps, 'text' | 'onType'> {
  value: number | null
  onChange: (dose: number | null) => void
}

/** A field for the number of pieces in a dose. */
export const DoseField = observer(function DoseField({ value, onChange, ...field }: DoseFieldProps) {
  function read(typed: string) {
    const dose = readDose(typed)
    if (dose === undefined) return t('clients.medicines.enter a dose')
    onChange(dose)
    return null
  }
  return <TypedField inputMode="decimal" {...field} text={getCountText(value)} onType={read} />
})
