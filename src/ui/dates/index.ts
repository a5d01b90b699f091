// Don't import this folder in the screens that the phone shows first: the calendars are big.
export { DateField } from './DateField'
export { DateRangeField } from './DateRangeField'
export { DateSteps } from './DateSteps'
export { DateTimeField } from './DateTimeField'
export { MonthField } from './MonthField'
