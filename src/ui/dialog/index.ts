export { ask } from './ask'
export { Dialog, type DialogProps } from './Dialog'
export { DialogFrame } from './DialogFrame'
export { Modals } from './Modals'
