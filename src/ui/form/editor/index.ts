export { customFields, customLimits, type Field, type FieldList, type Section, type Tab } from './fields'
export { Fields } from './Fields'
export { PictureButton } from './PictureButton'
export { leaveEditor, RecordEditor } from './RecordEditor'
