import { observer } from 'mobx-react-lite'
import type { RefObject } from 'react'
import { t } from '../../../common/texts'
import { useDragArea, type DragAreaOptions } from '../../../ui/drag'
import { getPresentTime } from '../presentTime'
import { getBoxState } from '../visitState'
import { ActiveBox } from './ActiveBox'
import classes from './DayBoardView.module.css'
import type { DayView } from './DayView'
import { placeBoxes } from './placeBoxes'
import { drawVisitBox } from './VisitBox'

interface UnfilledVisitsProps {
  view: DayView
  place: RefObject<HTMLDivElement | null>
  drags: DragAreaOptions
}

/** The visits that lack carers, at the lower edge of the board. What is dropped here is released. */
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
  const { board } = view
  const time = getPresentTime()
  // It scrolls by itself when a box is dragged near its edge; what is dropped is the board's affair.
  const scrolling = useDragArea({ targetAt: drags.targetAt })
  const rows = board.unallocatedRows
  return (
    <div ref={scrolling} className={classes.unfilledBoxes}>
      {rows.map((row, index) => (
        <div key={index} className={classes.unfilledRow}>
          {placeBoxes(view, row, null).map((placed) =>
            drawVisitBox(placed, { view, carerId: null, state: getBoxState(placed.visit, null, time) }),
          )}
        </div>
      ))}
      <ActiveBox view={view} isUnfilled />
    </div>
  )
})
