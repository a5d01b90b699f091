import { observer } from 'mobx-react-lite'
import { useEffect, useRef, useState, type ReactNode } from 'react'
import { createPortal } from 'react-dom'
import classes from './map.module.css'
import { useMap, type Place } from './mapContext'

interface MapMarkerProps extends Place {
  /** What is at this place. */
  title: string
  /** An icon inside the pin. */
  icon?: ReactNode
  /** A colour of the theme: "var(--vl-dot-ok)". */
  color?: string
  /** On which side of its place the pin is, so that several pins at one place are all visible. */
  side?: 'above' | 'left' | 'right'
  /** Shown when the user clicks the pin. */
  content?: ReactNode
  /** Makes the pin draggable. Called with its new place. */
  onMove?: (place: Place) => void
}

export const MapMarker = observer(function MapMarker({
  latitude,
  longitude,
  title,
  icon,
  color,
  side = 'above',
  content,
  onMove,
}: MapMarkerProps) {
  const { library, layer } = useMap()
  const [element] = useState(() => document.createElement('div'))
  const [words] = useState(() => document.createElement('div'))
  const hasContent = Boolean(content)
  const latestMove = useRef(onMove)
  const canMove = Boolean(onMove)
  useEffect(() => {
    latestMove.current = onMove
  })

  useEffect(() => {
    const marker = library.marker([latitude, longitude], {
      icon: library.divIcon({ html: element, iconSize: [0, 0], className: classes.marker }),
      title,
      draggable: canMove,
      keyboard: hasContent,
    })
    marker.on('dragend', () => {
      const { lat, lng } = marker.getLatLng().wrap()
      latestMove.current?.({ latitude: lat, longitude: lng })
    })
    if (hasContent) marker.bindPopup(words, { offset: [0, -32], maxWidth: 400 })
    layer.addLayer(marker)
    return () => void layer.removeLayer(marker)
  }, [library, layer, element, words, latitude, longitude, title, hasContent, canMove])

  return (
    <>
      {createPortal(
        <span className={classes.pin} data-side={side} style={{ background: color }}>
          <span className={classes.sign}>{icon}</span>
        </span>,
        element,
      )}
      {createPortal(content, words)}
    </>
  )
})
