export { PeopleTokenInput } from './PeopleTokenInput'
export type { Person } from './searchPeople'
