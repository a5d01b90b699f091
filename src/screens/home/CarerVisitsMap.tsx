import { Button, Text } from '@mantine/core'
import { IconCheck, IconClock, IconMapPin, IconPlayerPlayFilled } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { useMemo, useState } from 'react'
import { checkForNullCoords } from '../../common/places'
import { t } from '../../common/texts'
import { vl } from '../../common/vl'
import type { Nurse } from '../../model/user/Nurse'
import type { Visit } from '../../model/visit/Visit'
import { VisitsByCarer } from '../../model/visit/VisitsByCarer'
import { MapArea, MapClusters, MapMarker } from '../../ui/map'
import { getCarerMarker, type CarerMarker } from './carerMarker'
import classes from './home.module.css'

const looks = {
  complete: { color: 'var(--vl-dot-ok)', icon: <IconCheck /> },
  busy: { color: 'var(--vl-dot-started)', icon: <IconPlayerPlayFilled /> },
  idle: { color: 'var(--mantine-color-yellow-1)', icon: <IconClock /> },
}

interface CarerVisitsMapProps {
  carers: Nurse[]
  /** The day's visits, in order of time. */
  visits: Iterable<Visit>
}

/** Shows where each carer is or was last. The map loads when the user asks for it. */
export const CarerVisitsMap = observer(function CarerVisitsMap({ carers, visits }: CarerVisitsMapProps) {
  const [isOpen, setOpen] = useState(false)
  if (isOpen) return <CarerMap carers={carers} visits={visits} />
  return (
    <div className={classes.streets}>
      {carers.length ? (
        <Button leftSection={<IconMapPin size={20} />} tt="uppercase" size="md" onClick={() => setOpen(true)}>
          {t('home.locate carers on map')}
        </Button>
      ) : (
        <Text className={classes.mapLabel}>{t('home.no carers working map label')}</Text>
      )}
    </div>
  )
})

/** Zoom levels: the nearest that the map chooses by itself, and the one around the office without markers. */
const [nearest, around] = [15, 8]
/** From zoom 13 on, only markers in the same place are joined. */
const joinMarkers = (zoom: number) => (zoom <= 12 ? 80 : 1)

const CarerMap = observer(function CarerMap({ carers, visits }: CarerVisitsMapProps) {
  const byCarer = useMemo(() => new VisitsByCarer(() => visits), [visits])
  const markers = carers
    .map((carer) => getCarerMarker(carer, byCarer.of(carer.id)))
    .filter((marker) => marker !== null)
  return (
    <MapArea
      label={t('home.carers on map')}
      places={markers.length ? markers.map(({ place }) => place) : [checkForNullCoords()]}
      zoom={markers.length ? nearest : around}
    >
      <MapClusters label={(count) => t('home.carers at one place', { count })} radius={joinMarkers} canSpread>
        {markers.map((marker) => (
          <MapMarker
            key={marker.carer.id}
            {...marker.place}
            {...looks[marker.state]}
            title={vl.nurseCollection!.getDistinctName(marker.carer)}
            content={<Schedule marker={marker} />}
          />
        ))}
      </MapClusters>
    </MapArea>
  )
})

const Schedule = observer(function Schedule({ marker: { carer, rows } }: { marker: CarerMarker }) {
  return (
    <>
      <strong>{vl.nurseCollection?.getDistinctName(carer)}</strong>
      <table className={classes.schedule}>
        <tbody>
          {rows.map(({ status, label, times, client }, index) => (
            <tr key={index}>
              <td>
                <span
                  className={classes.dot}
                  data-status={status}
                  role="img"
                  aria-label={label}
                  title={label}
                />
              </td>
              <td>{times}</td>
              <td>{client}</td>
            </tr>
          ))}
        </tbody>
      </table>
    </>
  )
})
