export { FileAttachments } from './FileAttachments'
export { WaitingFiles } from './sendFile'
