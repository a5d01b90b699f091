import { observer } from 'mobx-react-lite'
import { getDateShortTimeString } from '../../../common/dates'
import { getNumberText } from '../../../common/getNumberText'
import type { Service } from '../../../model/service/Service'
import type { VisitClientCollection } from '../../../model/visit/VisitClientCollection'
import { TimeChart } from '../../../ui/chart'
import classes from './history.module.css'
import { getMeasurements, getTicks, getTickText, getValueAxis, type MeasurementGroup } from './measurements'

interface MeasurementChartsProps {
  visits: VisitClientCollection
  service: Service
  start: Date
  end: Date
}

/**
 * A graph for each unit measured for the service. The visits also hold values of other services, but not all of them.
 */
export const MeasurementCharts = observer(function MeasurementCharts({
  visits,
  service,
  start,
  end,
}: MeasurementChartsProps) {
  const values = visits.models.flatMap((visit) => visit.serviceValues.models)
  const ticks = getTicks(start, end)
  return getMeasurements(service, values).map((group) => (
    <section key={group.key} className={classes.chart}>
      <h2 className={classes.unit}>{group.key}</h2>
      <TimeChart
        label={group.key}
        height={260}
        points={getPoints(group)}
        series={group.series.map(({ element, label }, place) => ({
          name: String(element.id),
          label,
          // The second series gets the first colour, which everybody can see.
          colour: place < 2 ? 1 - place : place,
        }))}
        range={[start.getTime(), end.getTime()]}
        ticks={ticks}
        hasTurnedTicks
        formatTime={(time) => (ticks.includes(time) ? getTickText(time) : getDateShortTimeString(time))}
        values={getValueAxis(group)}
        wholeValues={!group.series.at(-1)!.element.decimalAmount}
        formatValue={(value) => getNumberText(value, group.series.at(-1)!.element.decimalAmount ?? 0, true)}
      />
    </section>
  ))
})

/** Values measured at the same moment share a point. */
function getPoints({ series }: MeasurementGroup) {
  const points = new Map<number, { time: number; [element: string]: number }>()
  for (const { element, points: measured } of series) {
    for (const { time, value } of measured) {
      const point = points.get(time) ?? { time }
      point[String(element.id)] = value
      points.set(time, point)
    }
  }
  return [...points.values()].toSorted((one, other) => one.time - other.time)
}
