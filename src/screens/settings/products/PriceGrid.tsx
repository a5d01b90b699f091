import { Text } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { useRef, type CSSProperties } from 'react'
import { getTwoDigitString } from '../../../common/dates'
import { t, tKey } from '../../../common/texts'
import type { VisitTimeTypeRecord } from '../../../model/settings/SettingsRecord'
import { lines, readGrid, type Line, type Place, type Reference } from './priceGrid'
import classes from './products.module.css'

interface PriceGridProps {
  cells: readonly VisitTimeTypeRecord[]
  /** Called with the hours that were pressed. */
  onPaint: (places: Place[]) => void
  rates: readonly { id: Reference; name: string; color?: string }[]
}

const columns = Array.from({ length: 24 }, (_, hour) => hour)

const nameOf = ({ name, day }: Line) =>
  name === 'weekday' ? tKey(`calendar.weekday_${day}`) : t(`settings.products.${name}`)

const placesOf = (line: Line): Place[] =>
  columns.flatMap((column) => {
    const hour = line.hourAt(column)
    return hour === null ? [] : [{ day: line.day, hour }]
  })

/**
 * Shows which rate applies in each hour of the week and around holidays. Users paint single hours by pressing or
 * dragging, or a whole line at once.
 */
export const PriceGrid = observer(function PriceGrid({ cells, onPaint, rates }: PriceGridProps) {
  const isDrawing = useRef(false)
  const rateAt = readGrid(cells)

  return (
    <div className={classes.scroll}>
      <Text size="sm" c="dimmed">
        {t('settings.products.how to paint')}
      </Text>
      <table className={classes.grid}>
        <thead>
          <tr>
            <td />
            {columns.map((column) => (
              <th key={column} scope="col">
                <button
                  type="button"
                  onClick={() =>
                    onPaint(
                      lines
                        .filter(({ name }) => name === 'weekday')
                        .map(({ day }) => ({ day, hour: column })),
                    )
                  }
                >
                  {getTwoDigitString(column)}
                </button>
              </th>
            ))}
          </tr>
        </thead>
        <tbody>
          {lines.map((line) => (
            <tr key={`${line.name} ${line.day}`}>
              <th scope="row">
                <button type="button" onClick={() => onPaint(placesOf(line))}>
                  {nameOf(line)}
                </button>
              </th>
              {columns.map((column) => {
                const hour = line.hourAt(column)
                if (hour === null) return <td key={column} />
                const place = { day: line.day, hour }
                const number = rates.findIndex(({ id }) => id === rateAt(place))
                const rate = rates[number]
                return (
                  <td key={column}>
                    <button
                      type="button"
                      className={classes.hour}
                      style={{ '--rate': rate?.color || undefined } as CSSProperties}
                      aria-label={`${nameOf(line)} ${getTwoDigitString(column)}:00 ${rate?.name ?? '-'}`}
                      title={rate?.name}
                      // A moving finger scrolls the grid, so fingers paint only with a tap.
                      onPointerDown={({ pointerType, buttons }) => {
                        if (pointerType !== 'mouse' || buttons !== 1) return
                        isDrawing.current = true
                        window.addEventListener('pointerup', () => (isDrawing.current = false), {
                          once: true,
                        })
                        onPaint([place])
                      }}
                      onPointerEnter={({ buttons }) => buttons === 1 && isDrawing.current && onPaint([place])}
                      onClick={() => onPaint([place])}
                    >
                      {rate ? number + 1 : ''}
                    </button>
                  </td>
                )
              })}
            </tr>
          ))}
        </tbody>
      </table>
    </div>
  )
})
