import { dirtyState } from '../../../common/dirty'
import { hashHistory } from '../../../common/navigation/HashHistory'
import { mayLeave } from '../../../common/navigation/leaving'

/** Back to where the user came from; unsaved changes are asked about first. */
export async function leaveEditor() {
  if (!(await mayLeave())) return
  dirtyState.drop()
  hashHistory.back()
}
