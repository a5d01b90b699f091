import { Model } from '../Model'
import type { FileRecord } from './FileRecord'

/** A document or picture attached to a client, a medicine, a carer or a certification. */
export class File extends Model<FileRecord> {
  protected override defaults(): Partial<FileRecord> {
    return { id: null, name: null, creatorId: null }
  }

  protected override urlRoot() {
    return 'files'
  }

  /** Whether carers may see it. */
  visibleForCarer() {
    return this.get('visibleForCarer') ?? false
  }
}
