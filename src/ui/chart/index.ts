export { TimeChart } from './TimeChart'
