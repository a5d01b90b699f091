import { Loader } from '@mantine/core'
import { useMergedRef } from '@mantine/hooks'
import { observer } from 'mobx-react-lite'
import {
  useCallback,
  useEffect,
  useLayoutEffect,
  useMemo,
  useRef,
  useState,
  type CSSProperties,
  type MouseEvent,
  type RefObject,
} from 'react'
import { now } from '../../../common/clock'
import { EUserRoleCarer, EUserRoleContact } from '../../../common/constants'
import { getDayAfter, getShortTimeStringFromTimestamp, getWeekStart } from '../../../common/dates'
import { vent } from '../../../common/events'
import { t } from '../../../common/texts'
import { vl } from '../../../common/vl'
import { Client } from '../../../model/client/Client'
import { loadShared, type SharedList } from '../../../model/sharedData'
import type { User } from '../../../model/user/User'
import type { Visit } from '../../../model/visit/Visit'
import { AlertArea } from '../../../ui/AlertArea'
import { useDragArea } from '../../../ui/drag'
import { RetryButton } from '../../../ui/RetryButton'
import { useRefresh } from '../../../ui/useRefresh'
import type { CalendarKind } from './boxRights'
import { atMinute, getDayIndex, getPressedMinutes, isOnShownDay, type ShownDays } from './calendarTime'
import { getCalendarDrags } from './calendarDrags'
import classes from './ClientScheduleComponent.module.css'
import { openNewAt, openVisit } from './openVisit'
import { getFirstHour, placeVisits } from './placeVisits'
import { VisitCalendarItem, VisitSlotCalendarItem } from './VisitBoxes'
import { VisitHover } from './VisitHover'
import { Interruptions } from './Interruptions'
import { Day, Heads, Hours } from './WeekGrid'
import { WeekVisits } from './WeekVisits'

declare module '../../../common/events' {
  interface Events {
    /** Fired when the calendar of a client or carer shows the days from this one on. */
    'clientCalendar:setDate': [firstDay: Date]
  }
}

export interface ClientScheduleComponentProps {
  person: Client | User<any>
  /** How many days are shown, always whole weeks. */
  size: number
  /** A day of the first week. If there is no room for the whole week, this day is the first in view. */
  date: Date
  mobile?: boolean
}

/** The lists with the names for the boxes. A user who may not load one does without it. */
const sharedLists: SharedList[] = [
  'clientCollection',
  'nurseCollection',
  'holidayCollection',
  'serviceCollection',
  'compliancesCollection',
  'customVisitLocationCollection',
  'userCollection',
]
const notForContacts: SharedList[] = ['clientCollection', 'userCollection']

/** The hours of some weeks, with all that is planned for one client or carer. */
export const ClientScheduleComponent = observer(function ClientScheduleComponent({
  person,
  size,
  date,
  mobile,
}: ClientScheduleComponentProps) {
  const mode = person instanceof Client ? 'client' : 'nurse'
  const kind = useMemo<CalendarKind>(() => ({ mode, mobile }), [mode, mobile])
  const [week] = useState(() => new WeekVisits(mode, person.id!))
  const chosen = date.getTime()
  const monday = getWeekStart(chosen).getTime()
  const days = useMemo<ShownDays>(() => ({ first: new Date(monday), size }), [monday, size])
  const hourHeight = vl.phoneApp ? 96 : 60

  useEffect(() => {
    for (const name of sharedLists)
      if (vl.userRole !== EUserRoleContact || !notForContacts.includes(name))
        loadShared(name).catch(() => undefined)
  }, [])
  useEffect(() => void week.show(days), [week, days])
  // For example when an absence has released visits, or given them to others.
  useEffect(() => vent.on('visits:needsUpdating', week.load), [week])
  useRefresh(week.refresh)
  useEffect(() => vent.fire('clientCalendar:setDate', new Date(monday)), [chosen, monday])

  const frame = useRef<HTMLDivElement>(null)
  const area = useRef<HTMLDivElement>(null)
  const grid = useRef<HTMLDivElement>(null)
  const { visits } = week
  const boxes = useMemo(() => placeVisits(visits, days), [visits, days])
  const findVisit = (key: string | undefined) => boxes.find((box) => box.key === key)?.visit
  const dragArea = useDragArea({
    ...getCalendarDrags({ week, days, kind, hourHeight, findVisit, grid }),
    fixed: { left: 50, top: 34 },
  })
  const areaRef = useMergedRef(area, dragArea)

  useFullHeight(frame)
  // While loading or after a failure, an empty list doesn't mean that there are no visits.
  const isKnown = visits.length > 0 || !(week.isLoading || week.hasFailed)
  const isPlaced = useRef(false)
  useLayoutEffect(() => {
    // Only once, so that the calendar stays where the user has scrolled.
    if (area.current && !isPlaced.current) area.current.scrollTop = getFirstHour(boxes) * hourHeight
    isPlaced.current ||= isKnown
  }, [hourHeight, boxes, isKnown])
  useLayoutEffect(() => {
    const column = grid.current?.children[getDayIndex(monday, chosen)] as HTMLElement | undefined
    if (area.current && column) area.current.scrollLeft = column.offsetLeft
  }, [monday, chosen])

  const mayPlan = vl.userRole !== EUserRoleCarer && vl.userRole !== EUserRoleContact
  function press(event: MouseEvent<HTMLElement>, day: Date) {
    if (!mayPlan || event.target !== event.currentTarget) return
    const start = atMinute(day, getPressedMinutes(event.nativeEvent.offsetY, hourHeight))
    openNewAt(person, start, week.load)
  }
  const open = useCallback((visit: Visit) => openVisit(visit, kind, week.load), [kind, week])

  const isTodayShown = isOnShownDay(days, now())
  const width = vl.phoneApp ? 156 : size === 28 ? 44 : 90
  return (
    <div
      ref={frame}
      className={`${classes.frame} printBroad`}
      data-phone={vl.phoneApp || undefined}
      style={{ '--size': size, '--day-width': `${width}px` } as CSSProperties}
    >
      {week.hasFailed && (
        <AlertArea button={<RetryButton onClick={week.load} />}>
          {t('clients.calendar.fetch failed')}
        </AlertArea>
      )}
      <div ref={areaRef} className={classes.scroll} tabIndex={0}>
        <div className={classes.grid}>
          <div className={classes.corner}>
            {week.isLoading && <Loader size={18} aria-label={t('general.loading')} role="status" />}
          </div>
          <Heads days={days} />
          <Hours days={days} />
          <div ref={grid} className={classes.days}>
            {Array.from({ length: size }, (_, index) => {
              const day = getDayAfter(days.first, index)
              return (
                <Day key={index} {...{ day, isTodayShown }} isPlannable={mayPlan} onPress={press}>
                  <Interruptions person={person} days={days} day={index} hourHeight={hourHeight} />
                  {boxes
                    .filter((box) => box.day === index)
                    .map((box) => {
                      const Item = box.visit.isAllocated() ? VisitCalendarItem : VisitSlotCalendarItem
                      const nurseId = mode === 'nurse' ? person.id! : undefined
                      const isSaving = week.saving.has(box.visit)
                      return <Item key={box.key} {...{ box, kind, nurseId, isSaving }} onOpen={open} />
                    })}
                </Day>
              )
            })}
          </div>
        </div>
      </div>
      <div className={classes.summary}>
        {t('nurses.completed work hours')}:{' '}
        <strong>{isKnown ? getShortTimeStringFromTimestamp(week.completedTime) : '-'}</strong>
      </div>
      <VisitHover
        area={area}
        getSummary={(element) => {
          const model = findVisit(element.dataset.box)
          if (!model) return null
          return {
            model,
            placement: 'left',
            nurseId: mode === 'nurse' ? person.id : null,
            clientName:
              mode === 'client'
                ? person.getFullName()
                : vl.clientCollection?.findDistinctName(model.getClientId()),
          }
        }}
      />
    </div>
  )
})

/** Lets the calendar end with the window, wherever it begins on the page. */
function useFullHeight(frame: RefObject<HTMLElement | null>) {
  useLayoutEffect(() => {
    const { current } = frame
    if (!current) return
    const top = current.getBoundingClientRect().top + window.scrollY
    current.style.setProperty('--top', `${Math.ceil(top)}px`)
  }, [frame])
}
