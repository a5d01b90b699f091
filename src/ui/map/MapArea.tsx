import type { Map } from 'leaflet'
import { observer } from 'mobx-react-lite'
import { useEffect, useRef, useState, type ReactNode } from 'react'
import { t } from '../../common/texts'
import { mapTiles } from '../../platform/maps'
import { Loadable } from '../Loadable'
import { useLoaded } from '../useLoaded'
import classes from './map.module.css'
import { MapContext, type MapLibrary, type Place } from './mapContext'

interface MapAreaProps {
  /** What the map shows, for screen readers. */
  label: string
  /**
   * The map moves to these places at first and whenever they change: to a single one as close as `zoom` says, to
   * several so that all of them fit.
   */
  places: Place[]
  /** The closest zoom level that the map chooses by itself, from 1 (the world) to 18 (a house). */
  zoom?: number
  height?: number | string
  /** Markers and circles. */
  children?: ReactNode
}

/**
 * A map: `<MapArea label=.. places={[home]}><MapMarker title=.. {...home} /></MapArea>`. Without VITE_MAP_TILES it has
 * an empty background and requests nothing from any other server.
 */
export const MapArea = observer(function MapArea({ height = 400, ...ground }: MapAreaProps) {
  const library = useLoaded('map', () => import('./leaflet'))
  return (
    <div className={classes.area} style={{ height }}>
      <Loadable of={library}>{(loaded) => <Ground library={loaded} {...ground} />}</Loadable>
    </div>
  )
})

/** The wheel scrolls the page until the map has the focus. With Ctrl, or when two fingers spread, the map zooms at once. */
function leaveToPage(event: WheelEvent) {
  const isInUse = (event.currentTarget as Element).contains(document.activeElement)
  if (!isInUse && !event.ctrlKey) event.stopPropagation()
}

const Ground = observer(function Ground({
  library,
  label,
  places,
  zoom = 16,
  children,
}: Omit<MapAreaProps, 'height'> & { library: MapLibrary }) {
  const box = useRef<HTMLDivElement>(null)
  const [map, setMap] = useState<Map | null>(null)

  useEffect(() => {
    const made = library.map(box.current!, { zoomControl: false, maxZoom: 18 })
    made.attributionControl.setPrefix(false)
    const words = { zoomInTitle: t('general.zoom in'), zoomOutTitle: t('general.zoom out') }
    library.control.zoom(words).addTo(made)
    library.control.scale({ imperial: false }).addTo(made)
    if (mapTiles.address) library.tileLayer(mapTiles.address, { attribution: mapTiles.credit }).addTo(made)
    const sizes = new ResizeObserver(() => made.invalidateSize())
    const ground = box.current!
    sizes.observe(ground)
    ground.addEventListener('wheel', leaveToPage, { capture: true, passive: true })
    setMap(made)
    return () => {
      ground.removeEventListener('wheel', leaveToPage, { capture: true })
      sizes.disconnect()
      setMap(null)
      made.remove()
    }
  }, [library])

  const inSight = JSON.stringify(places.map(({ latitude, longitude }) => [latitude, longitude]))
  useEffect(() => {
    const bounds = JSON.parse(inSight) as [number, number][]
    if (!map || !bounds.length) return
    // Keep the user's closer zoom level when a pin moves.
    const maxZoom = Math.max(zoom, map.getZoom() ?? 0)
    map.fitBounds(bounds, { maxZoom, padding: [48, 48], animate: false })
  }, [map, inSight, zoom])

  return (
    <>
      <div ref={box} className={classes.ground} role="region" aria-label={label} />
      {map && <MapContext value={{ library, map, layer: map }}>{children}</MapContext>}
    </>
  )
})
