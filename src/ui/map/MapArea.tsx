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
  /** For screen readers: what the map shows. */
  label: string
  /** What comes into sight at first and whenever it changes: one place as near as `zoom` says, several all together. */
  places: Place[]
  /** How near the map goes by itself, from 1 (the world) to 18 (a house). */
  zoom?: number
  height?: number | string
  /** Markers and circles. */
  children?: ReactNode
}

/**
 * A map: `<MapArea label=.. places={[home]}><MapMarker title=.. {...home} /></MapArea>`. Without VITE_MAP_TILES the ground
 * is empty, and nothing is asked of any other machine.
 */
export const MapArea = observer(function MapArea({ height = 400, ...ground }: MapAreaProps) {
  const library = useLoaded('map', () => import('./leaflet'))
  return (
    <div className={classes.area} style={{ height }}>
      <Loadable of={library}>{(loaded) => <Ground library={loaded} {...ground} />}</Loadable>
    </div>
  )
})

/** Until the map is in use the wheel scrolls the page on which it lies. With Ctrl, or two fingers spread, it zooms at once. */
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
    // Who has come nearer stays there when a pin moves.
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
