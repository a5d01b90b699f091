export { OfficeUsers } from './OfficeUsers'
