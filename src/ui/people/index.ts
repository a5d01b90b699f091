export { getPersonLabel, type Person } from './getPersonLabel'
export { NewWorkingTime } from './NewWorkingTime'
export { PeopleTokenInput } from './PeopleTokenInput'
export { saveWorkingTime } from './saveWorkingTime'
