import { observer } from 'mobx-react-lite'
import { compareDays } from '../../../common/dates'
import { t } from '../../../common/texts'
import { vl } from '../../../common/vl'
import { getTeamColor, TeamDot } from '../day'
import { getPresentTime } from '../presentTime'
import type { WeekBoard } from '../WeekBoard'
import { VisitPlanWeeklyRowCellVisit } from './VisitPlanWeeklyRowCellVisit'
import classes from './VisitPlanWeeklyView.module.css'
import type { WeekRow } from './weekRows'

interface VisitPlanWeeklyRowProps {
  board: WeekBoard
  row: WeekRow
}

/** One carer's week. The row is observed as a whole; its boxes are plain elements. */
export const VisitPlanWeeklyRow = observer(function VisitPlanWeeklyRow({
  board,
  row: { lane, cells, height },
}: VisitPlanWeeklyRowProps) {
  const time = getPresentTime()
  const { carer, carerId } = lane
  const name = vl.nurseCollection?.findDistinctName(carerId)
  return (
    <div className={classes.row} style={{ minHeight: height }} data-carer={carerId}>
      <div className={classes.carer} title={name}>
        <TeamDot color={carer && getTeamColor(carer, board.selectedTeams)} />
        <span>{name}</span>
      </div>
      {cells.map(({ dayStart, absences, visits, hasWorkShifts }) => (
        <div
          key={dayStart.getTime()}
          className={classes.cell}
          data-off={!hasWorkShifts || undefined}
          data-today={compareDays(dayStart, time) || undefined}
        >
          {absences.map((absence) => (
            <div key={absence.id} className={classes.absence}>
              {absence.getDescription() || t('interruptions.interruption')}
            </div>
          ))}
          {visits.map((visit) => VisitPlanWeeklyRowCellVisit({ board, visit, carerId, time }))}
        </div>
      ))}
    </div>
  )
})
