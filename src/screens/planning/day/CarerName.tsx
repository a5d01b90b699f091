import { IconBan, IconStar, IconStarFilled } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { toTightDistanceString } from '../../../common/distances'
import { t } from '../../../common/texts'
import { vl } from '../../../common/vl'
import type { Match } from '../../../model/client/carerMatch'
import { getScaledValue, getTravelDistance, getVisitsWithBadLocation } from '../faceTime'
import type { Lane } from '../Lane'
import { CarerMenu } from './CarerMenu'
import classes from './CarerName.module.css'
import type { DayView } from './DayView'
import { ShiftEditor } from './ShiftEditor'
import { getTeamColor, TeamDot } from './TeamDot'

interface CarerNameProps {
  lane: Lane
  view: DayView
}

/** The head of a carer's row: the name, and how full the day is. A click opens the carer's menu. */
export const CarerName = observer(function CarerName({ lane, view }: CarerNameProps) {
  const { carer, carerId } = lane
  const Element = view.isReadOnly ? 'div' : 'button'
  const isOpen = view.menuOf === carerId
  const name = vl.nurseCollection?.findDistinctName(carerId) ?? t('general.loading')
  return (
    <div className={classes.cell}>
      <Element
        className={classes.name}
        {...(!view.isReadOnly && {
          type: 'button',
          'aria-haspopup': 'menu',
          'aria-expanded': isOpen,
          onClick: () => view.set({ menuOf: isOpen ? null : carerId }),
        })}
      >
        <TeamDot color={carer && getTeamColor(carer, view.board.selectedTeams)} />
        <span className={classes.text} title={name}>
          {name}
        </span>
        <Figure lane={lane} view={view} />
      </Element>
      {isOpen && <CarerMenu lane={lane} view={view} />}
      {view.shiftOf === carerId && <ShiftEditor lane={lane} view={view} />}
    </div>
  )
})

/** How full the day is or how far the carer travels; during a drag, how well the carer suits the visit. */
const Figure = observer(function Figure({ lane, view }: CarerNameProps) {
  const match = view.dragged?.matches.get(lane.carerId)
  if (match !== undefined) return <MatchGuide match={match} />
  const { visits } = lane
  if (view.showsDistances) {
    const isIncomplete = getVisitsWithBadLocation(visits).length > 0
    return (
      <span className={classes.figure} data-incomplete={isIncomplete || undefined}>
        {toTightDistanceString(getTravelDistance(visits))}
      </span>
    )
  }
  const percentage = lane.getFaceTime(view.showsReportedTimes)
  return (
    <span className={classes.figure}>
      {percentage}%<i style={{ background: getScaledValue(percentage) }} />
    </span>
  )
})

function MatchGuide({ match }: { match: Match }) {
  if (match === 'unwanted')
    return (
      <span className={classes.guide} data-match="bad">
        <IconBan />
      </span>
    )
  const isPreferred = match === 'preferred'
  const stars = isPreferred ? 3 : match
  return (
    <span className={classes.guide} data-match={isPreferred ? 'preferred' : undefined}>
      {[1, 2, 3].map((star) => (star <= stars ? <IconStarFilled key={star} /> : <IconStar key={star} />))}
    </span>
  )
}
