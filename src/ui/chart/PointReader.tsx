import { VisuallyHidden } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { useState, type KeyboardEvent, type PointerEvent } from 'react'
import classes from './chart.module.css'

interface Point {
  time: number
  [series: string]: number | null
}

interface Line {
  /** The field of the points that the line shows. */
  name: string
  label: string
  color: string
}

/** The values of a chart, and how to write them. */
export interface Measured {
  /** What the chart shows, for screen readers. */
  label: string
  /** Sorted by time. Where a point has no value for a line, the line continues at the next point that has one. */
  points: readonly Point[]
  lines: readonly Line[]
  formatValue: (value: number) => string
  formatTime: (time: number) => string
}

interface PointReaderProps extends Measured {
  plot: { top: number; left: number; right: number; width: number; height: number }
  x: (time: number) => number
  y: (value: number) => number
}

/** Shows the values at one time: under the mouse or finger, or chosen with the arrow keys and read aloud. */
export const PointReader = observer(function PointReader({
  label,
  points,
  lines,
  formatValue,
  formatTime,
  plot,
  x,
  y,
}: PointReaderProps) {
  const [place, setPlace] = useState(0)
  const [reads, setReads] = useState<'no' | 'by eye' | 'by key'>('no')
  const shown = points.filter((point) => lines.some(({ name }) => point[name] != null))
  const point = reads === 'no' ? undefined : shown[Math.min(place, shown.length - 1)]

  function pointTo({ currentTarget, clientX }: PointerEvent) {
    const at = clientX - currentTarget.getBoundingClientRect().left + plot.left
    const distances = shown.map(({ time }) => Math.abs(x(time) - at))
    setPlace(distances.indexOf(Math.min(...distances)))
    setReads('by eye')
  }

  function press({ key }: KeyboardEvent) {
    const step = { ArrowLeft: -1, ArrowRight: 1 }[key]
    if (step) {
      setPlace(Math.min(Math.max(place + step, 0), shown.length - 1))
      setReads('by key')
    } else if (key === 'Enter') setReads(reads === 'no' ? 'by key' : 'no')
  }

  const values = point
    ? lines.flatMap(({ name, label: words, color }) => {
        const value = point[name]
        return value == null ? [] : { name, words, color, top: y(value), text: formatValue(value) }
      })
    : []
  const left = point ? x(point.time) - plot.left : 0
  // Next to the point, on the side with more room, but always within the chart.
  const beside = left < plot.width / 2 ? '10px' : '-100% - 10px'
  const farthest = `${plot.width + plot.right - left}px - 100%`
  return (
    <div
      role="application"
      aria-label={label}
      tabIndex={0}
      className={classes.reader}
      style={{ top: plot.top, left: plot.left, width: plot.width, height: plot.height }}
      onPointerDown={pointTo}
      onPointerMove={pointTo}
      // When the finger lifts, the values stay until the user touches something else.
      onPointerLeave={({ pointerType }) => pointerType === 'mouse' && setReads('no')}
      onFocus={({ currentTarget }) => currentTarget.matches(':focus-visible') && setReads('by key')}
      onBlur={() => setReads('no')}
      onKeyDown={press}
    >
      <VisuallyHidden role="status">
        {point &&
          reads === 'by key' &&
          [formatTime(point.time), ...values.map(({ words, text }) => `${words}: ${text}`)].join(', ')}
      </VisuallyHidden>
      {point && (
        <div className={classes.point} style={{ left }} aria-hidden>
          {values.map(({ name, color, top }) => (
            <span key={name} className={classes.dot} style={{ top: top - plot.top, background: color }} />
          ))}
          <div
            className={classes.values}
            style={{
              transform: `translateX(max(${-left - plot.left}px, min(${beside}, ${farthest})))`,
            }}
          >
            <strong>{formatTime(point.time)}</strong>
            {values.map(({ name, words, color, text }) => (
              <div key={name}>
                <span className={classes.mark} style={{ background: color }} />
                <span className={classes.words}>{words}</span>
                {text}
              </div>
            ))}
          </div>
        </div>
      )}
    </div>
  )
})
