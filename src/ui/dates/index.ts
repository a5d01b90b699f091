// Screens that the phone shows first do without these: the calendars are big.
export { DateField } from './DateField'
export { DateRangeField } from './DateRangeField'
export { DateSteps } from './DateSteps'
export { DateTimeField } from './DateTimeField'
export { MonthField } from './MonthField'
