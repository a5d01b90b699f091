import type { ServiceElementRecord } from '../../../model/service/ServiceRecord'

type NumberElement = Pick<ServiceElementRecord, 'decimalAmount' | 'minValue' | 'maxValue'>

export const hasDecimals = ({ decimalAmount }: Pick<NumberElement, 'decimalAmount'>) =>
  Number.parseInt(String(decimalAmount), 10) > 0

/** The number that was typed, kept within the element's bounds; null when it isn't a number. */
export function readNumber(text: string, element: NumberElement): number | null {
  const read = (value: unknown) =>
    hasDecimals(element) ? Number.parseFloat(String(value)) : Number.parseInt(String(value), 10)
  const number = read(text)
  const least = read(element.minValue)
  const most = read(element.maxValue)
  if (Number.isNaN(number)) return null
  // A bound that isn't a number has no effect.
  if (number < least) return least
  return number > most ? most : number
}
