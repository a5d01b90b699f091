import { holdsWords } from '../../src/common/search'
import type { Backend } from '../backend'
import { staff } from '../roles'
import { idsFrom } from '../wire'

interface Named {
  firstnames: string
  lastname: string
}

const nameHolds = (text: string | undefined) => {
  const isFound = holdsWords(text ?? '')
  return ({ firstnames, lastname }: Named) => isFound(`${firstnames} ${lastname}`)
}

const byName = (one: Named, other: Named) =>
  one.lastname.localeCompare(other.lastname) || one.firstnames.localeCompare(other.firstnames)

/** Searches for people by name; those who have left are found too. */
export function search({ route, people, clients }: Backend) {
  route('GET', 'nurses/search', staff, ({ query }) => {
    const excluded = idsFrom(query.x)
    return people
      .carers()
      .filter((carer) => !excluded.includes(carer.id!) && nameHolds(query.searchTerm)(carer))
      .toSorted(byName)
      .map(({ id, firstnames, lastname, enabled, teamsForNurse, phonenumbers }) => {
        return { id, firstnames, lastname, enabled, teamsForNurse, phonenumbers }
      })
  })

  route('GET', 'combined/search', staff, ({ query }) => {
    const matches = nameHolds(query.s ?? query.searchTerm)
    return {
      clients: clients.table
        .all()
        .filter(matches)
        .toSorted(byName)
        .map(({ id, firstnames, lastname, clientServiceInformation: { serviceEndDate } }) => {
          return { id, firstnames, lastname, clientServiceInformation: { serviceEndDate } }
        }),
      nurses: people
        .carers()
        .filter(matches)
        .toSorted(byName)
        .map(({ id, firstnames, lastname, enabled, phonenumbers }) => {
          return { id, firstnames, lastname, enabled, phonenumbers }
        }),
    }
  })
}
