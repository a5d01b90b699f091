import { observer } from 'mobx-react-lite'
import type { CSSProperties, MouseEvent, ReactNode } from 'react'
import { now } from '../../../common/clock'
import {
  compareDays,
  getDateStart,
  getDayAfter,
  getShortDateString,
  getShortTimeString,
} from '../../../common/dates'
import { t } from '../../../common/texts'
import { vl } from '../../../common/vl'
import { useCurrentTime } from '../../../ui/time/useCurrentTime'
import { columnHours, getClockMinutes, isOnShownDay, type ShownDays } from './calendarTime'
import classes from './ClientScheduleComponent.module.css'

const isHoliday = (day: Date) => day.getDay() === 0 || !!vl.holidayCollection?.isDatePublicHoliday(day)

const getWeekday = (day: Date) => t('calendar.weekday_short', { context: day.getDay() })
const getDayName = (day: Date) => `${getWeekday(day)} ${getShortDateString(day)}`

/** The names of the days. Four weeks show only the dates of each week, except on the phone, where the columns stay wide. */
export const Heads = observer(function Heads({ days: { first, size } }: { days: ShownDays }) {
  const step = size === 28 && !vl.phoneApp ? 7 : 1
  return Array.from({ length: size / step }, (_, index) => {
    const day = getDayAfter(first, index * step)
    const isWeek = step > 1
    return (
      <div
        key={index}
        className={classes.head}
        style={{ gridColumn: `span ${step}` }}
        data-holiday={(!isWeek && isHoliday(day)) || undefined}
        data-today={(!isWeek && compareDays(day, now())) || undefined}
      >
        {isWeek ? `${getShortDateString(day)} - ${getShortDateString(getDayAfter(day, 6))}` : getDayName(day)}
      </div>
    )
  })
})

export const Hours = observer(function Hours({ days }: { days: ShownDays }) {
  const isTodayShown = isOnShownDay(days, now())
  useCurrentTime(isTodayShown)
  return (
    <div className={classes.hours}>
      {Array.from({ length: columnHours }, (_, hour) => (
        <div key={hour} className={classes.hour} data-next={hour >= 24 || undefined}>
          {!(isTodayShown && isCoveredByNow(hour)) && `${hour % 24}:00`}
        </div>
      ))}
      {isTodayShown && (
        <div className={classes.now} style={{ top: getTopOfNow() }}>
          {getShortTimeString(now())}
        </div>
      )}
    </div>
  )
})

const getMinutesOfNow = () => getClockMinutes(getDateStart(now()), now())
const getTopOfNow = () => `calc(${getMinutesOfNow()} * var(--minute))`

/** Whether the label of the current time would cover that of the hour. */
function isCoveredByNow(hour: number) {
  const past = getMinutesOfNow() - hour * 60
  return past > -10 && past < 28
}

interface DayProps {
  day: Date
  /** Whether today is one of the shown days: the line of the current time then runs through all of them. */
  isTodayShown: boolean
  isPlannable: boolean
  onPress: (event: MouseEvent<HTMLElement>, day: Date) => void
  children: ReactNode
}

/** A day's column. A click on free time plans something there. */
export const Day = observer(function Day({ day, isTodayShown, isPlannable, onPress, children }: DayProps) {
  return (
    <div
      className={classes.day}
      data-name={getDayName(day)}
      style={{ '--weekday': `"${getWeekday(day)} "` } as CSSProperties}
      data-holiday={isHoliday(day) || undefined}
      data-today={compareDays(day, now()) || undefined}
      data-plannable={isPlannable || undefined}
      onClick={(event) => onPress(event, day)}
    >
      {isTodayShown && <NowLine />}
      {children}
    </div>
  )
})

const NowLine = observer(function NowLine() {
  useCurrentTime(true)
  return <div className={classes.line} style={{ top: getTopOfNow() }} />
})
