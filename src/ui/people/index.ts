export { PeopleTokenInput } from './PeopleTokenInput'
export type { Person } from './searchPeople'
export { saveWorkingTime } from './saveWorkingTime'
