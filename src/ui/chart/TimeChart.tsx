import '@mantine/charts/styles.layer.css'
import { LineChart } from '@mantine/charts'
import { UnstyledButton } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { getRoundTicks } from './getRoundTicks'
import classes from './TimeChart.module.css'

export interface TimeSeries {
  /** The field of the points that it shows. */
  name: string
  /** What the legend calls it. */
  label: string
  /** One of the chart colours, where its place doesn't choose it. */
  colour?: number
}

export interface TimeChartProps {
  /** What the chart shows, for screen readers. */
  label: string
  /** In the order of time; a series without a value at a point goes on at the next one. */
  points: readonly { time: number; [series: string]: number | null }[]
  series: readonly TimeSeries[]
  formatValue: (value: number) => string
  formatTime: (time: number) => string
  /** The times that stand below the chart; without them as many as fit. */
  ticks?: number[]
  /** All of them stand there, turned, so that many have room. */
  hasTurnedTicks?: boolean
  /** Where the chart begins and ends; without it with the points. */
  range?: [start: number, end: number]
  /** Where the value axis begins and ends; what is left out follows the values. */
  values?: [from: number | 'auto', to: number | 'auto']
  wholeValues?: boolean
  /** A line stands there, and what lies after it has a ground of its own. */
  today?: number | null
  height?: number
}

/** The library would set them straight again by its own place for them. */
const turnedTicks = {
  angle: -45,
  textAnchor: 'end',
  height: 56,
  interval: 0,
  tick: { fontSize: 12, fill: 'currentColor' },
} as const

/** A sixth series has the first colour again. */
const colourOf = (place: number) => `var(--vl-chart-${place % 5})`

/** Values over time, a line for each series. A click in the legend hides and shows one. */
export const TimeChart = observer(function TimeChart({
  label,
  points,
  series,
  formatValue,
  formatTime,
  ticks,
  hasTurnedTicks = false,
  range,
  values = ['auto', 'auto'],
  wholeValues = false,
  today,
  height = 340,
}: TimeChartProps) {
  const [hidden, setHidden] = useState<readonly string[]>([])
  const lines = series.map((one, place) => ({ ...one, color: colourOf(one.colour ?? place) }))
  const last = points.at(-1)?.time
  const [from, to] = values
  const valueTicks = from === 'auto' || to === 'auto' ? undefined : getRoundTicks(from, to, wholeValues)
  const toggle = (name: string) =>
    setHidden(hidden.includes(name) ? hidden.filter((one) => one !== name) : [...hidden, name])
  return (
    <div role="group" aria-label={label}>
      <LineChart
        h={height}
        className={classes.chart}
        data={[...points]}
        dataKey="time"
        series={lines.filter(({ name }) => !hidden.includes(name))}
        curveType="linear"
        strokeWidth={2.5}
        strokeDasharray="0"
        // A point alone has no line that shows it.
        dotProps={{ r: points.length > 1 ? 1 : 3 }}
        activeDotProps={{ r: 5, strokeWidth: 0 }}
        lineProps={{ className: classes.line }}
        lineChartProps={{ margin: { top: 8, right: 28, bottom: 4 } }}
        valueFormatter={formatValue}
        tooltipProps={{ labelFormatter: (time) => formatTime(Number(time)) }}
        xAxisProps={{
          type: 'number',
          scale: 'time',
          domain: range ?? ['dataMin', 'dataMax'],
          ticks,
          tickFormatter: formatTime,
          ...(hasTurnedTicks && turnedTicks),
        }}
        yAxisProps={{ domain: values, ticks: valueTicks, allowDecimals: !wholeValues, width: 52 }}
        referenceAreas={
          today != null && last !== undefined && today < last
            ? [{ x1: today, x2: last, color: 'gray.2', fillOpacity: 0.5, strokeOpacity: 0 }]
            : []
        }
        referenceLines={today == null ? [] : [{ x: today, color: 'var(--vl-lineStrong)', strokeWidth: 2 }]}
      />
      <div className={classes.legend}>
        {lines.map(({ name, label: words, color }) => (
          <UnstyledButton
            key={name}
            className={classes.entry}
            aria-pressed={!hidden.includes(name)}
            onClick={() => toggle(name)}
          >
            <span className={classes.colour} style={{ background: color }} />
            {words}
          </UnstyledButton>
        ))}
      </div>
    </div>
  )
})
