export { ColleagueNote } from './ColleagueNote'
export { Form, type TextPath } from './Form'
export { FormPage } from './FormPage'
export { ChangeCount, ChangeDot, FormSummary } from './FormSummary'
