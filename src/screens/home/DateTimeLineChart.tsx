import { observer } from 'mobx-react-lite'
import { now } from '../../common/clock'
import { getDateStart, onCompanyClock } from '../../common/dates'
import { t, type TextKey } from '../../common/texts'
import type { EfficiencySeries, VolumeSeries } from '../../model/combined/RangeCombined'
import { TimeChart } from '../../ui/chart'
import type { ChartPoint } from './ChartDataTransformer'
import { chooseTicks, getAxisDate, placeToday } from './timeAxis'

export interface SeriesConfig {
  /** Written after every value. */
  unit: string
  series: { name: VolumeSeries | EfficiencySeries; label: TextKey }[]
}

interface DateTimeLineChartProps {
  title: string
  seriesConfig: SeriesConfig
  points: ChartPoint[]
}

/** A chart of whole numbers from 0 up, day by day. */
export const DateTimeLineChart = observer(function DateTimeLineChart({
  title,
  seriesConfig: { unit, series },
  points,
}: DateTimeLineChartProps) {
  const times = points.map(({ time }) => time)
  const today = getDateStart(onCompanyClock(now())).getTime()
  return (
    <TimeChart
      label={title}
      points={points}
      series={series.map(({ name, label }) => ({ name, label: t(label) }))}
      formatValue={(value) => `${value}${unit}`}
      formatTime={getAxisDate}
      ticks={chooseTicks(times, today)}
      today={placeToday(times, today)}
      values={[0, 'auto']}
      wholeValues
    />
  )
})
