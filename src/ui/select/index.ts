export { DropDownPicker } from './DropDownPicker'
export { TokenPicker } from './TokenPicker'
