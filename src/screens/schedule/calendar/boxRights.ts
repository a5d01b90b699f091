import { now } from '../../../common/clock'
import { EUserRoleCarer, EUserRoleContact } from '../../../common/constants'
import { getDateStart } from '../../../common/dates'
import { vl } from '../../../common/vl'
import type { Visit } from '../../../model/visit/Visit'

export interface CalendarKind {
  mode: 'client' | 'nurse'
  /** Whether a carer is looking at a client's week. */
  mobile?: boolean
}

export interface BoxRights {
  /** Whether a click opens the editor. */
  opens: boolean
  /** Whether the editor is read-only. */
  isReadOnly: boolean
  /** Whether it can be moved and resized. */
  moves: boolean
  /** What can be dropped on it. */
  takes: readonly ('service' | 'carer')[]
}

const nothing: BoxRights = { opens: false, isReadOnly: true, moves: false, takes: [] }

/** What the signed-in user may do with a visit's box. */
export function getBoxRights(visit: Visit, { mode, mobile }: CalendarKind): BoxRights {
  if (vl.userRole === EUserRoleContact) return nothing
  if (visit.isTask()) {
    if (vl.userRole === EUserRoleCarer) return nothing
    return { opens: visit.isNotStarted(), isReadOnly: false, moves: true, takes: ['service'] }
  }
  const today = getDateStart(now())
  const end = visit.getSlotEndTime() ?? visit.getEndTime() ?? 0
  if (visit.isAllocated()) {
    const isReadOnly = mode === 'nurse' || !!mobile || end <= today.getTime() || !visit.isNotStartedByAnyone()
    return { opens: true, isReadOnly, moves: false, takes: isReadOnly ? [] : ['service'] }
  }
  const { id, recurrenceId } = visit.getRecurrenceInfo()
  if (id == null && recurrenceId == null) return nothing
  const isReadOnly = !!mobile || getDateStart(end) < today
  return { opens: true, isReadOnly, moves: !isReadOnly, takes: isReadOnly ? [] : ['service', 'carer'] }
}
