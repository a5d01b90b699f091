import {
  IconAlertTriangleFilled,
  IconCalendar,
  IconCheck,
  IconClockExclamation,
  IconPlayerPlayFilled,
  IconUserFilled,
} from '@tabler/icons-react'
import type { CSSProperties, ReactNode } from 'react'
import { vl } from '../../../common/vl'
import type { Visit } from '../../../model/visit/Visit'
import { getVisitKey } from '../../../model/visit/VisitsByCarer'
import { getWarnings, type BoxState } from '../visitState'
import { nameBox, type DayView } from './DayView'
import { clipToDay, type PlacedVisit } from './placeBoxes'
import classes from './VisitBox.module.css'

const icons: Record<BoxState | 'task', ReactNode> = {
  planned: null,
  late: <IconClockExclamation />,
  started: <IconPlayerPlayFilled />,
  ok: <IconCheck />,
  cancelled: null,
  task: <IconCalendar />,
}

export const getBoxTitle = (visit: Visit) =>
  visit.isTask()
    ? (visit.getTaskType().taskName ?? '')
    : (vl.clientCollection?.get(visit.getClientId())?.getFullName() ?? '')

interface BoxOptions {
  view: DayView
  carerId: number | null
  state: BoxState
  isOverlapping?: boolean
}

/**
 * Draws a visit on the day's time axis. A plain function, not a component: the row is observed as a whole. Lengths are in hours,
 * so that zooming changes a single number on the page.
 */
export function drawVisitBox(placed: PlacedVisit, { view, carerId, state, isOverlapping }: BoxOptions) {
  const { visit } = placed
  const { board } = view
  const { start, length } = clipToDay(placed)
  const key = getVisitKey(visit)
  const change = board.stateOf(visit)
  const isTask = visit.isTask()
  const missing = carerId === null ? (visit.getRequiredUsers() ?? 1) - visit.actualNumberOfCarers() : 0
  const warnings = getWarnings(visit, {
    carerId,
    isWorkingBetween: board.isWorkingBetween,
    // The colour already shows that a visit is late.
    time: 0,
  })
  return (
    <div
      key={key}
      className={classes.box}
      data-box={nameBox({ carerId, key })}
      data-visit={key}
      data-look={isTask && state === 'planned' ? 'task' : state}
      data-movable={view.canMove(visit, carerId) || undefined}
      data-change={change === 'idle' ? undefined : change}
      data-overlap={isOverlapping || undefined}
      data-additional={(carerId !== null && !visit.hasNurse(carerId)) || undefined}
      style={{ '--from': start, '--length': length } as CSSProperties}
    >
      {warnings.length > 0 && <i />}
      {change === 'failed' ? <IconAlertTriangleFilled /> : icons[isTask ? 'task' : state]}
      <span>{getBoxTitle(visit)}</span>
      {missing > 0 && (visit.getRequiredUsers() ?? 1) > 1 && (
        <b>
          <IconUserFilled />
          {missing}
        </b>
      )}
    </div>
  )
}
