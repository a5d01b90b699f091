import { observer } from 'mobx-react-lite'
import { getNumberText } from '../../common/getNumberText'
import { TypedField, type TypedFieldProps } from '../TypedField'
import { readNumber } from './readNumber'

interface NumberFieldProps extends Omit<TypedFieldProps, 'text' | 'onType'> {
  value: number | null | undefined
  /** Called with null when the user empties the field. */
  onChange: (number: number | null) => void
  unit?: string
  decimals?: number
  /** Shows all decimals, as prices do. */
  isFixed?: boolean
  min?: number
  max?: number
}

/** A field for a number. It accepts whole numbers only, unless `decimals` is set. */
export const NumberField = observer(function NumberField({
  value,
  onChange,
  unit = '',
  decimals = 0,
  isFixed,
  min = -Infinity,
  max = Infinity,
  ...field
}: NumberFieldProps) {
  const written = getNumberText(value, decimals, isFixed)

  function read(typed: string) {
    const answer = readNumber(typed.replace(unit, ''), { decimals, min, max })
    if (typeof answer === 'string') return answer
    onChange(answer.number)
    return null
  }

  return (
    <TypedField
      inputMode={decimals ? 'decimal' : 'numeric'}
      {...field}
      text={written && unit ? `${written} ${unit}` : written}
      onType={read}
    />
  )
})
