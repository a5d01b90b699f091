import { SegmentedControl, Title } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { now } from '../../../common/clock'
import { getDateFromModelDateString, getModelDateAfter, getModelDateString } from '../../../common/dates'
import { readSensorHistory, sensorStreams, type SensorStream } from '../../../common/sensorData'
import { t } from '../../../common/texts'
import type { Client } from '../../../model/client/Client'
import { DateField, DateSteps } from '../../../ui/dates'
import { Empty, Loadable } from '../../../ui/Loadable'
import { useLoaded } from '../../../ui/useLoaded'
import { getNight } from './sensorAxes'
import { LiveSensor } from './LiveSensor'
import classes from './sensors.module.css'
import { SensorChart } from './SensorChart'

/** The measurements of the sensor in the client's bed. */
export const ClientSensors = observer(function ClientSensors({ client }: { client: Client }) {
  const feed = client.getSensorFeed()
  if (!feed) return <Empty>{t('clients.sensors.no feed')}</Empty>
  return <Sensors key={feed} feed={feed} />
})

const Sensors = observer(function Sensors({ feed }: { feed: string }) {
  const [mode, setMode] = useState('history')
  const [day, setDay] = useState(() => getModelDateString(now()))
  const turn = (days: number) => setDay(getModelDateAfter(day, days))
  return (
    <>
      <div className={classes.tools}>
        <Title order={2} size="h4">
          {t('clients.sensors.label')}
        </Title>
        <SegmentedControl
          value={mode}
          onChange={setMode}
          data={[
            { value: 'history', label: t('clients.sensors.history') },
            { value: 'live', label: t('clients.sensors.live') },
          ]}
        />
        {mode === 'history' && (
          <div className={classes.date}>
            <DateSteps onTurn={turn}>
              <DateField
                aria-label={t('visits.date')}
                showDate
                value={day}
                onChange={(chosen) => setDay(chosen ?? getModelDateString(now()))}
              />
            </DateSteps>
          </div>
        )}
      </div>
      {sensorStreams.map((stream) => (
        <section key={stream} className={classes.stream}>
          {mode === 'history' ? (
            <Night feed={feed} stream={stream} day={day} />
          ) : (
            <LiveSensor feed={feed} stream={stream} />
          )}
        </section>
      ))}
    </>
  )
})

/** From noon to noon, so that one graph shows a whole night. */
const Night = observer(function Night({
  feed,
  stream,
  day,
}: {
  feed: string
  stream: SensorStream
  day: string
}) {
  const range = getNight(getDateFromModelDateString(day)!)
  const values = useLoaded(`${feed}/${stream}/${day}`, () =>
    readSensorHistory(feed, stream, { start: range[0], end: range[1], interval: 120, findPrevious: true }),
  )
  return (
    <Loadable
      of={values}
      isEmpty={(list) => !list.length}
      empty={
        <Empty>
          {t(`clients.sensors.${stream}`)}: {t('clients.sensors.no values')}
        </Empty>
      }
    >
      {(list) => <SensorChart stream={stream} values={list} range={range} />}
    </Loadable>
  )
})
