import { IconCalendar, IconCheck, IconClockExclamation, IconPlayerPlayFilled } from '@tabler/icons-react'
import type { ReactNode } from 'react'
import { getShortDateString, getShortTimeString } from '../../../common/dates'
import { t } from '../../../common/texts'
import { vl } from '../../../common/vl'
import type { Visit } from '../../../model/visit/Visit'
import { editVisit } from '../editVisit'
import { getBoxState, getStateText, type BoxState } from '../visitState'
import type { WeekBoard } from '../WeekBoard'
import classes from './VisitPlanWeeklyView.module.css'

interface CellVisitProps {
  board: WeekBoard
  visit: Visit
  /** The carer whose row it is. */
  carerId: number
  /** Now. */
  time: number
}

const signs: Partial<Record<BoxState, ReactNode>> = {
  late: <IconClockExclamation />,
  started: <IconPlayerPlayFilled />,
  ok: <IconCheck />,
}

/** Names a visit's box in one carer's row. */
const nameOf = (carerId: number, visit: Visit) => `${carerId}/${visit.id}`

export function readCellName(name = '') {
  const [carerId, visitId] = name.split('/').map(Number)
  return { carerId: carerId!, visitId: visitId! }
}

/** A visit or task in the cell of a day, with its start and its client. A plain function, so that a row is drawn as one. */
export function VisitPlanWeeklyRowCellVisit({ board, visit, carerId, time }: CellVisitProps) {
  const start = getShortTimeString(visit.getStartTime(), '')
  const about = {
    className: classes.visit,
    'data-box': nameOf(carerId, visit),
    'data-additional': !visit.hasNurse(carerId) || undefined,
  }
  if (visit.isTask())
    return (
      <div key={visit.id} {...about} data-state="task">
        <strong>{start}</strong>
        <IconCalendar />
        <span>{visit.getTaskType().taskName}</span>
      </div>
    )
  const state = getBoxState(visit, carerId, time)
  const client = vl.clientCollection?.get(visit.getClientId())?.getFullName()
  const day = new Date(visit.getStartTime() ?? time)
  const weekday = t('calendar.weekday_short', { context: day.getDay() })
  const carer = vl.nurseCollection?.findDistinctName(carerId)
  // Its row, column and state, for screen readers.
  const place = [`${weekday} ${getShortDateString(day)}`, carer, getStateText(state)]
  return (
    <button
      key={visit.id}
      {...about}
      type="button"
      aria-label={`${start} ${[client, ...place].filter(Boolean).join(', ')}`}
      data-state={state}
      onClick={() => editVisit(board, visit, carerId)}
    >
      <strong>{start}</strong>
      {signs[state]}
      <span>{client}</span>
    </button>
  )
}
