import { ActionIcon, Button } from '@mantine/core'
import { IconChevronLeft, IconChevronRight, IconRefresh } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { getDateString, getShortDateString } from '../../common/dates'
import { t, tKey } from '../../common/texts'
import classes from './DayHeader.module.css'

interface DayHeaderProps {
  startDate: Date
  isToday: boolean
  /** Shown below the date. */
  info?: string | null
  /** Whether the day is being loaded from the back end. */
  isRefreshing: boolean
  prevDay: () => void
  nextDay: () => void
  setToday: () => void
}

/** The shown day, with buttons for other days. */
export const DayHeader = observer(function DayHeader({
  startDate,
  isToday,
  info = null,
  isRefreshing,
  prevDay,
  nextDay,
  setToday,
}: DayHeaderProps) {
  const weekday = tKey(`calendar.weekday_short_${startDate.getDay()}`)
  return (
    <header className={classes.header} data-other-day={!isToday || undefined}>
      <ActionIcon className={classes.step} aria-label={t('functions.prev')} onClick={prevDay}>
        <IconChevronLeft size={30} />
      </ActionIcon>
      <div className={classes.day}>
        <h1 className={classes.date}>
          <span className={classes.long}>
            {weekday} {getDateString(startDate)}
          </span>
          <span className={classes.short}>
            {weekday} {getShortDateString(startDate)}
          </span>
          {isRefreshing && <IconRefresh size={20} className={classes.refreshing} aria-hidden />}
        </h1>
        {info !== null && <div className={classes.info}>{info}</div>}
      </div>
      {!isToday && (
        <Button h={48} px="sm" variant="default" onClick={setToday}>
          {t('general.today')}
        </Button>
      )}
      <ActionIcon className={classes.step} aria-label={t('functions.next')} onClick={nextDay}>
        <IconChevronRight size={30} />
      </ActionIcon>
    </header>
  )
})
