export { addWorkingTime } from './addWorkingTime'
export { PeopleTokenInput, type Person } from './PeopleTokenInput'
export { saveWorkingTime } from './saveWorkingTime'
