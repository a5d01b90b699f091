import { isPropertyEnabled } from './properties'
import { EPropertyRenderFirstnamesBeforeLastname } from './propertyNames'

type Name = string | null | undefined

/** A person's names in the order that the organisation has chosen. */
export function getNamesInOrder(firstnames: Name, lastname: Name) {
  const names = [lastname ?? '', firstnames ?? '']
  return isPropertyEnabled(EPropertyRenderFirstnamesBeforeLastname) ? names.reverse() : names
}

export const getFullName = (firstnames: Name, lastname: Name) =>
  getNamesInOrder(firstnames, lastname).join(' ').trim()

/** The names that occur more than once in a list. */
export function getSharedNames(names: Iterable<string>) {
  const [known, shared] = [new Set<string>(), new Set<string>()]
  for (const name of names) (known.has(name) ? shared : known).add(name)
  return shared
}

/** The initials; undefined unless both names are known. */
export function getFirstAndLastNameFirstLetters({
  firstnames,
  lastname,
}: {
  firstnames?: Name
  lastname?: Name
}) {
  return firstnames && lastname ? firstnames[0]! + lastname[0]! : undefined
}
