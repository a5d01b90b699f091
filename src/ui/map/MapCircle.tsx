import { observer } from 'mobx-react-lite'
import { useEffect } from 'react'
import { useMap, type Place } from './mapContext'

interface MapCircleProps extends Place {
  /** In metres. */
  radius: number
  color: string
}

/** An area around a place, such as the accuracy of a position. */
export const MapCircle = observer(function MapCircle({ latitude, longitude, radius, color }: MapCircleProps) {
  const { library, map } = useMap()
  useEffect(() => {
    const look = { color, weight: 1.8, fillOpacity: 0.1, interactive: false }
    const circle = library.circle([latitude, longitude], { radius, ...look }).addTo(map)
    return () => void circle.remove()
  }, [library, map, latitude, longitude, radius, color])
  return null
})
