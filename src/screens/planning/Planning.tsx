import { ActionIcon, Menu, SegmentedControl, Slider, Tooltip } from '@mantine/core'
import { IconDots } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { now } from '../../common/clock'
import {
  getDateFromModelDateString,
  getDateStart,
  getDateString,
  getModelDateString,
  getWeekEnd,
  getWeekStart,
} from '../../common/dates'
import type { ScreenProps } from '../../common/screenProps'
import { t } from '../../common/texts'
import { vl } from '../../common/vl'
import { DateField, DateSteps } from '../../ui/dates'
import { PageTitle } from '../../ui/PageTitle'
import { DayBoardView, PlanningPage, type DayView } from './day'
import classes from './Planning.module.css'
import { getHourWidth } from './timeAxis'
import {
  AssignmentTools,
  CurrentlyRunningOptimizationView,
  ReleaseAllItem,
  VisitPlanShowReportedTimesView,
} from './tools'
import { WeekBoard } from './WeekBoard'
import { WeekBoardView } from './week'

declare module '../../common/screenProps' {
  interface ScreenProps {
    planning: { queryParams: Record<string, string | undefined> }
  }
}

/** The planning board: a day or a week of all carers, and the tools that assign visits. */
export default observer(function Planning({ queryParams }: ScreenProps['planning']) {
  const [page] = useState(() => new PlanningPage(queryParams))
  useEffect(() => page.open(), [page])
  const { board, view, date } = page
  const title = view
    ? getDateString(date)
    : [getWeekStart(date), getWeekEnd(date)].map((day) => getDateString(day)).join('-')
  return (
    <div className={classes.screen}>
      <PageTitle>{t('nav.visits')}</PageTitle>
      <h1 className={classes.printTitle}>{title}</h1>
      <div className={`${classes.bar} doNotPrint`}>
        <SegmentedControl
          className={classes.wide}
          value={page.mode}
          onChange={(mode) => void page.setMode(mode === 'week' ? 'week' : 'day')}
          data={[
            { value: 'day', label: t('form.schedule.day') },
            { value: 'week', label: t('form.schedule.week') },
          ]}
        />
        <div className={classes.date}>
          <DateSteps onTurn={(direction) => void page.turn(direction)}>
            <DateField
              aria-label={t('visits.date')}
              value={getModelDateString(date)}
              onChange={(day) => void page.setDate(getDateFromModelDateString(day) ?? getDateStart(now()))}
              showDate
            />
          </DateSteps>
        </div>
        <div className={`${classes.state} ${classes.wide}`}>
          {view && <CurrentlyRunningOptimizationView board={view.board} />}
        </div>
        <div className={`${classes.tools} ${classes.wide}`}>
          {view && <Zoom view={view} />}
          <AssignmentTools key={page.mode} board={board} />
          <Menu closeOnItemClick>
            <Menu.Target>
              <ActionIcon aria-label={t('functions.actions')}>
                <IconDots />
              </ActionIcon>
            </Menu.Target>
            <Menu.Dropdown>
              <PrintItem page={page} />
              <ReleaseAllItem board={board} />
              {view && (
                <>
                  <Menu.Divider />
                  <VisitPlanShowReportedTimesView
                    isOn={view.showsReportedTimes}
                    onChange={(showsReportedTimes) => view.set({ showsReportedTimes })}
                  />
                </>
              )}
            </Menu.Dropdown>
          </Menu>
        </div>
      </div>
      {view && <DayBoardView view={view} />}
      {board instanceof WeekBoard && <WeekBoardView board={board} />}
    </div>
  )
})

const PrintItem = observer(function PrintItem({ page: { view, board } }: { page: PlanningPage }) {
  if (!view) return <Menu.Item onClick={() => window.print()}>{t('visits.print weekly view')}</Menu.Item>
  const team = board.team === 'all' ? '' : `/${board.team}`
  const roster = `visitroster/${board.startDate.getTime()}${team}`
  if (!vl.router?.hasScreen(roster)) return null
  return (
    <Menu.Item component="a" href={`#${roster}`} target="_blank">
      {t('visits.print visit roster all')}
    </Menu.Item>
  )
})

/** How wide an hour is, from 30 to 200 % of the usual. */
const Zoom = observer(function Zoom({ view }: { view: DayView }) {
  const usual = getHourWidth(1)
  return (
    <Tooltip label={t('visits.zoom')}>
      <div className={classes.zoom}>
        <span>0%</span>
        <Slider
          w={116}
          size={4}
          min={30}
          max={200}
          step={10}
          label={null}
          thumbLabel={t('visits.zoom')}
          value={Math.round((view.hourWidth / usual) * 100)}
          onChange={(percentage) => view.set({ hourWidth: getHourWidth(percentage / 100) })}
        />
        <span>100%</span>
      </div>
    </Tooltip>
  )
})
