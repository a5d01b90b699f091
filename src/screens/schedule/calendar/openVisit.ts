import type { Instant } from '../../../common/dates'
import { isUnclear } from '../../../common/http'
import { makeMark } from '../../../common/session'
import { Client } from '../../../model/client/Client'
import type { User } from '../../../model/user/User'
import { Task } from '../../../model/visit/Task'
import type { Visit } from '../../../model/visit/Visit'
import { openVisitEditor } from '../editor/VisitSlotEditView'
import { sendVisit } from '../saving'
import { openTaskEditor } from '../tasks/TaskEditor'
import { getBoxRights, type CalendarKind } from './boxRights'
import { makeCarerTask, makeClientVisit, makeDuplicate } from './newVisit'

/** Opens the visit or task of a box. */
export function openVisit(visit: Visit, kind: CalendarKind, onSaved: () => void) {
  if (visit.isTask()) {
    openTask(new Task(visit.toJSON()), onSaved)
    return
  }
  const isReadOnly = (stored: Visit) => getBoxRights(stored, kind).isReadOnly
  let once = makeMark()
  const onDuplicate = async (stored: Visit) => {
    try {
      await sendVisit(makeDuplicate(stored), { once })
    } catch (error) {
      // After a clear refusal the next attempt is a new request.
      if (!isUnclear(error)) once = makeMark()
      throw error
    }
  }
  openVisitEditor(visit, { isReadOnly, onSaved, onDuplicate })
}

/** Plans something at a free time of a calendar. */
export function openNewAt(person: Client | User<any>, start: Instant, onSaved: () => void) {
  if (person instanceof Client) openVisitEditor(makeClientVisit(person.id, start), { onSaved })
  else openTask(makeCarerTask(person.id!, start), onSaved)
}

const openTask = (task: Task, onSaved: () => void) => openTaskEditor({ task, onSaved, onDeleted: onSaved })
