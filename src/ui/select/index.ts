export { DropDownPicker } from './DropDownPicker'
