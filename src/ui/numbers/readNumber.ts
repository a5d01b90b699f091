import { ELanguageFI } from '../../common/constants'
import { language, t } from '../../common/texts'

interface Limits {
  /** 0: whole numbers alone. */
  decimals: number
  min: number
  max: number
}

/** The number that was typed, with a comma or a point (nothing typed: null), or why it can't be taken. */
export function readNumber(
  typed: string,
  { decimals, min, max }: Limits,
): { number: number | null } | string {
  const text = typed.replace(/\s/g, '').replace('−', '-').replace(',', '.')
  if (!text) return { number: null }
  const [, fraction = ''] = /^-?\d+(?:\.(\d+))?$/.exec(text) ?? ['', '?']
  if (!decimals && fraction) return t('validation.enter a whole number')
  if (fraction === '?') return t('validation.enter a number')
  // "1,234" is hardly one and a bit where cents are asked for.
  if (fraction.length > decimals) return t('validation.too many decimals', { count: decimals })
  const number = Number(text)
  if (number >= min && number <= max) return { number }
  return max === Infinity
    ? t('validation.enter a number from', { min })
    : t('validation.enter a number between', { min, max })
}

/** As it stands in a field: with all decimals, as prices are written, or no more than it needs. */
export function writeNumber(number: number | null | undefined, decimals = 0, withAll = false) {
  if (number == null) return ''
  const text = number.toFixed(decimals)
  return (withAll ? text : String(Number(text))).replace('.', language() === ELanguageFI ? ',' : '.')
}
