import { useElementSize } from '@mantine/hooks'
import { observer } from 'mobx-react-lite'
import { getAxis, type Limits } from './axis'
import classes from './chart.module.css'
import { PointReader, type Measured } from './PointReader'

export interface LineChartProps extends Measured {
  /** The times below the chart, evenly spaced. Only as many as fit are shown. */
  ticks: readonly number[]
  /** Rotates the times so that more of them fit. */
  hasTurnedTicks?: boolean
  /** Where the chart begins and ends. By default at the first and the last point. */
  range?: [start: number, end: number]
  /** Where the value axis begins and ends. */
  values?: Limits
  wholeValues?: boolean
  /** Marked by a vertical line; the time after it is shaded. */
  today?: number | null
  height?: number
}

/** Room for the values on the left, and for half of the last time on the right. */
const margin = { top: 8, right: 28, left: 52 }

/** The width of a rotated time, which is the height of its text. */
const turnedWidth = 18

/** Keeps as many of the times as fit side by side, evenly spaced. */
function chooseReadable(ticks: readonly number[], widest: number, room: number) {
  const step = Math.ceil((widest * (ticks.length - 1)) / room) || 1
  return ticks.filter((_, place) => place % step === 0)
}

/** The lines with their axes, and a `PointReader` on top. */
export const LineChart = observer(function LineChart({
  label,
  points,
  lines,
  formatValue,
  formatTime,
  ticks,
  hasTurnedTicks = false,
  range,
  values = ['auto', 'auto'],
  wholeValues = false,
  today,
  height = 340,
}: LineChartProps) {
  const { ref, width } = useElementSize()
  const plot = {
    ...margin,
    width: Math.max(0, width - margin.left - margin.right),
    // The rest of the height is for the times below the plot.
    height: height - margin.top - (hasTurnedTicks ? 60 : 34),
  }
  const right = plot.left + plot.width
  const bottom = plot.top + plot.height

  const times = [...(range ?? []), ...points.map(({ time }) => time)]
  const start = Math.min(...times)
  const span = Math.max(...times) - start
  const x = (time: number) => plot.left + (span ? ((time - start) / span) * plot.width : 0)

  const measured = lines.flatMap(({ name }) => points.flatMap((point) => point[name] ?? []))
  const axis = getAxis(values, measured, wholeValues)
  const y = (value: number) => bottom - ((value - axis.start) / (axis.end - axis.start)) * plot.height

  const last = points.at(-1)?.time
  const widest = hasTurnedTicks
    ? turnedWidth
    : Math.max(...ticks.map((time) => formatTime(time).length)) * 5.5 + 5
  const shownTicks = chooseReadable(ticks, widest, plot.width)
  return (
    <div ref={ref} className={classes.chart} style={{ height }}>
      {width > 0 && (
        <>
          <svg viewBox={`0 0 ${width} ${height}`} aria-hidden>
            {[...new Set([axis.start, ...axis.ticks, axis.end])].map((value) => (
              <line
                key={value}
                className={classes.grid}
                x1={plot.left - 6}
                x2={right}
                y1={y(value)}
                y2={y(value)}
              />
            ))}
            {today != null && last !== undefined && today < last && (
              <rect
                className={classes.future}
                x={x(today)}
                y={plot.top}
                width={x(last) - x(today)}
                height={plot.height}
              />
            )}
            {lines.map(({ name, color }) => {
              const places = points.flatMap((point) => {
                const value = point[name]
                return value == null ? [] : `${x(point.time).toFixed(1)},${y(value).toFixed(1)}`
              })
              // A line needs two points, so a single one is drawn as a dot.
              return places.length === 1 ? (
                <circle
                  key={name}
                  className={classes.line}
                  r={3}
                  fill={color}
                  transform={`translate(${places[0]})`}
                />
              ) : (
                <polyline key={name} className={classes.line} stroke={color} points={places.join(' ')} />
              )
            })}
            {today != null && (
              <line className={classes.today} x1={x(today)} x2={x(today)} y1={plot.top} y2={bottom} />
            )}
            {shownTicks.map((time) => (
              <text
                key={time}
                x={x(time)}
                y={bottom + (hasTurnedTicks ? 17 : 27)}
                textAnchor={hasTurnedTicks ? 'end' : 'middle'}
                transform={hasTurnedTicks ? `rotate(-45, ${x(time)}, ${bottom + 8})` : undefined}
              >
                {formatTime(time)}
              </text>
            ))}
            {axis.ticks.map((value) => (
              <text key={value} x={plot.left - 18} y={y(value)} dy="0.355em" textAnchor="end">
                {formatValue(value)}
              </text>
            ))}
          </svg>
          <PointReader
            label={label}
            points={points}
            lines={lines}
            formatValue={formatValue}
            formatTime={formatTime}
            plot={plot}
            x={x}
            y={y}
          />
        </>
      )}
    </div>
  )
})
