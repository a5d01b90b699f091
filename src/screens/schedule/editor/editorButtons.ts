import { EUserRoleCarer, EUserRoleContact } from '../../../common/constants'
import type { Visit } from '../../../model/visit/Visit'

interface Situation {
  role: string | null | undefined
  isReadOnly: boolean
  /** Whether the organisation lets visits of past days be deleted. */
  mayDeletePast: boolean
}

/** What the user may do with a visit, as it was when the editor opened. Carers and contacts can only look. */
export function getEditorButtons(visit: Visit, { role, isReadOnly, mayDeletePast }: Situation) {
  const mayAct = role !== EUserRoleCarer && role !== EUserRoleContact
  const isCancelled = visit.isCancelled()
  const isAllocated = visit.isAllocated()
  const isInSeries = visit.getRecurrence()?.id != null
  return {
    save: mayAct && !isReadOnly && !isCancelled,
    cancelVisit: mayAct && !isCancelled && isAllocated && (!isReadOnly || visit.isNotStartedByAnyone()),
    uncancel: mayAct && isCancelled,
    delete: mayAct && !isCancelled && !isAllocated && isInSeries && (!isReadOnly || mayDeletePast),
    duplicate: mayAct && !isAllocated,
    release: mayAct && !isReadOnly && !isCancelled && isAllocated,
  }
}
