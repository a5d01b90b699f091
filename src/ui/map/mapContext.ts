import type { LayerGroup, Map } from 'leaflet'
import { createContext, useContext } from 'react'

export type MapLibrary = typeof import('./leaflet')

interface MapInUse {
  library: MapLibrary
  map: Map
  /** Where markers are added: to the map itself, or to a group that joins nearby ones. */
  layer: Map | LayerGroup
}

export const MapContext = createContext<MapInUse | null>(null)

export function useMap(): MapInUse {
  const map = useContext(MapContext)
  if (!map) throw new Error('Only a MapArea can hold this')
  return map
}

export interface Place {
  latitude: number
  longitude: number
}
