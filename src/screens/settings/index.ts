export { needsName } from './lists'
export { mayChangeSettings } from './mayChangeSettings'
