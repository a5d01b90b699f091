import { UnstyledButton } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import classes from './chart.module.css'
import { LineChart, type LineChartProps } from './LineChart'

interface TimeSeries {
  /** The field of the points that the series shows. */
  name: string
  /** Its name in the legend. */
  label: string
  /** The number of a chart colour. By default the position in `series` decides. */
  colour?: number
}

export interface TimeChartProps extends Omit<LineChartProps, 'lines'> {
  series: readonly TimeSeries[]
}

/** There are five colours; a sixth series gets the first one again. */
const colourOf = (place: number) => `var(--vl-chart-${place % 5})`

/** Values over time, one line per series. Clicking a name in the legend hides or shows its line. */
export const TimeChart = observer(function TimeChart({ series, ...chart }: TimeChartProps) {
  const [hidden, setHidden] = useState<readonly string[]>([])
  const lines = series.map((one, place) => ({ ...one, color: colourOf(one.colour ?? place) }))
  const toggle = (name: string) =>
    setHidden(hidden.includes(name) ? hidden.filter((one) => one !== name) : [...hidden, name])
  return (
    <div role="group" aria-label={chart.label}>
      <LineChart {...chart} lines={lines.filter(({ name }) => !hidden.includes(name))} />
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
