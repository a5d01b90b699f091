import { ELanguageFI } from './constants'
import { language } from './texts'

/**
 * A number as people read it: "77,3" in Finnish. With a number of decimals it is rounded, and has no more of them than it
 * needs, or all, as prices do.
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
