import { trackErrorMsg } from '../../common/errorReports'
import { Note } from './Note'

/** A new note on its way to the back end. */
export class AddNote extends Note {
  override url() {
    if (!this.isNew()) {
      trackErrorMsg('Trying to add a new note with id')
      throw new Error('A note with an id is no new one')
    }
    return 'api/v1/clientnotes/addNewNote'
  }
}
