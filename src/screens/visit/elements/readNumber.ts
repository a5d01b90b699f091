import type { ServiceElementRecord } from '../../../model/service/ServiceRecord'

type NumberElement = Pick<ServiceElementRecord, 'decimalAmount' | 'minValue' | 'maxValue'>

export const hasDecimals = ({ decimalAmount }: Pick<NumberElement, 'decimalAmount'>) =>
  Number.parseInt(String(decimalAmount), 10) > 0

/** The number that a typed text stands for, kept within the element's bounds; null when it is none. */
export function readNumber(text: string, element: NumberElement): number | null {
  const read = (value: unknown) =>
    hasDecimals(element) ? Number.parseFloat(String(value)) : Number.parseInt(String(value), 10)
  const number = read(text)
  const least = read(element.minValue)
  const most = read(element.maxValue)
  if (Number.isNaN(number)) return null
  // A bound that is no number is below and above nothing.
  if (number < least) return least
  return number > most ? most : number
}
