export { ColleagueNote } from './ColleagueNote'
export { Form } from './Form'
export { FormPage } from './FormPage'
export { ChangeCount, ChangeDot, focusField, FormSummary } from './FormSummary'
