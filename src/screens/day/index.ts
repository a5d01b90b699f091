export { AdditionalUsersView } from './AdditionalUsersView'
export { DayHeader } from './DayHeader'
export { NurseDayList } from './NurseDayList'
export { getWorkHours } from './workHours'
