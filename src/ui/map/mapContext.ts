import type { LayerGroup, Map } from 'leaflet'
import { createContext, useContext } from 'react'

export type MapLibrary = typeof import('./leaflet')

interface MapInUse {
  library: MapLibrary
  map: Map
  /** Where markers go: on the map itself, or into a group that joins those close together. */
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
