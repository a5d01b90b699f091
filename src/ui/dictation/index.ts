export { Dictation } from './Dictation'
