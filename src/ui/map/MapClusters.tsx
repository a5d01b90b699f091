import type { LayerGroup } from 'leaflet'
import { observer } from 'mobx-react-lite'
import { useEffect, useState, type ReactNode } from 'react'
import classes from './map.module.css'
import { MapContext, useMap } from './mapContext'

interface MapClustersProps {
  /** The label of a joined marker: "12 carers". */
  label: (count: number) => string
  /** How close together markers have to be to be joined, in pixels, at a zoom level. */
  radius?: (zoom: number) => number
  /** A click spreads the markers around their place instead of zooming in. */
  canSpread?: boolean
  children: ReactNode
}

/** Joins nearby markers into one that shows their number. A click on it zooms in. */
export const MapClusters = observer(function MapClusters({
  label,
  radius = () => 40,
  canSpread = false,
  children,
}: MapClustersProps) {
  const { library, map } = useMap()
  const [layer, setLayer] = useState<LayerGroup | null>(null)
  const [latest] = useState({ label, radius })
  useEffect(() => {
    latest.label = label
    latest.radius = radius
  })
  useEffect(() => {
    // The plugin's types are written for Leaflet's next version.
    const group = new library.MarkerClusterGroup({
      maxClusterRadius: (zoom) => latest.radius(zoom),
      zoomToBoundsOnClick: !canSpread,
      spiderfyOnEveryZoom: canSpread,
      showCoverageOnHover: false,
      // With animation, a group that closes removes its markers late, even if the map shows them singly again by then.
      animate: false,
      clusterLabel: (cluster) => latest.label(cluster.getChildCount()),
      iconCreateFunction: (cluster) => {
        const count = document.createElement('span')
        count.textContent = String(cluster.getChildCount())
        return library.divIcon({ html: count, iconSize: [36, 36], className: classes.cluster })
      },
    }) as unknown as LayerGroup
    map.addLayer(group)
    setLayer(group)
    return () => {
      setLayer(null)
      group.remove()
    }
  }, [library, map, latest, canSpread])
  return layer && <MapContext value={{ library, map, layer }}>{children}</MapContext>
})
