export { ActionBar, ActionPage, ActionSection, PhonePage } from './ActionPage'
