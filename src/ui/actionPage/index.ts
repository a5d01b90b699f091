export { ActionBar, PhonePage } from './ActionBar'
export { ActionPage, ActionSection } from './ActionPage'
