import { language } from './texts'

/** Compares character codes, capitals first: the same result on every device. */
export const compareCodes = (one: string | number, other: string | number) =>
  one < other ? -1 : Number(one > other)

const collators = new Map<string, Intl.Collator>()

/** The order of all lists of names, by the rules of the user's language. "Ward 9" comes before "Ward 10". */
export function compareTexts(one: string, other: string) {
  const code = language()
  let collator = collators.get(code)
  if (!collator) collators.set(code, (collator = new Intl.Collator(code, { numeric: true })))
  return collator.compare(one, other)
}
