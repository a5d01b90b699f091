import { Anchor, Paper, Title } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { useEffect } from 'react'
import { startTimer, stopTimer } from '../../../common/clock'
import { TIME_SECOND } from '../../../common/constants'
import { getDateString, getModelDateString, getShortTimeString } from '../../../common/dates'
import { t } from '../../../common/texts'
import { vl } from '../../../common/vl'
import { Empty } from '../../../ui/Loadable'
import { DataTable, type Column } from '../../../ui/table'
import { useLoaded } from '../../../ui/useLoaded'
import { useShared } from '../../../ui/useShared'
import {
  runningOptimizations,
  type CurrentlyRunningOptimizationModel,
} from './CurrentlyRunningOptimizationCollection'

declare module '../../../common/screenProps' {
  interface ScreenProps {
    optimize: NoProps
  }
}

const lookAgain = 10 * TIME_SECOND

/** The smart assignments that the back end is working on, each with a link to its day on the board. */
const RunningAssignments = observer(function RunningAssignments() {
  const teams = useShared('teamCollection')
  const { reload, isLoading, ...running } = useLoaded('running', async () => {
    await runningOptimizations.fetch()
    return runningOptimizations.models.slice()
  })
  useEffect(() => {
    if (isLoading) return undefined
    const timer = startTimer(reload, lookAgain)
    return () => stopTimer(timer)
  })
  return (
    <Paper p="lg" m="lg">
      <Title order={1} size="h2" mb="md">
        {t('optimization.under way')}
      </Title>
      <DataTable
        of={{ ...running, reload, isLoading, data: teams.data && running.data }}
        columns={columns()}
        keyOf={(job) => `${job.getStartDate()}/${job.getTeamIds()}/${job.getStartedAtDate()}`}
        empty={<Empty>{t('optimization.none under way')}</Empty>}
      />
    </Paper>
  )
})

const columns = (): Column<CurrentlyRunningOptimizationModel>[] => [
  {
    name: 'day',
    label: t('visits.date'),
    value: (job) => job.getStartDate(),
    show: (job) => {
      const date = job.getStartDate()!
      // The board shows one team, or all.
      const teams = job.getTeamIds() ?? []
      const board = `visits/${getModelDateString(date)}/${teams.length === 1 ? teams[0] : 'all'}`
      // Client coordinators have no board.
      if (!vl.router?.hasScreen(board)) return getDateString(date)
      return <Anchor href={`#${board}`}>{getDateString(date)}</Anchor>
    },
  },
  {
    name: 'teams',
    label: t('people.client.teams'),
    value: (job) =>
      job
        .getTeamIds()
        ?.map((id) => vl.teamCollection?.get(id)?.getName())
        .join(', ') ?? t('optimization.all teams'),
  },
  {
    name: 'started',
    label: t('optimization.started at'),
    value: (job) => job.getStartedAtDate(),
    show: (job) => getShortTimeString(job.getStartedAtDate(), '-'),
  },
]

export default RunningAssignments
