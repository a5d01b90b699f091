import { RingProgress, Text } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { now } from '../../../common/clock'
import { TIME_HOUR } from '../../../common/constants'
import { getShortTimeString } from '../../../common/dates'
import {
  followSensor,
  readSensorHistory,
  type SensorStream,
  type SensorValue,
} from '../../../common/sensorData'
import { t } from '../../../common/texts'
import { Empty, Loadable } from '../../../ui/Loadable'
import { useLoaded } from '../../../ui/useLoaded'
import { getLiveRange } from './sensorAxes'
import classes from './sensors.module.css'
import { SensorChart, sensorColours } from './SensorChart'

/** The values at which the ring is full. */
const fullScale = { heartRate: 200, respirationRate: 100 }

interface LiveSensorProps {
  feed: string
  stream: SensorStream
}

/** The newest value, and a graph of the last hours that each new value continues. */
export const LiveSensor = observer(function LiveSensor({ feed, stream }: LiveSensorProps) {
  const [newest, setNewest] = useState<SensorValue[]>([])
  useEffect(
    () => followSensor(feed, stream, (value) => setNewest((before) => [...before, value])),
    [feed, stream],
  )
  const past = useLoaded(`${feed}/${stream}`, () =>
    readSensorHistory(feed, stream, { start: now() - 3 * TIME_HOUR, end: now(), interval: 30 }),
  )
  const name = t(`clients.sensors.${stream}`)
  return (
    <Loadable
      of={past}
      isEmpty={(list) => !list.length && !newest.length}
      empty={
        <Empty>
          {name}: {t('clients.sensors.no values')}
        </Empty>
      }
    >
      {(list) => {
        // Keep as many values as at the start, without the oldest ones.
        const values = [...list, ...newest].slice(-Math.max(list.length, 1))
        const { time, value } = values.at(-1)!
        return (
          <div className={classes.live}>
            <RingProgress
              size={180}
              thickness={16}
              aria-label={`${name}: ${value}`}
              sections={[
                {
                  value: Math.min((100 * value) / fullScale[stream], 100),
                  color: `var(--vl-chart-${sensorColours[stream]})`,
                },
              ]}
              label={
                <div className={classes.gauge}>
                  <Text size="xs">{name}</Text>
                  <strong>{value}</strong>
                  {/* The time shows when a sensor has stopped sending. */}
                  <Text size="xs">{getShortTimeString(time)}</Text>
                </div>
              }
            />
            <div className={classes.graph}>
              <SensorChart stream={stream} values={values} range={getLiveRange(values)} />
            </div>
          </div>
        )
      }}
    </Loadable>
  )
})
