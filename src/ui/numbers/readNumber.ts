import { getNumberText } from '../../common/getNumberText'
import { t } from '../../common/texts'

interface Limits {
  /** 0 allows only whole numbers. */
  decimals: number
  min: number
  max: number
}

/**
 * Reads a typed number, with a comma or a point. The number is null if nothing was typed. Returns a message if the text
 * can't be used.
 */
export function readNumber(
  typed: string,
  { decimals, min, max }: Limits,
): { number: number | null } | string {
  const text = typed.replace(/\s/g, '').replace('−', '-').replace(',', '.')
  if (!text) return { number: null }
  const [, fraction = ''] = /^-?\d+(?:\.(\d+))?$/.exec(text) ?? ['', '?']
  if (!decimals && fraction) return t('validation.enter a whole number')
  if (fraction === '?') return t('validation.enter a number')
  // Where cents are expected, "1,234" probably doesn't mean 1.234.
  if (fraction.length > decimals) return t('validation.too many decimals', { count: decimals })
  const number = Number(text)
  if (number >= min && number <= max) return { number }
  return max === Infinity
    ? t('validation.enter a number from', { min: getNumberText(min) })
    : t('validation.enter a number between', { min: getNumberText(min), max: getNumberText(max) })
}
