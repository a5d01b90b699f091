export { NumberField } from './NumberField'
