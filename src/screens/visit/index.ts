export { ServiceRow } from './ServiceRow'
