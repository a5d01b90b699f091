import { getNumberText } from '../../common/getNumberText'
import { t } from '../../common/texts'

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
    ? t('validation.enter a number from', { min: getNumberText(min) })
    : t('validation.enter a number between', { min: getNumberText(min), max: getNumberText(max) })
}
