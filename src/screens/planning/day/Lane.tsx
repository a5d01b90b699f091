import { compareShallow, computed } from 'mobx'
import { observer } from 'mobx-react-lite'
import { useMemo, type CSSProperties } from 'react'
import { toExactDistanceString } from '../../../common/distances'
import { isPropertyEnabled } from '../../../common/properties'
import { EWorkSlotLunchBreaks } from '../../../common/propertyNames'
import { t } from '../../../common/texts'
import type { Lane } from '../Lane'
import { getPresentTime } from '../presentTime'
import { getHoursOnAxis, hoursOfAxis } from '../timeAxis'
import { getTravelBars } from '../travelBars'
import { getBoxState } from '../visitState'
import type { DayView } from './DayView'
import classes from './Lane.module.css'
import { placeBoxes } from './placeBoxes'
import { drawVisitBox } from './VisitBox'

interface LaneProps {
  lane: Lane
  view: DayView
}

/** A carer's day on the time axis: working time, absences, visits. A change redraws only the rows that it touches. */
export const CarerLane = observer(function CarerLane({ lane, view }: LaneProps) {
  const { carerId } = lane
  // Every row checks this each minute, but only a row in which a visit has become late is redrawn.
  const late = useMemo(
    () =>
      computed(
        () => lane.visits.filter((visit) => getBoxState(visit, carerId, getPresentTime()) === 'late'),
        { equals: compareShallow },
      ),
    [lane, carerId],
  ).get()
  const { overlapping } = lane
  return (
    <div className={classes.lane} data-lane={carerId}>
      <WorkingTime lane={lane} />
      <DragGuide lane={lane} view={view} />
      <Travel lane={lane} view={view} />
      {placeBoxes(view, lane.visits, carerId).map((placed) =>
        drawVisitBox(placed, {
          view,
          carerId,
          state: late.includes(placed.visit) ? 'late' : getBoxState(placed.visit, carerId, 0),
          isOverlapping: overlapping.has(placed.visit),
        }),
      )}
    </div>
  )
})

const span = (start: number, end: number) => ({ '--from': start, '--length': end - start }) as CSSProperties

const WorkingTime = observer(function WorkingTime({ lane }: { lane: Lane }) {
  const { workSlots, workingSpans, absences, visits, board } = lane
  const place = (start: number, end: number | null | undefined) => {
    const from = Math.max(getHoursOnAxis(board.startDate, start), 0)
    const until = end == null ? hoursOfAxis : Math.min(getHoursOnAxis(board.startDate, end), hoursOfAxis)
    return until > from ? span(from, until) : null
  }
  const breaks = isPropertyEnabled(EWorkSlotLunchBreaks) ? workSlots : []
  return (
    <>
      {workingSpans.map(({ start, end }) => {
        const style = place(start, end)
        return style && <i key={`work${start}`} className={classes.work} style={style} />
      })}
      {breaks.map((slot) => {
        const lunch = slot.getLunchBreakInfo()
        const style = lunch && place(lunch.startTime, lunch.endTime)
        if (!style) return null
        // Visits on top of the break would leave only bits of the text visible.
        const isCovered = visits.some(
          (visit) =>
            visit.getPlannedStartTime()! < (lunch.endTime ?? Infinity) &&
            visit.getPlannedEndTime()! > lunch.startTime,
        )
        const minutes =
          lunch.durationMin === null ? '' : ` (${lunch.durationMin} ${t('units.minutes short')})`
        return (
          <i key={`lunch${lunch.startTime}`} className={classes.lunch} style={style}>
            {!isCovered && t('workShift.lunch break') + minutes}
          </i>
        )
      })}
      {absences.map((absence) => {
        const style = place(absence.getStartTime()!, absence.getEndTime())
        if (!style) return null
        return (
          <i key={`absence${absence.id}`} className={classes.absence} style={style}>
            <span>
              {t('interruptions.interruption')}: {absence.getDescription()}
            </span>
          </i>
        )
      })}
    </>
  )
})

/** While a visit is dragged: whether the carer suits it, and the window in which it may take place. */
const DragGuide = observer(function DragGuide({ lane, view: { dragged, board } }: LaneProps) {
  if (!dragged) return null
  const match = dragged.matches.get(lane.carerId)
  const tint = match === 'unwanted' ? 'bad' : match === 'preferred' ? 'good' : null
  const [start, end] = [dragged.visit.getSlotStartTime(), dragged.visit.getSlotEndTime()]
  return (
    <>
      {tint && <i className={classes.tint} data-tint={tint} />}
      {start && end && (
        <i
          className={classes.window}
          style={span(getHoursOnAxis(board.startDate, start), getHoursOnAxis(board.startDate, end))}
        />
      )}
    </>
  )
})

/** The pixels that a distance needs. With less room it would cover the one on the other side of the visit. */
const distanceWidth = 44

/** The travel to and from the visit that is dragged or under the pointer. */
const Travel = observer(function Travel({ lane, view }: LaneProps) {
  // When the board scrolls, the pointer passes from visit to visit. Only the rows concerned are redrawn.
  const point = useMemo(
    () =>
      computed(() => {
        const { travel } = view
        return travel && (travel.carerId === null || travel.carerId === lane.carerId) ? travel : null
      }),
    [lane, view],
  ).get()
  if (!point) return null
  const boxes = placeBoxes(view, lane.visits, lane.carerId)
  return getTravelBars(point, boxes).map(({ visit, side, km, hours, gap }) => {
    if (hours * view.hourWidth < 1) return null
    const { start, length } = boxes.find((box) => box.visit === visit)!
    const from = side === 'after' ? start + length : start - hours
    const hasText = point.hasText && (gap + point.length / 2) * view.hourWidth >= distanceWidth
    return (
      <i key={side} className={classes.travel} data-side={side} style={span(from, from + hours)}>
        {hasText && <span>{toExactDistanceString(km)}</span>}
      </i>
    )
  })
})
