import { trackErrorMsg } from '../../common/errorReports'
import { Note } from './Note'

/** The dismissal of a note on its way to the back end. */
export class DismissNote extends Note {
  override url() {
    if (this.isNew()) {
      trackErrorMsg('Trying to dismiss a note with null id')
      throw new Error('A note without an id is not on the back end yet')
    }
    return `api/v1/clientnotes/dismissNote/${this.id}`
  }
}
