import { observer } from 'mobx-react-lite'
import { useCallback, useRef, type RefObject } from 'react'
import { t } from '../../../common/texts'
import type { Visit } from '../../../model/visit/Visit'
import { useDragArea, type DragAreaOptions } from '../../../ui/drag'
import { getPresentTime } from '../presentTime'
import { useShownRows } from '../useShownRows'
import { getBoxState } from '../visitState'
import { ActiveBox } from './ActiveBox'
import classes from './DayBoardView.module.css'
import type { DayView } from './DayView'
import { placeBoxes } from './placeBoxes'
import { findDayRows, rowHeight } from './dayRows'
import { drawVisitBox } from './VisitBox'

interface UnfilledVisitsProps {
  view: DayView
  place: RefObject<HTMLDivElement | null>
  drags: DragAreaOptions
}

/** The visits that lack carers, at the lower edge of the board. Dropping a visit here releases it. */
export const UnfilledVisits = observer(function UnfilledVisits({ view, place, drags }: UnfilledVisitsProps) {
  const { board } = view
  const count = board.unallocated.length
  const isReleasing = view.dragged?.from != null
  return (
    <div ref={place} className={classes.unfilled} data-accepts={isReleasing || undefined}>
      <div className={classes.unfilledHead}>
        {t('visits.unallocated visits')}
        {count > 0 && ` (${count})`}
      </div>
      <UnfilledBoxes view={view} drags={drags} />
    </div>
  )
})

const UnfilledBoxes = observer(function UnfilledBoxes({ view, drags }: Omit<UnfilledVisitsProps, 'place'>) {
  const area = useRef<HTMLDivElement>(null)
  // This area only scrolls when a box is dragged near its edge. The board handles the drop.
  const dragArea = useDragArea({ targetAt: drags.targetAt })
  const rows = view.board.unallocatedRows
  const { first, last } = useShownRows(area, rows.length, findDayRows(rows.length))
  const place = useCallback(
    (element: HTMLDivElement | null) => {
      area.current = element
      return dragArea(element)
    },
    [dragArea],
  )
  return (
    <div ref={place} className={classes.unfilledBoxes}>
      <div className={classes.unfilledRows} style={{ height: rows.length * rowHeight }}>
        {rows.slice(first, last).map((row, index) => (
          <UnfilledRow key={first + index} visits={row} view={view} top={(first + index) * rowHeight} />
        ))}
        <ActiveBox view={view} isUnfilled />
      </div>
    </div>
  )
})

interface UnfilledRowProps {
  visits: readonly Visit[]
  view: DayView
  top: number
}

const UnfilledRow = observer(function UnfilledRow({ visits, view, top }: UnfilledRowProps) {
  const time = getPresentTime()
  return (
    <div className={classes.unfilledRow} style={{ top }}>
      {placeBoxes(view, visits, null).map((placed) =>
        drawVisitBox(placed, { view, carerId: null, state: getBoxState(placed.visit, null, time) }),
      )}
    </div>
  )
})
