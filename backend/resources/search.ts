import { holdsWholeWords, holdsWords } from '../../src/common/search'
import type { SearchAnswer } from '../../src/model/user/SearchAnswer'
import type { Backend } from '../backend'
import { staff } from '../roles'
import { idsFrom } from '../wire'

interface Named {
  firstnames: string
  lastname: string
}

const byName = (one: Named, other: Named) =>
  one.lastname.localeCompare(other.lastname) || one.firstnames.localeCompare(other.firstnames)

/** Finds people whose names contain what was typed: whole words first, each group sorted by name. */
function finderOf(typed = '') {
  const [isFound, isMeant] = [holdsWords(typed), holdsWholeWords(typed)]
  const nameOf = ({ firstnames, lastname }: Named) => `${firstnames} ${lastname}`
  const place = (person: Named) => (isMeant(nameOf(person)) ? 0 : 1)
  return <T extends Named>(people: T[]) =>
    people
      .filter((person) => isFound(nameOf(person)))
      .toSorted((one, other) => place(one) - place(other) || byName(one, other))
}

/** Searches for people by name; those who have left are found too. */
export function search({ route, people, clients }: Backend) {
  route('GET', 'nurses/search', staff, ({ query }) => {
    const excluded = idsFrom(query.x)
    return finderOf(query.searchTerm)(people.carers())
      .filter(({ id }) => !excluded.includes(id!))
      .map(({ id, firstnames, lastname, enabled, teamsForNurse, phonenumbers }) => {
        return { id, firstnames, lastname, enabled, teamsForNurse, phonenumbers }
      })
  })

  route('GET', 'combined/search', staff, ({ query }): Required<SearchAnswer> => {
    const find = finderOf(query.s ?? query.searchTerm)
    return {
      clients: find(clients.table.all()).map(
        ({ id, firstnames, lastname, dateOfBirth, clientServiceInformation: { serviceEndDate } }) => {
          return { id, firstnames, lastname, dateOfBirth, clientServiceInformation: { serviceEndDate } }
        },
      ),
      nurses: find(people.carers()).map(({ id, firstnames, lastname, enabled, phonenumbers }) => {
        return { id, firstnames, lastname, enabled, phonenumbers }
      }),
    }
  })
}
