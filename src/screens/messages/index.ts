export { ComposeDialog } from './ComposeDialog'
