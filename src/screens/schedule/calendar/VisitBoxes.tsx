import { Loader } from '@mantine/core'
import {
  IconCalendar,
  IconCheck,
  IconPlayerPlayFilled,
  IconRepeat,
  IconUserFilled,
} from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import type { CSSProperties, ReactNode } from 'react'
import { getShortDateString, getShortTimeString } from '../../../common/dates'
import { t } from '../../../common/texts'
import { vl } from '../../../common/vl'
import { EVisitStatusCancelled } from '../../../model/visit/constants'
import type { Visit } from '../../../model/visit/Visit'
import { getVisitLook } from '../../../model/visit/visitLines'
import { translateVisitStatus } from '../../../model/visit/visitTexts'
import { ServiceIcon } from '../../day'
import { getBoxRights, type CalendarKind } from './boxRights'
import { atMinute } from './calendarTime'
import { getDrawnSpan, getSides, type VisitBox } from './placeVisits'
import classes from './VisitBoxes.module.css'

export interface BoxProps {
  box: VisitBox
  kind: CalendarKind
  /** In a carer's week, the carer whose own status is shown. */
  nurseId?: number
  isSaving: boolean
  onOpen: (visit: Visit) => void
}

/** A visit with its carer, or a carer task. */
export const VisitCalendarItem = observer(function VisitCalendarItem(props: BoxProps) {
  const { visit } = props.box
  const status = visit.getStatus(props.nurseId)
  const look = getVisitLook(status)
  const title = getTitle(visit, props.kind, status === EVisitStatusCancelled)
  const carers = visit.actualNumberOfCarers()
  return (
    <Box
      {...props}
      title={title}
      state={
        look === 'complete' || look === 'started'
          ? translateVisitStatus(status, visit.getPlannedStartTime(), visit.getCarerId())
          : undefined
      }
      className={classes.visit}
      look={visit.isTask() ? (look ?? 'task') : look}
    >
      <div className={classes.title}>
        {visit.isTask() && <IconCalendar />}
        {look === 'complete' && <IconCheck />}
        {look === 'started' && <IconPlayerPlayFilled />}
        <span>{title}</span>
      </div>
      <Pictures visit={visit} carers={carers} />
      <div className={classes.description}>{visit.getDescription()}</div>
    </Box>
  )
})

/** A visit without a carer: its whole window, with the time that it takes at the top. */
export const VisitSlotCalendarItem = observer(function VisitSlotCalendarItem(props: BoxProps) {
  const { visit } = props.box
  const carers = visit.getRequiredUsers() ?? 1
  const isReadOnly = getBoxRights(visit, props.kind).isReadOnly
  return (
    <Box
      {...props}
      title={t('visits.status unassigned')}
      className={classes.slot}
      look={isReadOnly ? 'readOnly' : undefined}
    >
      <div className={classes.onPaper}>{t('visits.status unassigned')}</div>
      <div className={classes.duration} style={{ '--duration': visit.getDuration() } as CSSProperties}>
        <Pictures visit={visit} carers={carers} isRepeated={!!visit.getRecurrence()?.frequency} />
        <div className={classes.description}>{visit.getDescription()}</div>
      </div>
    </Box>
  )
})

function getTitle(visit: Visit, { mode }: CalendarKind, isCancelled: boolean) {
  if (visit.isTask()) return visit.getTaskType().taskName ?? ''
  if (isCancelled) return t('visits.cancellation.cancelled capitals')
  const people = mode === 'client' ? vl.nurseCollection : vl.clientCollection
  const name = people?.findDistinctName(mode === 'client' ? visit.getCarerId() : visit.getClientId())
  // While the list is loading, a missing name is no error.
  return name || (people?.fetchTime ? t('general.errors.error loading content') : '')
}

interface PicturesProps {
  visit: Visit
  carers: number
  isRepeated?: boolean
}

const Pictures = observer(function Pictures({ visit, carers, isRepeated }: PicturesProps) {
  const services = (visit.get('services') ?? []).map((id) => vl.serviceCollection?.get(id))
  if (!services.length && !isRepeated && carers < 2) return null
  return (
    <div className={classes.pictures}>
      <div className={classes.services}>
        {isRepeated && <IconRepeat />}
        {services.map((service) => service && <ServiceIcon key={service.id} service={service} isAlone />)}
      </div>
      {carers > 1 && (
        <span className={classes.carers}>
          <IconUserFilled />
          {carers}
        </span>
      )}
    </div>
  )
})

interface FrameProps extends BoxProps {
  title: string
  /** What the colour of the box means. */
  state?: string
  className: string | undefined
  look: string | undefined
  children: ReactNode
}

const Box = observer(function Box({
  box,
  kind,
  isSaving,
  onOpen,
  title,
  state,
  className,
  look,
  children,
}: FrameProps) {
  const { opens, moves } = getBoxRights(box.visit, kind)
  const { left, width } = getSides(box.place)
  const { start, end } = getDrawnSpan(box.visit)!
  const Element = opens ? 'button' : 'div'
  const weekday = t('calendar.weekday_short', { context: new Date(start).getDay() })
  const endTime = getShortTimeString(end)
  const about = [title, `${weekday} ${getShortDateString(start)}`, state].filter(Boolean).join(', ')
  return (
    <Element
      {...(opens && { type: 'button', onClick: () => !isSaving && onOpen(box.visit) })}
      aria-label={`${getShortTimeString(start)} - ${endTime} ${about}`}
      aria-busy={isSaving || undefined}
      className={`${classes.box} ${className}`}
      data-box={box.key}
      data-look={look}
      data-movable={moves || undefined}
      data-listed={box.isListed || undefined}
      style={
        {
          '--from': box.from,
          '--to': box.to,
          left: `${left}%`,
          width: `${width}%`,
          zIndex: box.place + (box.visit.isTask() ? 12 : 2),
        } as CSSProperties
      }
    >
      <strong className={classes.onPaper}>
        {getShortTimeString(atMinute(start, box.from))} - {endTime}
      </strong>
      {children}
      {isSaving && <Loader size={14} className={classes.saving} />}
      {moves && !isSaving && <span className={classes.edge} data-edge="bottom" />}
    </Element>
  )
})
