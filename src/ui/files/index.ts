export { FileAttachments } from './FileAttachments'
export { WaitingFiles } from './WaitingFiles'
