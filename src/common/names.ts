import { isPropertyEnabled } from './properties'
import { EPropertyRenderFirstnamesBeforeLastname } from './propertyNames'
import { t } from './texts'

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

/** A person as returned by the people search. */
export interface FoundPerson {
  firstnames: string
  lastname: string
  phonenumbers?: { phoneMobile?: string | null } | null
  /** "client" for clients, any other text for staff. */
  _type?: string
}

/** How the people search shows a person, both in its results and once chosen. */
export function getPersonLabel(person: FoundPerson, showMobile = false) {
  const notes = [
    showMobile && (person.phonenumbers?.phoneMobile || t('messages.no sms number')),
    person._type && t(person._type === 'client' ? 'clients.client' : 'nurses.nurse'),
  ]
  return [
    getFullName(person.firstnames, person.lastname),
    ...notes.filter(Boolean).map((note) => `(${note})`),
  ].join(' ')
}
