export { DropDownPicker, type DropDownPickerProps } from './DropDownPicker'
