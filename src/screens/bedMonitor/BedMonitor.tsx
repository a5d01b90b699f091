import { Paper, Text, Title } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { useEffect } from 'react'
import { now, startTimer, stopTimer } from '../../common/clock'
import { EUserRoleCarer, TIME_HOUR } from '../../common/constants'
import { getShortTimeString } from '../../common/dates'
import { readSensorHistory, sensorStreams, type SensorStream } from '../../common/sensorData'
import { t } from '../../common/texts'
import { vl } from '../../common/vl'
import type { Client } from '../../model/client/Client'
import { Empty } from '../../ui/Loadable'
import { DataTable, type Column } from '../../ui/table'
import { useLoaded } from '../../ui/useLoaded'
import { useShared } from '../../ui/useShared'
import classes from './BedMonitor.module.css'

declare module '../../common/screenProps' {
  interface ScreenProps {
    bedMonitor: NoProps
  }
}

const refreshEvery = 30_000

/** Only the office has a page for the sensors, so carers get the client's page. */
const linkOf = ({ id }: Client) => `#people/clients/${id}${vl.userRole === EUserRoleCarer ? '' : '/sensors'}`

/** The clients with a sensor in their bed, and its latest values. */
const BedMonitor = observer(function BedMonitor() {
  const clients = useShared('clientCollection')
  const columns: Column<Client>[] = [
    { name: 'name', label: t('form.name'), value: (client) => client.getFullName() },
    ...sensorStreams.map((stream) => ({
      name: stream,
      label: t(`clients.sensors.${stream}`),
      value: () => null,
      show: (client: Client) => <LastValue feed={client.getSensorFeed()!} stream={stream} />,
      isFixed: true,
      isNumber: true,
      // Leaves room for the long heading and for the names, even on a narrow phone.
      width: stream === 'respirationRate' ? '42%' : '24%',
    })),
  ]
  return (
    <div className={classes.page}>
      <Paper>
        <Title order={1} size="h2" className={classes.title}>
          {t('nav.bedmonitor')}
        </Title>
        <DataTable
          of={{
            ...clients,
            data: clients.data?.[0].getActiveClients().filter((client) => client.getSensorFeed()),
          }}
          columns={columns}
          keyOf={(client) => client.id!}
          order={{ column: 'name', isDescending: false }}
          linkOf={linkOf}
          empty={<Empty>{t('clients.sensors.nobody')}</Empty>}
        />
      </Paper>
    </div>
  )
})

const LastValue = observer(function LastValue({ feed, stream }: { feed: string; stream: SensorStream }) {
  const values = useLoaded(`${feed}/${stream}`, () =>
    readSensorHistory(feed, stream, { start: now() - TIME_HOUR, end: now(), interval: 30 }),
  )
  const { isLoading, reload } = values
  useEffect(() => {
    if (isLoading) return
    const timer = startTimer(reload, refreshEvery)
    return () => stopTimer(timer)
  })
  const last = values.data?.at(-1)
  // An old value must not look like a current one.
  if (values.error !== undefined) return <Text c="red">{t('general.could not fetch data')}</Text>
  if (!last) return isLoading ? '' : '-'
  return (
    <>
      <strong>{last.value}</strong> <span className={classes.time}>{getShortTimeString(last.time)}</span>
    </>
  )
})

export default BedMonitor
