import { ELanguageFI } from './constants'
import { language } from './texts'

/**
 * Writes a number for the user: "77,3" in Finnish. If `decimals` is given, the number is rounded; trailing zeros are
 * left out unless `withAll` is set, as for prices.
 */
export function getNumberText(
  number: number | string | null | undefined,
  decimals?: number,
  withAll = false,
) {
  if (number == null) return ''
  const rounded = decimals === undefined ? number : Number(number).toFixed(decimals)
  const text = decimals === undefined || withAll ? rounded : Number(rounded)
  return String(text).replace('.', language() === ELanguageFI ? ',' : '.')
}
