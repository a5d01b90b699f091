import dayjs from 'dayjs'
import { observer } from 'mobx-react-lite'
import { inFinland } from '../../../common/properties'
import type { SensorStream, SensorValue } from '../../../common/sensorData'
import { t } from '../../../common/texts'
import { TimeChart } from '../../../ui/chart'
import { getHours, getSensorAxis } from './sensorAxes'

/** Each stream's place among the chart colours. */
export const sensorColours = { heartRate: 0, respirationRate: 1 }

interface SensorChartProps {
  stream: SensorStream
  values: SensorValue[]
  range: [start: number, end: number]
}

export const SensorChart = observer(function SensorChart({ stream, values, range }: SensorChartProps) {
  const label = t(`clients.sensors.${stream}`)
  return (
    <TimeChart
      label={label}
      height={260}
      points={values.map(({ time, value }) => ({ time, [stream]: value }))}
      series={[{ name: stream, label, colour: sensorColours[stream] }]}
      range={range}
      ticks={getHours(range)}
      hasTurnedTicks
      formatTime={(time) => dayjs(time).format(inFinland() ? 'HH:mm' : 'hh:mm A')}
      formatValue={(value) => String(Math.round(value))}
      values={getSensorAxis(values)}
      wholeValues
    />
  )
})
