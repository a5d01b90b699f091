import { computed } from 'mobx'
import { observer } from 'mobx-react-lite'
import { useEffect, useRef, useState } from 'react'
import { now } from '../../../common/clock'
import { compareDays, getModelDateString, getShortDateString } from '../../../common/dates'
import { t, type TextKey } from '../../../common/texts'
import { vl } from '../../../common/vl'
import { trackTiming } from '../../../platform/analytics'
import { AlertArea } from '../../../ui/AlertArea'
import { Empty, SkeletonRows } from '../../../ui/Loadable'
import { RetryButton } from '../../../ui/RetryButton'
import { VisitHover } from '../../schedule'
import { isWithoutCarers, NoCarers } from '../NoCarers'
import { getPresentTime } from '../presentTime'
import { useShownRows } from '../useShownRows'
import { getWarnings } from '../visitState'
import type { WeekBoard } from '../WeekBoard'
import classes from './VisitPlanWeeklyView.module.css'
import { readCellName } from './VisitPlanWeeklyRowCellVisit'
import { VisitPlanWeeklyRow } from './VisitPlanWeeklyRow'
import { findRows, getWeekRows } from './weekRows'

/** A week of all carers: a row for each, with what they have on each day. */
export const VisitPlanWeeklyView = observer(function VisitPlanWeeklyView({ board }: { board: WeekBoard }) {
  const [layout] = useState(() => computed(() => getWeekRows(board)))
  const rows = layout.get()
  const area = useRef<HTMLDivElement>(null)
  const { first, last } = useShownRows(area, rows.length, (from, until) => findRows(rows, from, until))
  const today = getPresentTime()
  useTiming(board.state)

  const isReady = board.state === 'ready'
  const total = rows.length ? rows.at(-1)!.top + rows.at(-1)!.height : 0
  return (
    <div ref={area} className={classes.area}>
      <div className={classes.head}>
        <div className={classes.corner}>
          {isReady && !rows.length ? t('visits.no nurses on duty') : t('people.carers')}
          {rows.length > 0 && ` (${rows.length})`}
        </div>
        {board.days.map((day) => (
          <a
            key={day.getTime()}
            className={classes.day}
            href={`#visits?date=${getModelDateString(day)}`}
            data-today={compareDays(day, today) || undefined}
          >
            {t(`calendar.weekday_short_${day.getDay()}` as TextKey)} {getShortDateString(day)}
          </a>
        ))}
      </div>
      {board.state === 'loading' && <SkeletonRows count={12} height={48} />}
      {board.state === 'failed' && (
        <AlertArea button={<RetryButton onClick={() => void board.reload()} />}>
          {t('visits.error loading content')}
        </AlertArea>
      )}
      {isReady &&
        !rows.length &&
        (isWithoutCarers() ? <NoCarers /> : <Empty>{t('visits.no nurses on duty')}</Empty>)}
      <div className={classes.gap} style={{ height: rows[first]?.top ?? 0 }} />
      {rows.slice(first, last).map((row) => (
        <VisitPlanWeeklyRow key={row.lane.carerId} board={board} row={row} />
      ))}
      <div className={classes.gap} style={{ height: total - (rows[last]?.top ?? total) }} />
      <VisitHover area={area} getSummary={(box) => getSummary(board, box)} />
    </div>
  )
})

function getSummary(board: WeekBoard, box: HTMLElement) {
  const { carerId, visitId } = readCellName(box.dataset.box)
  const visit = board.laneOf(carerId).visits.find(({ id }) => id === visitId)
  if (!visit) return null
  const { isWorkingBetween } = board
  return {
    model: visit,
    clientName: vl.clientCollection?.findDistinctName(visit.getClientId()),
    nurseId: carerId,
    warnings: getWarnings(visit, { carerId, isWorkingBetween, time: getPresentTime() }),
  }
}

function useTiming(state: WeekBoard['state']) {
  const begun = useRef<number | null>(null)
  useEffect(() => {
    if (state === 'loading') begun.current = now()
    if (state !== 'ready' || begun.current === null) return
    trackTiming('Manager', 'Visit plan weekly view', now() - begun.current)
    begun.current = null
  }, [state])
}
