import { holdsWholeWords } from '../../common/search'

export interface Choice {
  value: number | string
  label: string
  /** The heading above it in the list. */
  heading?: string
}

/** Returns the choice that a typed text means: the one with exactly this label, or else the only one that is found. */
export function findMeant<C extends Choice>(
  choices: readonly C[],
  typed: string,
  isFound: (label: string) => boolean,
): C | undefined {
  const found = choices.filter(({ label }) => isFound(label))
  const exact = found.filter(({ label }) => holdsWholeWords(label)(typed))
  const [meant, another] = exact.length ? exact : found
  return another ? undefined : meant
}
