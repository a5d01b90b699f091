export { ClientBirthdayReminder } from './ClientBirthdayReminder'
export { ClientNoteContainer } from './ClientNoteContainer'
export { InfoRow } from './InfoRow'
export { RisksCollectionView } from './RisksCollectionView'
