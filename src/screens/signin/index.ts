export { Feedback } from './Feedback'
