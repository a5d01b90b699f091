import { sameId } from '../../common/sameId'
import { holdsWords } from '../../common/search'
import type { Client } from '../../model/client/Client'
import { Nurse } from '../../model/user/Nurse'

interface Wanted {
  /** The name of a person must contain each word of this. */
  typed: string
  /** People who are never offered. */
  hiddenUserIds?: readonly (number | null)[]
  /** Clients whose service has ended before this moment are left out. */
  visitStartTime?: number | null
}

/** The people whom a carer can choose, in the order of the list. */
export function findPeople<Person extends Client | Nurse>(
  people: readonly Person[],
  { typed, hiddenUserIds = [], visitStartTime }: Wanted,
): Person[] {
  const isFound = holdsWords(typed)
  return people.filter((person) => {
    if (hiddenUserIds.some((id) => sameId(id, person.id))) return false
    if (person instanceof Nurse ? !person.isEnabled() : person.hasServiceEndedAt(visitStartTime ?? 0))
      return false
    return isFound(person.getFullName())
  })
}
