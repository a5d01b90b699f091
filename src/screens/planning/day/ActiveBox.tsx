import { observer } from 'mobx-react-lite'
import type { CSSProperties } from 'react'
import { getShortTimeString } from '../../../common/dates'
import { TIME_MINUTE } from '../../../common/constants'
import { t } from '../../../common/texts'
import { vl } from '../../../common/vl'
import { getVisitKey } from '../../../model/visit/VisitsByCarer'
import { getPresentTime } from '../presentTime'
import { getBoxState, getStateText, getWarnings } from '../visitState'
import classes from './DayBoardView.module.css'
import { nameBox, type DayView } from './DayView'
import { clipToDay, placeBoxes } from './placeBoxes'
import { rowHeight } from './dayRows'
import { getBoxTitle } from './VisitBox'

interface ActiveBoxProps {
  view: DayView
  isUnfilled?: boolean
}

/**
 * The frame around the box that the arrow keys have reached. It names the box for screen readers, and moves without redrawing any
 * row.
 */
export const ActiveBox = observer(function ActiveBox({ view, isUnfilled = false }: ActiveBoxProps) {
  const { active, board } = view
  const visit = active && (active.carerId === null) === isUnfilled && view.findVisit(active)
  if (!visit) return null
  const { carerId, key } = active
  const row = isUnfilled
    ? board.unallocatedRows.findIndex((boxes) => boxes.some((one) => getVisitKey(one) === key))
    : board.lanes.findIndex((lane) => lane.carerId === carerId)
  const { start, length } = clipToDay(placeBoxes(view, [visit], carerId)[0]!)
  const begin = visit.getStartTime()
  const times =
    begin == null
      ? ''
      : [begin, begin + visit.getDuration() * TIME_MINUTE].map((time) => getShortTimeString(time)).join(' - ')
  const place =
    carerId === null ? t('visits.status unassigned') : vl.nurseCollection?.findDistinctName(carerId)
  // What sighted users see from the box's colour and marks.
  const state = [
    getStateText(getBoxState(visit, carerId, getPresentTime())),
    ...getWarnings(visit, {
      carerId,
      isWorkingBetween: board.isWorkingBetween,
      time: 0,
    }),
    board.stateOf(visit) === 'failed' && t('general.errors.save error'),
  ]
  return (
    <div
      // A new element for each box, so that the summary notices the move.
      key={nameBox(active)}
      id={getActiveId(nameBox(active))}
      role="button"
      className={classes.active}
      data-box={nameBox(active)}
      aria-label={`${times} ${[getBoxTitle(visit), place, ...state].filter(Boolean).join(', ')}`}
      style={{ '--from': start, '--length': length, top: row * rowHeight } as CSSProperties}
    />
  )
})

export const getActiveId = (name: string) => `box-${name}`
