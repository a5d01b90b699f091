import { now } from '../../common/clock'
import { getFullName } from '../../common/names'
import { t } from '../../common/texts'
import { Collection } from '../Collection'
import { Model } from '../Model'
import type { CustomerNoteRecord } from './ClientRecord'

const NOTES_NOT_LOADED = -1
let lastHash = 0

/** A note pinned to a client. */
export class Note extends Model<CustomerNoteRecord> {
  protected override defaults(): Partial<CustomerNoteRecord> {
    return { id: null }
  }

  protected override urlRoot() {
    return 'api/v1/clientnotes'
  }

  isDismissed() {
    return !!this.get('dismissedBy')
  }

  getNote() {
    return this.id === NOTES_NOT_LOADED ? t('errors.pinned note load failed') : this.get('note')
  }

  getCreatedFullName() {
    return getFullName(this.get('createdFirstName'), this.get('createdLastName'))
  }

  /** A new key on each call, so that new notes don't replace each other in the save queue. */
  getCacheHash() {
    lastHash = Math.max(now(), lastHash + 1)
    return `clientnotes/${lastHash}`
  }
}

/** The notes of one client, the newest first. */
export class NotesForClientCollection extends Collection<Note> {
  protected make(values: Partial<CustomerNoteRecord>) {
    return new Note(values)
  }

  override comparator(note: Note) {
    return -new Date(note.get('createdAt') ?? 0).getTime()
  }
}
