import { Paper, SegmentedControl, Text, Title } from '@mantine/core'
import { useMediaQuery } from '@mantine/hooks'
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { now } from '../../common/clock'
import { getDateStart, getDateString, getTimeString } from '../../common/dates'
import { t, type TextKey } from '../../common/texts'
import {
  VolumeRangeCombined,
  WorkEfficiencyRangeCombined,
  type CombinedAnswer,
} from '../../model/combined/RangeCombined'
import { Loadable, Spinner } from '../../ui/Loadable'
import { useLoaded, type Loaded } from '../../ui/useLoaded'
import { convertPercentageData, convertTimeData, type ChartModel } from './ChartDataTransformer'
import { DateTimeLineChart, type SeriesConfig } from './DateTimeLineChart'
import classes from './home.module.css'
import { getTimeWindow, timeSpans, type TimeSpan } from './timeAxis'

interface ChartDefinition {
  title: TextKey
  modelProto: typeof VolumeRangeCombined | typeof WorkEfficiencyRangeCombined
  dataTransformCallback: (answer: CombinedAnswer) => ChartModel
  seriesConfig: SeriesConfig
}

const chart1: ChartDefinition = {
  title: 'home.volume',
  modelProto: VolumeRangeCombined,
  dataTransformCallback: convertTimeData,
  seriesConfig: {
    unit: 'h',
    series: [
      { name: 'planned', label: 'home.planned volume' },
      { name: 'actual', label: 'home.actual volume' },
      { name: 'unassigned', label: 'home.unassigned volume' },
      { name: 'cancelled', label: 'home.cancelled volume' },
      { name: 'absences', label: 'home.absences volume' },
    ],
  },
}

const chart2: ChartDefinition = {
  title: 'home.face time',
  modelProto: WorkEfficiencyRangeCombined,
  dataTransformCallback: convertPercentageData,
  seriesConfig: {
    unit: '%',
    series: [
      { name: 'planned', label: 'home.planned face time' },
      { name: 'actual', label: 'home.actual face time' },
    ],
  },
}

interface Question {
  startDate: Date
  endDate: Date
  team: string
}

function useChart({ modelProto, dataTransformCallback }: ChartDefinition, question: Question) {
  const { startDate: startTime, endDate: endTime, team: selectedTeam } = question
  return useLoaded(`${selectedTeam}/${startTime.getTime()}/${endTime.getTime()}`, async () => {
    const answer = await new modelProto({ startTime, endTime, selectedTeam }).fetch()
    return dataTransformCallback(answer.toJSON())
  })
}

const labels: Record<TimeSpan, [wide: TextKey, narrow: TextKey]> = {
  '1mnth': ['charts.one month', 'charts.one month small'],
  '2wk': ['charts.two weeks', 'charts.two weeks small'],
  '1wk': ['charts.one week', 'charts.one week small'],
}

const windowOf = (timeSpan: TimeSpan) => ({ timeSpan, ...getTimeWindow(timeSpan, getDateStart(now())) })

/** The organisation's figures for the days around today, for the team chosen in the menu. */
export const DoubleChartPanelView = observer(function DoubleChartPanelView({ team }: { team: string }) {
  const [{ timeSpan, startDate, endDate }, setWindow] = useState(() => windowOf('2wk'))
  const isNarrow = useMediaQuery('(max-width: 48em)')
  const volume = useChart(chart1, { startDate, endDate, team })
  const efficiency = useChart(chart2, { startDate, endDate, team })
  const generatedAt = Math.max(volume.data?.generatedAt ?? 0, efficiency.data?.generatedAt ?? 0)
  return (
    <Paper component="section">
      <header className={classes.head}>
        <Title order={2} size="h3">
          {t('home.metrics')}
        </Title>
        <SegmentedControl
          aria-label={t('charts.time span')}
          data={timeSpans.map((value) => ({ value, label: t(labels[value][isNarrow ? 1 : 0]) }))}
          value={timeSpan}
          onChange={(value) => setWindow(windowOf(value))}
        />
      </header>
      <div className={classes.charts}>
        <Chart definition={chart1} data={volume} />
        <Chart definition={chart2} data={efficiency} />
      </div>
      <Text size="xs" c="dimmed" ta="center" pb="sm" mih="2lh">
        {generatedAt > 0 &&
          `${t('charts.generated time')}: ${getDateString(generatedAt)} - ${getTimeString(generatedAt)}`}
      </Text>
    </Paper>
  )
})

interface ChartProps {
  definition: ChartDefinition
  data: Loaded<ChartModel>
}

const Chart = observer(function Chart({ definition: { title, seriesConfig }, data }: ChartProps) {
  return (
    <div className={classes.chart}>
      <Title order={3} size="h4" mb="sm">
        {t(title)}
      </Title>
      <Loadable of={data} loading={<Spinner />}>
        {({ points }) => <DateTimeLineChart title={t(title)} seriesConfig={seriesConfig} points={points} />}
      </Loadable>
    </div>
  )
})
