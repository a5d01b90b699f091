export { addWorkingTime } from './addWorkingTime'
export { getPersonLabel, type Person } from './getPersonLabel'
export { PeopleTokenInput } from './PeopleTokenInput'
export { saveWorkingTime } from './saveWorkingTime'
