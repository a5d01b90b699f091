import { Collection } from '../Collection'
import type { ChangeOptions } from '../Model'
import { File } from './File'
import type { FileRecord, FileView } from './FileRecord'

interface Owner extends ChangeOptions {
  location: 'client' | 'medicine' | 'carer' | 'certification'
  /** The client or the carer. */
  personId: number
  /** Only the client's files that were attached on this screen. */
  viewId?: FileView
}

/** The files attached to one owner. */
export class FileCollection extends Collection<File> {
  declare options: Owner

  constructor(owner: Owner) {
    super([], owner)
  }

  protected make(values: Partial<FileRecord>) {
    return new File(values)
  }

  override url() {
    const { location, personId, viewId } = this.options
    switch (location) {
      case 'client':
        return `files/forClient/${personId}${viewId ? `/${viewId}` : ''}`
      case 'medicine':
        return `files/forClientMedicines/${personId}`
      case 'carer':
        return `files/forUser/${personId}`
      case 'certification':
        return `files/forCarerCertifications/${personId}`
      default:
        throw new Error('Unknown location for FileCollection')
    }
  }
}
