import { Button } from '@mantine/core'
import { IconUserFilled } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import {
  useCallback,
  useEffect,
  useLayoutEffect,
  useMemo,
  useRef,
  type CSSProperties,
  type KeyboardEvent,
  type MouseEvent,
} from 'react'
import { startTimer, stopTimer } from '../../../common/clock'
import { TIME_SECOND } from '../../../common/constants'
import { isPropertyEnabled } from '../../../common/properties'
import { EPropertyEnableVisitPlanEfficiencyTravelTimeAlternation } from '../../../common/propertyNames'
import { t } from '../../../common/texts'
import { vl } from '../../../common/vl'
import { getVisitKey } from '../../../model/visit/VisitsByCarer'
import { AlertArea } from '../../../ui/AlertArea'
import { useDragArea } from '../../../ui/drag'
import { SkeletonRows } from '../../../ui/Loadable'
import { RetryButton } from '../../../ui/RetryButton'
import { useAction } from '../../../ui/useAction'
import { VisitHover } from '../../schedule'
import type { DayBoard } from '../DayBoard'
import { editVisit } from '../editVisit'
import { isWithoutCarers, NoCarers } from '../NoCarers'
import { getPresentTime } from '../presentTime'
import { getHoursOnAxis, hoursOfAxis } from '../timeAxis'
import { useShownRows } from '../useShownRows'
import { getWarnings } from '../visitState'
import { ActiveBox, getActiveId } from './ActiveBox'
import { findNextBox, isArrowKey } from './arrowKeys'
import { getBoardDrags } from './boardDrags'
import { CarerAddBox } from './CarerAddBox'
import { CarerName } from './CarerName'
import classes from './DayBoardView.module.css'
import { DayView, nameBox, readBoxName, type BoxName } from './DayView'
import { CarerLane } from './Lane'
import { placeBoxes } from './placeBoxes'
import { ScrollButtons } from './ScrollButtons'
import { UnfilledVisits } from './UnfilledVisits'
import { useBoxHover } from './useBoxHover'
import { useDayScroll } from './useDayScroll'
import { findDayRows, rowHeight } from './dayRows'

const namesWidth = 236
const headHeight = 28
const alternation = 5 * TIME_SECOND

/** A day of all carers on one time axis, with the visits that still lack a carer. */
export const DayBoardView = observer(function DayBoardView({ view }: { view: DayView }) {
  const { board } = view
  const area = useRef<HTMLDivElement>(null)
  const timeLabel = useRef<HTMLSpanElement>(null)
  const unfilled = useRef<HTMLDivElement>(null)
  const drags = useMemo(
    () => getBoardDrags({ view, area, timeLabel, unfilled, fixed: { left: namesWidth, top: headHeight } }),
    [view],
  )
  const dragArea = useDragArea(drags)
  const place = useCallback(
    (element: HTMLDivElement | null) => {
      area.current = element
      return dragArea(element)
    },
    [dragArea],
  )
  const { lanes, state, startDate } = board
  const { first, last } = useShownRows(area, lanes.length, findDayRows(lanes.length))
  const shown = lanes.slice(first, last)
  const gaps = { paddingTop: first * rowHeight, paddingBottom: (lanes.length - last) * rowHeight }
  useDayScroll(area, view, startDate.getTime())
  useBoxHover(area, view)
  useAlternation(view)

  const tellsKeys = !view.active && !view.isPreview
  const isReady = state === 'ready'
  const title = isReady && !lanes.length ? t('visits.no nurses on duty') : t('people.carers')
  return (
    <div className={classes.frame} data-preview={view.isPreview || undefined}>
      <div
        ref={place}
        className={classes.area}
        style={{ '--hour': `${view.hourWidth}px` } as CSSProperties}
        role="application"
        aria-label={t('visits.planning board')}
        aria-describedby={tellsKeys ? 'boardKeys' : undefined}
        aria-activedescendant={view.active ? getActiveId(nameBox(view.active)) : undefined}
        tabIndex={0}
        onKeyDown={(event) => pressKey(view, event)}
        onClick={(event) => click(view, event)}
      >
        <div className={classes.head}>
          <div className={classes.corner}>
            {title}
            {lanes.length > 0 && ` (${lanes.length})`}
          </div>
          <div className={classes.hours}>
            {Array.from({ length: hoursOfAxis }, (_, hour) => (
              <span key={hour}>{hour}</span>
            ))}
            <TimeLabel view={view} place={timeLabel} />
          </div>
        </div>
        {state === 'loading' && (
          <div className={classes.standIn}>
            <SkeletonRows count={20} height={rowHeight - 1} />
          </div>
        )}
        {state === 'failed' && (
          <div className={classes.standIn}>
            <AlertArea button={<RetryButton onClick={() => void board.reload()} />}>
              {t('visits.error loading content')}
            </AlertArea>
          </div>
        )}
        {isReady && (
          <div className={classes.rows}>
            <div className={classes.names} style={gaps}>
              {shown.map((lane) => (
                <CarerName key={lane.carerId} lane={lane} view={view} />
              ))}
            </div>
            <div className={classes.lanes} style={gaps}>
              {shown.map((lane) => (
                <CarerLane key={lane.carerId} lane={lane} view={view} />
              ))}
              <PresentTime board={board} />
              <ActiveBox view={view} />
            </div>
          </div>
        )}
        {isReady && !view.isReadOnly && (
          <div className={isWithoutCarers() ? classes.standIn : classes.add}>
            {isWithoutCarers() ? <NoCarers /> : <CarerAddBox view={view} />}
          </div>
        )}
        {state !== 'failed' && <UnfilledVisits view={view} place={unfilled} drags={drags} />}
      </div>
      {tellsKeys && (
        <div id="boardKeys" className={`${classes.keys} doNotPrint`}>
          {t('visits.board keys')}
        </div>
      )}
      <ScrollButtons view={view} area={area} />
      <ReleaseLabel view={view} />
      <FailedSaves board={board} />
      <VisitHover area={area} getSummary={(box) => getSummary(view, box)} />
    </div>
  )
})

/** A read-only board, such as a suggested day. */
export function DayPreview({ board }: { board: DayBoard }) {
  const view = useMemo(() => new DayView(board, true), [board])
  return <DayBoardView view={view} />
}

function open(view: DayView, name: BoxName) {
  const visit = view.findVisit(name)
  if (visit && !view.isPreview) editVisit(view.board, visit, name.carerId)
}

function click(view: DayView, { target }: MouseEvent) {
  const box = (target as Element).closest<HTMLElement>('[data-box]')
  if (!box) return
  const name = readBoxName(box.dataset.box)
  view.set({ active: name })
  open(view, name)
}

function pressKey(view: DayView, event: KeyboardEvent<HTMLElement>) {
  const { key, currentTarget: area } = event
  // Fields and buttons on the board handle their own keys.
  if (event.target !== area) return
  const { active, board } = view
  if (key === 'Enter' && active) {
    event.preventDefault()
    open(view, active)
  }
  if (!isArrowKey(key)) return
  event.preventDefault()
  const toRow = (visits: Parameters<typeof placeBoxes>[1], carerId: number | null) => ({
    boxes: placeBoxes(view, visits, carerId)
      .map(({ visit, start }) => ({ name: { carerId, key: getVisitKey(visit) }, start }))
      .sort((a, b) => a.start - b.start),
  })
  const unfilled = board.unallocatedRows.map((visits) => toRow(visits, null))
  const rows = [...board.lanes.map(({ visits, carerId }) => toRow(visits, carerId)), ...unfilled]
  const isActive = (name: BoxName) => active?.carerId === name.carerId && active.key === name.key
  // When the active visit was unfilled and has now got its carer, go on with the next unfilled one.
  const isFilled = active?.carerId === null && !view.findVisit(active)
  const next = findNextBox(isFilled && unfilled.length ? unfilled : rows, key, isActive)
  if (!next) return
  view.set({ active: next })
  const row = board.lanes.findIndex(({ carerId }) => carerId === next.carerId)
  const start = rows.flatMap(({ boxes }) => boxes).find(({ name }) => name === next)!.start
  reveal(area, row < 0 ? null : row * rowHeight, start * view.hourWidth)
}

/** Scrolls only as far as needed. */
function reveal(area: HTMLElement, top: number | null, left: number) {
  const unfilledHeight = (area.lastElementChild as HTMLElement).offsetHeight
  const room = area.clientHeight - headHeight - unfilledHeight - rowHeight
  if (top !== null) area.scrollTop = Math.min(Math.max(area.scrollTop, top - room), top)
  const width = area.clientWidth - namesWidth
  if (left < area.scrollLeft || left > area.scrollLeft + width - 100) area.scrollLeft = left - width / 3
}

function getSummary(view: DayView, box: HTMLElement) {
  const name = readBoxName(box.dataset.box)
  const visit = view.findVisit(name)
  if (!visit) return null
  const { board } = view
  return {
    model: visit,
    clientName: vl.clientCollection?.findDistinctName(visit.getClientId()),
    nurseId: name.carerId,
    warnings: getWarnings(visit, {
      carerId: name.carerId,
      isWorkingBetween: board.isWorkingBetween,
      time: getPresentTime(),
    }),
    error: board.stateOf(visit) === 'failed' ? t('general.errors.save error') : undefined,
  }
}

/** A line through all rows at the current time, behind the visits. It moves every minute. */
const PresentTime = observer(function PresentTime({ board }: { board: DayBoard }) {
  const hours = getHoursOnAxis(board.startDate, getPresentTime())
  const mark = useRef<HTMLElement>(null)
  useLayoutEffect(() => mark.current!.parentElement!.style.setProperty('--now', String(hours)), [hours])
  return <i ref={mark} hidden />
})

const TimeLabel = observer(function TimeLabel({
  view,
  place,
}: {
  view: DayView
  place: React.RefObject<HTMLSpanElement | null>
}) {
  return <span ref={place} className={classes.time} hidden={!view.dragged} />
})

/** Says that dropping a carer's visit at the lower edge releases it. */
const ReleaseLabel = observer(function ReleaseLabel({ view }: { view: DayView }) {
  if (view.dragged?.from == null) return null
  return (
    <div className={classes.release}>
      <IconUserFilled />
      {t('functions.release')}
    </div>
  )
})

/** Offers to send failed changes again. It floats above the board, so that nothing moves when it appears or disappears. */
const FailedSaves = observer(function FailedSaves({ board }: { board: DayBoard }) {
  const { run, isRunning } = useAction(board.changes.retry)
  if (!board.changes.failed.length && !isRunning) return null
  return (
    <div className={`${classes.failed} doNotPrint`} role="alert">
      <span>{t('visits.save failed info')}</span>
      <Button size="xs" variant="default" loading={isRunning} onClick={() => void run()}>
        {t('general.retry')}
      </Button>
    </div>
  )
})

/** Alternates the figures beside the names, if the organisation has that switched on. */
function useAlternation(view: DayView) {
  useEffect(() => {
    if (!isPropertyEnabled(EPropertyEnableVisitPlanEfficiencyTravelTimeAlternation)) return
    let timer: unknown
    const wait = () => {
      timer = startTimer(() => {
        if (!view.dragged) view.set({ showsDistances: !view.showsDistances })
        wait()
      }, alternation)
    }
    wait()
    return () => stopTimer(timer)
  }, [view])
}
