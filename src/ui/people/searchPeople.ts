import { request } from '../../common/http'
import type { FoundPerson } from '../../common/names'
import type { SearchAnswer } from '../../model/user/SearchAnswer'

/** Clients and staff have ids of their own: only with `_type` does an id name one person. */
export type Person = FoundPerson & { id: number }

type Answer = Person[] | Record<keyof SearchAnswer, Person[]>

/** Asks one of the people searches. The combined one answers clients and carers apart. */
export async function searchPeople(address: string, queryParam: string, term: string) {
  const { data } = await request<Answer>(`${address}?${queryParam}=${encodeURIComponent(term)}`)
  if (Array.isArray(data)) return data
  const typed = (people: Person[], _type: string) => people.map((person) => ({ ...person, _type }))
  return [...typed(data.clients, 'client'), ...typed(data.nurses, 'nurse')]
}

export const isSamePerson = (one: Person, other: Person) => one.id === other.id && one._type === other._type
