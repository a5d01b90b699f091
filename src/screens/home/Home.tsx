import { Paper, Title } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { useState, useSyncExternalStore } from 'react'
import { now } from '../../common/clock'
import { getDateStart, getDayAfter } from '../../common/dates'
import { reqres, vent } from '../../common/events'
import { t } from '../../common/texts'
import { vl } from '../../common/vl'
import { getCarerSummaries, getClientSummaries } from '../../model/sharedData'
import { VisitRangeCollection } from '../../model/visit/VisitRangeCollection'
import { WorkSlotCollection } from '../../model/work/WorkSlotCollection'
import { Loadable } from '../../ui/Loadable'
import { PageTitle } from '../../ui/PageTitle'
import { useLoaded } from '../../ui/useLoaded'
import { CarerVisitsMap } from './CarerVisitsMap'
import { DoubleChartPanelView } from './DoubleChartPanelView'
import classes from './home.module.css'
import { FirstSteps } from './FirstSteps'
import { HomeCarerListView } from './HomeCarerListView'
import { getCarersWorkingToday, type HomeDay } from './workingToday'

declare module '../../common/screenProps' {
  interface ScreenProps {
    home: NoProps
  }
}

const teamOfMenu = () => reqres.request('menu:selectedTeam') || 'all'

const followTeam = (told: () => void) => vent.on('menu:selectedTeam', told)

async function loadDay(startTime: Date): Promise<HomeDay> {
  const range = { startTime, endTime: getDayAfter(startTime, 1) }
  // Load the clients too, because the map's markers name them.
  const [carers, visits, workSlots] = await Promise.all([
    getCarerSummaries(),
    new VisitRangeCollection([], { ...range, orderByTime: true }).fetch(),
    new WorkSlotCollection([], range).fetch(),
    getClientSummaries(),
  ])
  return { carers, visits, workSlots }
}

/** The office's home page: figures around today, and who works today. Left open, it keeps showing that day. */
export default observer(function Home() {
  const [today] = useState(() => getDateStart(now()))
  const team = useSyncExternalStore(followTeam, teamOfMenu)
  const day = useLoaded('today', () => loadDay(today))
  const isNew = day.data && !(day.data.carers.length && vl.clientCollection?.length)
  return (
    <>
      <PageTitle>{t('nav.home')}</PageTitle>
      <div className={classes.page}>
        {isNew ? <FirstSteps /> : <DoubleChartPanelView team={team} />}
        <Paper component="section">
          <header className={classes.head}>
            <Title order={2} size="h3">
              {t('home.working today')}
            </Title>
          </header>
          <Loadable of={day}>
            {(loaded) => {
              const carers = getCarersWorkingToday(loaded, team)
              return (
                <div className={classes.today}>
                  <div className={classes.list}>
                    <HomeCarerListView carers={carers} />
                  </div>
                  <CarerVisitsMap carers={carers} visits={loaded.visits} />
                </div>
              )
            }}
          </Loadable>
        </Paper>
      </div>
    </>
  )
})
